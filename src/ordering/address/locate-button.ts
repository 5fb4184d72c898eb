import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IconComponent } from '../../ui/icon';

/** Button on a map that locates the customer. */
@Component({
  selector: 'button[appLocate]',
  imports: [IconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { type: 'button', class: 'icon-button' },
  template: `<app-icon src="assets/icons/gps.svg" />`,
  styles: `
    :host {
      position: absolute;
      right: var(--space-4);
      bottom: var(--space-4);
      z-index: 2;
      width: 56px;
      height: 56px;
      background: var(--accent);
      color: var(--accent-contrast);
      box-shadow: var(--shadow);
    }
  `,
})
export class LocateButtonComponent {}
