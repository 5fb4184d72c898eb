import { EnvironmentInjector, runInInjectionContext } from '@angular/core';

interface Room {
  /** Starts what runs without a screen. */
  start(): void;
}

/** In the order in which they start. They load behind the first page, which needs none of them. */
const rooms: (() => Promise<Room>)[] = [
  () => import('../../realtime/start'),
  () => import('../../ordering/start'),
  () => import('../../checkout/start'),
  () => import('../../cart/start'),
  () => import('./start'),
];

export async function startRooms(injector: EnvironmentInjector) {
  const loaded = await Promise.all(rooms.map(load => load()));
  loaded.forEach(({ start }) => runInInjectionContext(injector, start));
}
