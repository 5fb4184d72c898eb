import { fileOptions, request } from './core/data/request';
import { useSettings } from './core/settings';
import { prefetchFirstPage } from './prefetch';
import { reportSyntaxError, showStartFailure } from './start-failure';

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
    if (error instanceof SyntaxError) reportSyntaxError(error);
    else showStartFailure();
  });
