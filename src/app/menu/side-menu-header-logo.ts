import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { headerLogo } from '../../core/pictures';
import { SetChangeChannelTimestamp } from '../../core/store/app';
import { injectState } from '../../core/store/state';
import { BrandIconComponent } from '../brand-icon';

/** Logo of the group, or its app icon and name. */
@Component({
  selector: 'app-side-menu-header-logo',
  imports: [BrandIconComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '(click)': 'changeChannel()' },
  template: `
    @if (logoUrl(); as src) {
      <img [src]="src" [alt]="group()?.app_name ?? ''" />
    } @else {
      <app-brand-icon />
      @if (!group()?.design_settings?.hideHeaderStoreName) {
        <strong>{{ group()?.app_name }}</strong>
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      flex: 1;
      align-items: center;
      gap: var(--space-3);
      min-width: 0;
    }

    app-brand-icon {
      flex: none;
      width: 44px;
    }

    strong {
      font-size: var(--type-l);
      line-height: 1.15;
    }

    img {
      max-width: 100%;
      height: 50px;
      object-fit: contain;

      @media (width >= 800px) {
        height: 70px;
      }
    }
  `,
})
export class SideMenuHeaderLogoComponent {
  private readonly state = injectState();
  protected readonly group = this.state.group;
  protected readonly logoUrl = computed(
    () => this.group()?.design_settings?.sideMenuHeaderLogo && headerLogo(this.group(), this.state.isDark()),
  );
  /** Background of the logo; `null` if the logo needs none, such as a logo made for dark mode. */
  readonly logoBackground = computed(() => {
    const { headerLogoDark, headerLogoIconBackground, flattenedIconBackground } = this.group() ?? {};
    const isDark = this.state.isDark();
    if (!this.logoUrl() || (isDark && headerLogoDark)) return null;
    return headerLogoIconBackground || flattenedIconBackground || (isDark ? 'white' : null);
  });

  /** `LiveUpdate` counts these taps: the tenth switches the update channel. */
  protected changeChannel() {
    this.state.dispatch(new SetChangeChannelTimestamp(Date.now()));
  }
}
