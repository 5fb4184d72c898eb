import { ChangeDetectionStrategy, Component, computed, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { groupBy, isEqual } from 'es-toolkit';
import { baseLanguage } from '../../core/base-language';
import { injectState } from '../../core/store/state';
import { SelectComponent } from '../../ui/select';
import { storeName } from '../../ui/texts/store-name';
import { type PointsScope, type PointsFactorRule, orderTypeName, disabledRulesOf, factorsOf } from './points-rules';

const keyPrefix = 'points.rules';

/** Lists the rules for earning points, and the order types for which customers earn more points or none. */
@Component({
  selector: 'app-rules',
  imports: [SelectComponent, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  templateUrl: './rules.html',
  styleUrl: './rules.scss',
})
export class RulesComponent {
  private readonly state = injectState();
  private readonly stores = this.state.select(({ stores }) => stores.stores ?? []);

  protected readonly rules = computed(() => {
    const { pointsSystem, points } = this.state.group() ?? {};
    return (pointsSystem && points?.rules) || [];
  });
  protected readonly showsStoreRules = computed(
    () => !!this.rules().length && this.stores().some(store => store.pointsSystemStoreSettings?.active),
  );

  /** Store whose rules are shown. Choosing another one here doesn't change the current store. */
  protected readonly chosenStoreId = linkedSignal<string | null>(() => this.state.currentStore()?.store_id ?? null);
  protected readonly storeOptions = computed(() => {
    const [first, ...others] = this.stores().map(store => store.pointsSystemStoreSettings);
    if (others.every(settings => isEqual(settings, first))) return [];
    return this.stores().map(store => ({
      value: store.store_id,
      name: storeName(store, this.state.language(), 'chooser'),
    }));
  });

  private readonly store = computed(() => {
    const store = this.stores().find(({ store_id }) => store_id === this.chosenStoreId());
    return store?.pointsSystemStoreSettings?.active ? store : undefined;
  });
  protected readonly factors = computed(() => this.groupByOrderType(factorsOf(this.store())));
  protected readonly disabledRules = computed(() => this.groupByOrderType(disabledRulesOf(this.store())));
  protected readonly hasAnyDisabledRule = computed(() =>
    this.stores().some(store => store.pointsSystemStoreSettings?.active && disabledRulesOf(store).length > 0),
  );

  protected describeFactor({ platform, factor }: PointsFactorRule) {
    return { platformKey: `${keyPrefix}.${platform}`, percent: `${Math.round(factor * 100)}%` };
  }

  /** Groups rules by order type, in a fixed order. `name` is the text or translation key of the order type. */
  private groupByOrderType<R extends PointsScope>(rules: R[]) {
    const [language, fallbackLanguage] = [this.state.language(), baseLanguage(this.state.group()?.languages) || 'en'];
    const rulesByOrderType = groupBy(rules, rule => rule.order_type);
    return (['delivery', 'takeaway', 'dinein', 'altdinein'] as const)
      .filter(orderType => rulesByOrderType[orderType])
      .map(orderType => ({
        name: orderTypeName(orderType, this.state.currentStore(), language, fallbackLanguage),
        rules: rulesByOrderType[orderType],
      }));
  }
}
