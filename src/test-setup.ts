import { loadOverlayControllers } from './ui/dialogs';

// Loads the controls once, so that dialogs open without delay.
beforeAll(loadOverlayControllers);
