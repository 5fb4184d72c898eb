import { askAhead } from './ahead';
import { fileLimits, request } from './core/data/request';
import { useSettings } from './core/settings';
import { startFailed } from './start-failed';

async function readSettings() {
  const settings = useSettings(await request<object>('GET', 'settings.json', fileLimits));
  void askAhead();
  return settings;
}

Promise.all([import('./app/bootstrap'), readSettings()])
  .then(([{ bootstrap }, settings]) => bootstrap(settings))
  .catch((error: unknown) => {
    console.error(error);
    startFailed();
  });
