import { useSettings } from './core/settings';
import { loadOverlayControllers } from './ui/dialogs';

// Loads Ionic's overlay controllers once, so that dialogs open without delay.
beforeAll(loadOverlayControllers);

// Resets settings and environment, because all test files share them.
beforeEach(() => void useSettings({}));
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
  vi.restoreAllMocks();
  localStorage.clear();
  sessionStorage.clear();
  document.head.replaceChildren();
  document.body.replaceChildren();
});
