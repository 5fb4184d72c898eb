import { bootstrapApplication } from '@angular/platform-browser';
import type { Settings } from '../core/settings';
import { AppComponent } from './app';
import { appConfig } from './app-config';

export const bootstrap = (settings: Settings) => bootstrapApplication(AppComponent, appConfig(settings));
