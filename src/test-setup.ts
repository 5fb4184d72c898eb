import { loadOverlayControllers } from './ui/dialogs';

// Loads Ionic's overlay controllers once, so that dialogs open without delay.
beforeAll(loadOverlayControllers);

// Resets the environment, because all test files share it.
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
  vi.restoreAllMocks();
  localStorage.clear();
  sessionStorage.clear();
});
