import { Injectable, inject } from '@angular/core';
import { DataStorageService } from '../../core/data/data-storage';
import type { GroupApp } from '../../core/records/group';
import { SetDeveloperMode } from '../../core/store/app';
import { injectState } from '../../core/store/state';
import { groupOfApp, groupOfHost } from './group-of';
import { requireRestart } from './request-failures';

type Override = (group: GroupApp) => Partial<GroupApp>;

/** Settings of single groups that override their configuration file. */
const overrides: Partial<Record<string, Override>> = {
  olvane: () => ({ splash_screen_active_browser: true }),
  trimsel: ({ design_settings }) => ({
    design_settings: { ...design_settings, round_homepage_buttons: true, menuButtonOnlyIcon: true },
  }),
};

/** Loads the configuration of the group to which this app or host belongs. */
@Injectable({ providedIn: 'root' })
export class Tenant {
  private readonly state = injectState();
  private readonly data = inject(DataStorageService);

  /** Resolves with `null` if the configuration can't be loaded; the customer is then offered a restart. */
  async load(appId?: string): Promise<GroupApp | null> {
    const configuration = await this.data.fetchGroupApp(this.findGroupName(appId)).catch(() => null);
    if (!configuration?.group) {
      this.state.dispatch(requireRestart('groupApp'));
      return null;
    }
    return {
      ...configuration,
      active_loyalty_app: configuration.active_loyalty_app || configuration.only_loyalty_app,
      ...overrides[configuration.group]?.(configuration),
    };
  }

  private findGroupName(appId?: string) {
    if (appId) return groupOfApp(appId);
    const { group, isDevelopment } = groupOfHost(location.hostname);
    this.state.dispatch(new SetDeveloperMode(isDevelopment));
    return group;
  }
}
