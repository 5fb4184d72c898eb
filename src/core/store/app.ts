import { slice } from './slice';

const developerMode = slice({ developerMode: false });
export const developerModeReducer = developerMode.reducer;
export const SetDeveloperMode = developerMode.set('[DEVELOPER MODE] Set Developer Mode', 'developerMode');
