import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { injectState } from '../core/store/state';

@Component({
  selector: 'app-placeholder',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <h1>{{ state.group()?.app_name }}</h1>
    <p>{{ state.currentStore()?.store_name }}</p>
    <p>{{ 'homepage.new-order' | translate }}</p>
  `,
})
export class PlaceholderPage {
  protected readonly state = injectState();
}
