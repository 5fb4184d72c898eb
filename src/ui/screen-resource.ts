import { type ResourceRef, type Signal, computed, resource } from '@angular/core';
import { isEqual } from 'es-toolkit';

/**
 * Data that a screen loads. `value` is undefined until loading has succeeded once. `failed` is true if loading has
 * failed and there is no earlier value.
 */
export interface ScreenResource<T> {
  readonly value: Signal<T | undefined>;
  readonly loading: Signal<boolean>;
  readonly failed: Signal<boolean>;
  reload(): void;
}

/**
 * Loads data for a screen whenever `request` changes; loads nothing while `request` is undefined. Ignores outdated
 * responses, and keeps the last value if reloading fails. `load` resolves with undefined if it has failed and has
 * already told the customer, as `injectWithErrorAlert` does.
 */
export function screenResource<N, T>(
  request: () => N | undefined,
  load: (request: N) => Promise<T | undefined>,
): ScreenResource<T> {
  const source: ResourceRef<{ value?: T } | undefined> = resource({
    params: request,
    loader: async ({ params }) => {
      const previous = source.value();
      return { value: (await load(params as N).catch(() => undefined)) ?? previous?.value };
    },
  });
  return {
    // Keeps the last value if reloading brings equal data. A new list would restart a carousel, for example.
    value: computed(() => source.value()?.value, { equal: isEqual }),
    loading: source.isLoading,
    failed: computed(() => !source.isLoading() && source.hasValue() && source.value()?.value === undefined),
    reload: () => void source.reload(),
  };
}
