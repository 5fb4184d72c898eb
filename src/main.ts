import { request } from './core/data/request';
import { useSettings } from './core/settings';
import { startFailed } from './start-failed';

const options = { cache: 'no-cache', seconds: 10, retries: 2 } as const;

Promise.all([import('./app/bootstrap'), request<object>('GET', 'settings.json', options)])
  .then(([{ bootstrap }, settings]) => bootstrap(useSettings(settings)))
  .catch((error: unknown) => {
    console.error(error);
    startFailed();
  });
