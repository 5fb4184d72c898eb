import { ChangeDetectionStrategy, Component, computed } from '@angular/core';
import { settings } from '../core/settings';
import { SetSelectedLanguage } from '../core/store/app';
import { injectState } from '../core/store/state';

/** A flag for each language that the group offers. */
@Component({
  selector: 'app-language-selection',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @for (code of offered(); track code) {
      <button type="button" class="icon-button" (click)="choose(code)">
        <img width="30" height="30" [src]="data + '/flag-' + code + '.png'" [alt]="code" />
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
    }

    img {
      border-radius: var(--round);
      object-fit: cover;
    }
  `,
})
export class LanguageSelectionComponent {
  private readonly state = injectState();
  protected readonly data = settings().staticDataBaseUrl;
  protected readonly offered = computed(() => {
    const languages = this.state.group()?.languages ?? [];
    return languages.length > 1 ? languages.filter(({ status }) => status).map(({ code }) => code) : [];
  });

  protected choose(code: string) {
    this.state.dispatch(new SetSelectedLanguage(code));
  }
}
