import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { injectState } from '../core/store/state';
import { LoginButtonComponent } from '../customer/sign-in/login-button';
import { EmptyComponent } from '../ui/empty';

/** Login button with a text, shown to guests instead of content that only customers have. */
@Component({
  selector: 'app-login-first',
  imports: [EmptyComponent, LoginButtonComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <app-empty [animation]="animation()" [width]="100" [text]="text()">
      <app-login-button />
    </app-empty>
  `,
})
export class LoginFirstComponent {
  readonly text = input.required<string>();

  private readonly isDark = injectState().isDark;
  protected readonly animation = computed(() => (this.isDark() ? 'profile-animation-dark' : 'profile-animation'));
}
