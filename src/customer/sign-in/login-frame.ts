import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  booleanAttribute,
  computed,
  inject,
  input,
} from '@angular/core';
import { groupLogo } from '../../core/pictures';
import { injectState } from '../../core/store/state';
import { PopupShellComponent, setPopupLabel } from '../../ui/popup-shell';

/** Frame for the sign-in popups. It shows a title or, if `sheet` is set, the group's logo. */
@Component({
  selector: 'app-login-frame',
  imports: [PopupShellComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  // Removes the attribute `title`, because browsers would show the translation key as a tooltip.
  host: { '[attr.title]': 'null' },
  template: `
    <app-popup-shell [title]="sheet() ? '' : title()" [closable]="!sheet()">
      @if (sheet() && logo(); as src) {
        <img [src]="src" [alt]="group()?.group" />
      }
      <ng-content />
    </app-popup-shell>
  `,
  styles: `
    :host {
      display: contents;
    }

    img {
      display: block;
      max-width: 100%;
      height: 140px;
      margin: 0 auto var(--space-4);
      object-fit: contain;

      @media (width > 450px) {
        height: 200px;
      }
    }
  `,
})
export class LoginFrameComponent {
  readonly title = input.required<string>();
  readonly sheet = input(false, { transform: booleanAttribute });

  private readonly state = injectState();
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  protected readonly group = this.state.group;
  protected readonly logo = computed(() => groupLogo(this.group()));

  constructor() {
    setPopupLabel(this.title);
  }

  /** Opens the sheet fully on phones, whose keyboard covers the lower half. */
  expand() {
    const { width = 0, height = 0 } = this.state.now(({ windowInfo }) => windowInfo.windowDimensions) ?? {};
    if (!this.sheet() || Math.min(width, height) >= 500) return;
    void this.host.closest('ion-modal')?.setCurrentBreakpoint(1);
  }
}
