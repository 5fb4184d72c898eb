import { loadControls } from './ui/dialogs';

// Popups open at once, as they do a moment after the start.
beforeAll(loadControls);
