import { fileOptions, request } from './core/data/request';
import { useSettings } from './core/settings';
import { prefetchFirstPage } from './prefetch';
import { showStartFailure } from './start-failure';

declare global {
  /** Set by the script in `index.html`. */
  var settings: Promise<object | false> | undefined;
}

async function readSettings() {
  const file = (await window.settings) || (await request<object>('GET', 'settings.json', fileOptions));
  const settings = useSettings(file);
  void prefetchFirstPage();
  return settings;
}

Promise.all([import('./app/bootstrap'), readSettings()])
  .then(([{ bootstrap }, settings]) => bootstrap(settings))
  .catch((error: unknown) => {
    console.error(error);
    // Reports the error to the script in `index.html`, which tells customers that their browser is too old.
    if (error instanceof SyntaxError) dispatchEvent(new ErrorEvent('error', { error, filename: import.meta.url }));
    else showStartFailure();
  });
