import { askAhead } from './ahead';
import { request } from './core/data/request';
import { useSettings } from './core/settings';
import { startFailed } from './start-failed';

async function readSettings() {
  const options = { cache: 'no-cache', seconds: 10, retries: 2 } as const;
  const settings = useSettings(await request<object>('GET', 'settings.json', options));
  void askAhead();
  return settings;
}

Promise.all([import('./app/bootstrap'), readSettings()])
  .then(([{ bootstrap }, settings]) => bootstrap(settings))
  .catch((error: unknown) => {
    console.error(error);
    startFailed();
  });
