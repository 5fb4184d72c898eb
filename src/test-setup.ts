import { loadOverlayControllers } from './ui/dialogs';

// Loads Ionic's overlay controllers once, so that dialogs open without delay.
beforeAll(loadOverlayControllers);
