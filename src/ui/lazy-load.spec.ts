import { lazyOnce } from './lazy-load';

it('asks once for what has come, and again for what has not', async () => {
  const load = vi.fn<() => Promise<string>>().mockRejectedValueOnce(new Error('tunnel')).mockResolvedValue('file');
  const file = lazyOnce(load);

  // Two uses at a time share one request, and its failure.
  expect(await Promise.allSettled([file(), file()])).toMatchObject([{ status: 'rejected' }, { status: 'rejected' }]);
  expect(load).toHaveBeenCalledOnce();

  expect(await Promise.all([file(), file()])).toEqual(['file', 'file']);
  expect(await file()).toBe('file');
  expect(load).toHaveBeenCalledTimes(2);
});
