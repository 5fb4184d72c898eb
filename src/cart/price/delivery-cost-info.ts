import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { chargeLevel, levelStep } from '../../checkout/price/delivery-cost';
import { priceValue } from '../../core/euro';
import type { ValidStore } from '../../core/records/delivery';
import type { Amount } from '../../core/records/scalars';
import { settings } from '../../core/settings';
import { injectState } from '../../core/store/state';
import { areaCostText, addressLatLng, storeLatLng } from '../../ordering/address/areas';
import { openDirections } from '../../platform/browser';
import type { LatLng } from '../../platform/position';
import { AnimationComponent } from '../../ui/animation';
import { PopupShellComponent } from '../../ui/popup-shell';
import { EuroPipe } from '../../ui/texts/euro';
import { toTenths } from '../../ui/to-tenths';

/** Explains how a delivery cost was calculated from the distance. */
@Component({
  selector: 'app-delivery-cost-info-modal',
  imports: [AnimationComponent, EuroPipe, IonButton, PopupShellComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './delivery-cost-info.html',
  styles: `
    section {
      display: grid;
      gap: var(--space-3);
      text-align: center;
    }

    small {
      color: var(--text-soft);
    }

    .estimation {
      color: var(--cartWarningColor);
      font-size: var(--type-xs);
      font-weight: 600;
    }
  `,
})
export class DeliveryCostInfoModalComponent {
  readonly deliveryTerms = input<ValidStore>();
  readonly deliveryCost = input<Amount>();

  private readonly state = injectState();
  private readonly translateService = inject(TranslateService);
  private readonly stores = this.state.select(({ stores }) => stores.stores);
  private readonly address = this.state.select(({ deliveryMethodAddress }) => deliveryMethodAddress.selectedAddress);

  protected readonly isByRoad = computed(() => this.deliveryTerms()?.calculation_type !== 'radius');
  protected readonly isGuest = computed(() => this.state.visitor() === 'guest');

  /** Distance in kilometres, by road or in a straight line, depending on the store. */
  private readonly kilometres = computed(() => {
    const { store_id = '' } = this.deliveryTerms() ?? {};
    const { distance_by_store_id: road, radius_distance_by_store_id: radius } = this.address() ?? {};
    return this.isByRoad() ? road?.[store_id]?.distance : radius?.[store_id];
  });
  protected readonly distance = computed(() => {
    const kilometres = this.kilometres();
    return kilometres && toTenths(Number(kilometres));
  });
  protected readonly chargeLevelInKm = computed(() => {
    const [terms, kilometres] = [this.deliveryTerms(), this.kilometres()];
    if (!kilometres || terms?.distance_charge_type !== 'levels') return undefined;
    return toTenths(chargeLevel(kilometres, levelStep(terms)));
  });

  protected readonly costPerKilometre = computed(() => {
    const { deliveryCost, step_active, step_distance } = this.deliveryTerms() ?? {};
    return deliveryCost && !(step_active && step_distance) ? toTenths(priceValue(deliveryCost)) : undefined;
  });
  protected readonly tariff = computed(() => {
    this.translateService.currentLang();
    // Leaves out the note about charge levels, because the template shows the level that applies.
    const terms = { ...this.deliveryTerms(), distance_charge_type: undefined };
    return areaCostText(terms, key => this.translateService.instant(key), true);
  });

  /**
   * Positions of store and customer for the map; `undefined` if one is unknown or the distance isn't measured by road.
   */
  protected readonly route = computed((): [LatLng, LatLng] | undefined => {
    const store = this.stores()?.find(({ store_id }) => store_id === this.deliveryTerms()?.store_id);
    const [from, to] = [store && storeLatLng(store), addressLatLng(this.address() ?? {})];
    return from && to && this.isByRoad() && settings().mapDirectionsUrl ? [from, to] : undefined;
  });
  protected readonly openDirections = openDirections;
}
