import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, afterNextRender, inject, input } from '@angular/core';
import { AnalyticsService } from '../customer/analytics/analytics';
import { OPEN_POPUP } from '../ui/dialogs';
import { PopupShellComponent } from '../ui/popup-shell';
import { PageComponent } from './page';

/** Wraps a page that can also open as a popup above another page. */
@Component({
  selector: 'app-page-or-popup',
  imports: [NgTemplateOutlet, PageComponent, PopupShellComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  // Removes the attribute `title`, which browsers would show as a tooltip.
  host: { '[attr.title]': 'null' },
  template: `
    <ng-template #content><ng-content /></ng-template>
    @if (popup) {
      <app-popup-shell back [title]="title()">
        <div><ng-container [ngTemplateOutlet]="content" /></div>
      </app-popup-shell>
    } @else {
      <app-page [title]="title()" [screen]="screen()"><ng-container [ngTemplateOutlet]="content" /></app-page>
    }
  `,
  styles: `
    :host {
      display: contents;
    }

    div {
      max-width: var(--page-width);
      margin: auto;
    }
  `,
})
export class PageOrPopupComponent {
  readonly title = input.required<string>();
  /** Name of the page in usage statistics. */
  readonly screen = input<string>();

  protected readonly popup = inject(OPEN_POPUP, { optional: true });

  constructor() {
    const analytics = inject(AnalyticsService);
    afterNextRender(() => {
      const screen = this.screen();
      if (this.popup && screen) analytics.pageView(screen);
    });
  }
}
