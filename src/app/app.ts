import { ChangeDetectionStrategy, Component } from '@angular/core';
import { injectState } from '../core/store/state';

@Component({
  selector: 'app-root',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `<h1>{{ mode() }}</h1>`,
})
export class AppComponent {
  protected readonly mode = injectState().select(state => state.developerMode.developerMode);
}
