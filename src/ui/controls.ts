import { late } from './late';

/** The first page draws itself without the kit's controls, which weigh a quarter of it. Whatever has some waits for this. */
export const startControls = late(() => import('./controls-start'));
