import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  Injector,
  OnInit,
  afterNextRender,
  computed,
  inject,
  input,
  signal,
} from '@angular/core';
import { delay, isEqual } from 'es-toolkit';
import { AnimationComponent } from '../../ui/animation';
import { injectDialogs } from '../../ui/dialogs';
import { sortByDistance } from './distance';

interface MeasuredPlace {
  estimatedDistanceFromClientGps?: number;
}

/** Sorts a list by distance from the customer. Covers the list with an animation while its order changes. */
@Component({
  selector: 'app-nearest-first',
  imports: [AnimationComponent],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (showsAnimation()) {
      <app-animation name="gps-stores-loading-animation" [width]="180" />
    }
  `,
  styles: `
    app-animation {
      position: absolute;
      inset: 0;
      z-index: 1;
      height: 100%;
      max-width: none !important;
      padding: 56px 25% var(--space-4);
      background: color-mix(in srgb, var(--surface) 80%, transparent);
    }
  `,
})
export class NearestFirstComponent<T extends MeasuredPlace> implements OnInit {
  readonly places = input.required<T[]>();
  /** Locates the customer and writes the distances to the state. `withAlerts` also shows errors. */
  readonly measureDistances = input.required<(withAlerts: boolean) => Promise<unknown>>();
  /** Translation key of the question that the customer confirms before being located again. */
  readonly question = input.required<string>();

  readonly sortedPlaces = computed(() => sortByDistance(this.places()));
  readonly isMeasuring = signal(false);
  protected readonly showsAnimation = signal(false);

  private readonly dialogs = injectDialogs();
  private readonly injector = inject(Injector);
  private readonly destroyRef = inject(DestroyRef);

  ngOnInit() {
    // Measures each time the list opens, because the customer may have moved.
    void this.sort(false);
  }

  async confirmAndSort() {
    if (await this.dialogs.confirm(this.question())) await this.sort(true);
  }

  private async sort(withAlerts: boolean) {
    if (this.places().length < 2) return;
    const orderBefore = this.order();
    this.isMeasuring.set(true);
    await this.measureDistances()(withAlerts);
    // Stops if the customer has already chosen a place, which closes the list.
    if (this.destroyRef.destroyed) return;
    this.isMeasuring.set(false);
    // Waits for the next rendering, in which the parent updates `places`.
    await new Promise<void>(resolve => afterNextRender(resolve, { injector: this.injector }));
    const order = this.order();
    // The number of places changes if the customer searches the list meanwhile.
    if (order.length !== orderBefore.length || isEqual(order, orderBefore)) return;
    this.showsAnimation.set(true);
    await delay(1700);
    this.showsAnimation.set(false);
  }

  /** Returns the sorted places as positions in `places`. */
  private order() {
    return this.sortedPlaces().map(place => this.places().indexOf(place));
  }
}
