import { type ResourceRef, type Signal, computed, resource } from '@angular/core';

/** What a screen has loaded: nothing yet, an answer, or none after a failure. */
export interface ScreenResource<T> {
  readonly value: Signal<T | undefined>;
  readonly loading: Signal<boolean>;
  readonly failed: Signal<boolean>;
  reload(): void;
}

/**
 * Loads for a screen, anew whenever `need` changes; nothing while it is undefined. An answer that has been overtaken is
 * dropped, and one that fails takes nothing away. The loader answers undefined when it has failed and the customer
 * knows, as `injectAsk` does.
 */
export function screenResource<N, T>(
  need: () => N | undefined,
  load: (need: N) => Promise<T | undefined>,
): ScreenResource<T> {
  const source: ResourceRef<{ value?: T } | undefined> = resource({
    params: need,
    loader: async ({ params }) => {
      const previous = source.value();
      return { value: (await load(params as N).catch(() => undefined)) ?? previous?.value };
    },
  });
  return {
    value: computed(() => source.value()?.value),
    loading: source.isLoading,
    failed: computed(() => !source.isLoading() && source.hasValue() && source.value()?.value === undefined),
    reload: () => void source.reload(),
  };
}
