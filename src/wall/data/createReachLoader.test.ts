/*
 * Tests the reach loader against a fake request that records its batches and answers for the ids
 * that a test picks. Checked are the batches asked for and what the store holds after gaps and
 * failures.
 */
import { type PostReachStats, PostReachStatsSchema } from '@/records/vk/vk';
import { createReachLoader } from './createReachLoader';

const ids = (count: number) => Array.from({ length: count }, (_, index) => index + 1);

function createLoader(answer: (batch: number[]) => number[]) {
  const batches: number[][] = [];
  let running = 0;
  const loader = createReachLoader(async (batch): Promise<PostReachStats[]> => {
    batches.push(batch);
    // A request begun before the last one had ended would find 1 here.
    expect(running++).toBe(0);
    await new Promise(setImmediate);
    running--;
    return answer(batch).map((post_id) => PostReachStatsSchema.parse({ post_id }));
  });
  const done = async () => {
    while (loader.store.getState().isLoading) await new Promise(setImmediate);
    return loader.store.getState();
  };
  return { ...loader, batches, done };
}

test('a growing list asks for each post once, thirty at a time, one request after another', async () => {
  // Post 5 gets no statistics, so 61 requested posts give 60 entries, yet no later batch repeats
  // it.
  const { request, batches, done } = createLoader((batch) => batch.filter((id) => id !== 5));
  request(ids(40));
  // Comes while the first batch is pending: the running loop picks up the longer list, so 31 to 60
  // fill a whole batch.
  request(ids(61));
  expect((await done()).data.size).toBe(60);
  request(ids(62));
  await done();
  expect(batches.map((batch) => [batch[0], batch.length])).toEqual([
    [1, 30],
    [31, 30],
    [61, 1],
    [62, 1],
  ]);
});

test('a new post without figures is asked for again', async () => {
  let isNew = true;
  const { request, refetchNewest, batches, done } = createLoader((batch) =>
    batch.filter((id) => !isNew || id !== 1),
  );
  request(ids(2));
  await done();
  isNew = false;
  refetchNewest();
  expect((await done()).data.has(1)).toBe(true);
  // Both posts have figures by now, so no third batch follows.
  refetchNewest();
  expect(batches).toEqual([[1, 2], [1]]);
});

test('figures that failed to come are told, and asked for again on request', async () => {
  let isOffline = true;
  const { request, retry, done } = createLoader((batch) => {
    if (isOffline && batch.includes(31)) throw new Error('Нет связи');
    return batch;
  });
  request(ids(61));
  const { data, error } = await done();
  // Posts 1 to 30 and 61 arrive although the batch between them fails: 30 + 1 = 31.
  expect([data.size, data.has(31), error?.message]).toEqual([31, false, 'Нет связи']);
  isOffline = false;
  retry();
  const whole = await done();
  expect([whole.data.size, whole.error]).toEqual([61, null]);
});
