import { lazyOnce } from './lazy-load';

it('loads a file only once, unless loading fails', async () => {
  const load = vi.fn<() => Promise<string>>().mockRejectedValueOnce(new Error('tunnel')).mockResolvedValue('file');
  const file = lazyOnce(load);

  // Two calls at the same time share one request, even if it fails.
  expect(await Promise.allSettled([file(), file()])).toMatchObject([{ status: 'rejected' }, { status: 'rejected' }]);
  expect(load).toHaveBeenCalledOnce();

  expect(await Promise.all([file(), file()])).toEqual(['file', 'file']);
  expect(await file()).toBe('file');
  expect(load).toHaveBeenCalledTimes(2);
});
