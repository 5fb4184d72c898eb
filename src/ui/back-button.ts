import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, fromEvent } from 'rxjs';

type BackButton = CustomEvent<{ register(priority: number, handler: () => void): void }>;

/**
 * Answers Android's back button as long as the component lives, unless something lies above it:
 * pages listen with 100, what opens above them with more.
 */
export const onBackButton = (handler: () => void, priority = 100, wanted = () => true) =>
  fromEvent<BackButton>(document, 'ionBackButton')
    .pipe(filter(wanted), takeUntilDestroyed())
    .subscribe(({ detail }) => detail.register(priority, handler));
