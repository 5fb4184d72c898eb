import { bootstrapApplication } from '@angular/platform-browser';
import { AppComponent } from './app/app';
import { appConfig } from './app/app-config';
import { useSettings } from './core/settings';

async function start() {
  const answer = await fetch('settings.json', { cache: 'no-cache' });
  if (!answer.ok) throw new Error(`settings.json: ${answer.status}`);
  const settings = useSettings(await answer.json());
  await bootstrapApplication(AppComponent, appConfig(settings));
}

start().catch((error: unknown) => {
  console.error(error);
});
