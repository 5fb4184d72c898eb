// On Windows, Angular 21 loads the setup file of the unit tests only from this folder and under this name. With Angular
// 22, delete this file and set `setupFiles` in `angular.json` to `src/test-setup.ts`.
import './src/test-setup';
