import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { screenResource } from './screen-resource';

it("keeps a store's data on the screen if reloading fails, but never shows it for another store", async () => {
  const store = signal('harbour');
  let isOnline = true;
  const tables = TestBed.runInInjectionContext(() =>
    screenResource(store, async id => (isOnline ? [`tables of ${id}`] : undefined)),
  );
  const settled = () => vi.waitUntil(() => (TestBed.tick(), !tables.loading()));
  await settled();
  const firstValue = tables.value();
  tables.reload();
  await settled();
  expect(tables.value(), 'an equal value').toBe(firstValue);
  isOnline = false;
  tables.reload();
  await settled();
  expect([tables.value(), tables.failed()]).toEqual([['tables of harbour'], false]);
  store.set('station');
  await settled();
  expect([tables.value(), tables.failed()]).toEqual([undefined, true]);
});
