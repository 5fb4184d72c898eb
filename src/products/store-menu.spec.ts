import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { DataStorageService } from '../core/data/data-storage';
import { StoreMenu } from './store-menu';

const catalogs = ['Soups', 'Salads'].map(name => [{ category_id: name, name }]);

function menuWith(getCatalog: () => Promise<object>) {
  TestBed.configureTestingModule({ providers: [{ provide: DataStorageService, useValue: { getCatalog } }] });
  return TestBed.inject(StoreMenu);
}

it("requests the menu only once if the catalog page and a product's details need it at the same time", async () => {
  const getCatalog = vi.fn();
  getCatalog.mockRejectedValueOnce(new Error()).mockResolvedValue({ success: true, catalog: catalogs[0] });
  const menu = menuWith(getCatalog);
  const page = () => firstValueFrom(menu.watch('harbour', 'en'));
  const product = () => menu.load('harbour', 'en');
  expect((await Promise.allSettled([product(), page()])).map(({ status }) => status)).toEqual(['rejected', 'rejected']);
  expect(await Promise.all([page(), product()])).toMatchObject([{ catalog: catalogs[0] }, catalogs[0]]);
  expect(getCatalog).toHaveBeenCalledTimes(2);
});

it('keeps the cached menu until the server returns a different one, even if a request fails', async () => {
  vi.useFakeTimers({ now: Date.UTC(2026, 2, 3, 12, 5) });
  const responseWith = (catalog: object) => ({ success: true, catalog });
  const responses = [
    responseWith(catalogs[0]),
    { success: false },
    responseWith([...catalogs[0]]),
    responseWith(catalogs[1]),
  ];
  const menu = menuWith(async () => responses.shift()!);
  await menu.load('harbour', 'en');
  const shown: unknown[] = [];
  const page = menu.watch('harbour', 'en').subscribe(({ catalog }) => shown.push(catalog));
  expect(shown).toEqual([catalogs[0]]);
  await vi.advanceTimersByTimeAsync(9 * 60_000);
  expect({ shown, left: responses.length }).toEqual({ shown: [catalogs[0]], left: 1 });
  await vi.advanceTimersByTimeAsync(3 * 60_000);
  expect(shown, 'emitted again at a quarter past, since prices may have changed').toEqual([
    catalogs[0],
    catalogs[0],
    catalogs[1],
  ]);
  page.unsubscribe();
  vi.useRealTimers();
});

describe('when a product is opened', () => {
  const [soups, salads] = catalogs;
  const responds = async (catalog: object) => ({ success: true, catalog });
  const fails = () => Promise.reject(new Error());
  const neverResponds = () => new Promise<never>(() => undefined);

  for (const [minutes, label, getNextCatalog, expected] of [
    [1, 'newer menu available', () => responds(salads), soups],
    [10, 'newer menu available', () => responds(salads), salads],
    [10, 'request fails', fails, soups],
    [10, 'no response arrives', neverResponds, soups],
  ] as const)
    it(`uses the cached menu only if it is recent or cannot be updated: ${minutes} min old, ${label}`, async () => {
      vi.useFakeTimers({ now: Date.UTC(2026, 2, 3, 12) });
      const getCatalog = vi.fn<() => Promise<object>>(() => responds(soups));
      const menu = menuWith(getCatalog);
      const shown: unknown[] = [];
      const page = menu.watch('harbour', 'en').subscribe(({ catalog }) => shown.push(catalog));
      await vi.advanceTimersByTimeAsync(minutes * 60_000);
      getCatalog.mockImplementation(getNextCatalog);
      const product = menu.load('harbour', 'en');
      await vi.advanceTimersByTimeAsync(5000);
      expect(await product).toBe(expected);
      expect(shown.at(-1), 'menu shown by the page').toBe(expected);
      page.unsubscribe();
    });

  it('uses a recent menu immediately, even while a newer one is being fetched', async () => {
    const getCatalog = vi.fn(() => responds(soups));
    const menu = menuWith(getCatalog);
    await menu.load('harbour', 'en');
    getCatalog.mockImplementation(neverResponds);
    const page = menu.watch('harbour', 'en').subscribe();
    expect(await menu.load('harbour', 'en')).toBe(soups);
    page.unsubscribe();
  });
});
