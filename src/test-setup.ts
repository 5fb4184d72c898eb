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
  // Keeps the styles in the head, because Ionic adds them only once.
  document.body.replaceChildren();
  [...document.scripts].forEach(script => script.remove());
});
