import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Overlays } from '../ui/overlays';
import { SpinnerLabelDirective } from '../ui/spinner-label';

/** Spinner for a page or popup that is still loading after a tap. Appears after 0.4 seconds. */
@Component({
  selector: 'app-loading-indicator',
  imports: [SpinnerLabelDirective],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (isLoading()) {
      <div><span class="spinner"></span></div>
    }
  `,
  styles: `
    div {
      display: grid;
      position: fixed;
      inset: 0;
      /* Above all popups. */
      z-index: 100000;
      place-items: center;
      width: 64px;
      height: 64px;
      margin: auto;
      border-radius: var(--round);
      background: var(--surface);
      box-shadow: var(--shadow);
      color: var(--accent-text);
      pointer-events: none;
      animation: show var(--calm) 0.4s backwards;
    }

    @keyframes show {
      from {
        opacity: 0;
      }
    }
  `,
})
export class LoadingIndicatorComponent {
  private readonly overlays = inject(Overlays);
  private readonly router = inject(Router);
  protected readonly isLoading = computed(() => !!this.overlays.loadingCount() || !!this.router.currentNavigation());
}
