import { lazyOnce } from './lazy-load';

/**
 * The first page does without Ionic's controls, which weigh a quarter of it. Every page or popup with such a control
 * waits for this.
 */
export const startControls = lazyOnce(() => import('./controls-start'));
