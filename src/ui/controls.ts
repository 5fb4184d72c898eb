import { lazyOnce } from './lazy-load';

/**
 * Loads Ionic's controls. The first page does without them, because they would make up a quarter of its size. Pages and
 * popups that need the controls await this function.
 */
export const startControls = lazyOnce(() => import('./controls-start'));
