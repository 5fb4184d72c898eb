import { ActionReducerMap } from '@ngrx/store';
import { developerModeReducer } from './app';

/** Every slice of the state under its name. */
export const rootReducers = {
  developerMode: developerModeReducer,
};

export type AppState = { [K in keyof typeof rootReducers]: ReturnType<(typeof rootReducers)[K]> };

export const reducers: ActionReducerMap<AppState> = rootReducers;
