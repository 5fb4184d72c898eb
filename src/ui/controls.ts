import { lazyOnce } from './lazy-load';

/**
 * Loads Ionic's controls. The first page does without them, because they would make up a quarter of its size; pages and
 * popups that need them await this.
 */
export const startControls = lazyOnce(() => import('./controls-start'));
