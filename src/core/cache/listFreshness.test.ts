import { InfiniteQueryObserver } from '@tanstack/react-query';
import { refetchByTimer, refetchNewest } from './listFreshness';
import { getSessionCache } from './sessionCache';

const until = async (isDone: () => boolean) => {
  while (!isDone()) await new Promise((resolve) => setTimeout(resolve, 5));
};

/** A list of pages with two records each. Each load is answered by the test. */
function openList() {
  const client = getSessionCache().queryClient;
  client.clear();
  const asked: { from: number; reply: () => void }[] = [];
  let newest = 10;
  const list = new InfiniteQueryObserver(client, {
    queryKey: ['list'],
    queryFn: ({ pageParam: from }) =>
      new Promise<{ items: { id: number }[]; total: number }>((resolve) => {
        const items = [{ id: newest - from }, { id: newest - from - 1 }];
        asked.push({ from, reply: () => resolve({ items, total: newest }) });
      }),
    initialPageParam: 0,
    getNextPageParam: (_last, pages) => pages.length * 2,
  });
  list.subscribe(() => {});
  const shown = () =>
    list.getCurrentResult().data?.pages.flatMap(({ items }) => items.map(({ id }) => id));
  return {
    list,
    asked,
    shown,
    /** Something happens while the latest request is under way. */
    happen() {
      newest += 1;
      void refetchNewest(client, ['list'], 1);
      void client.invalidateQueries({ queryKey: ['list'] });
    },
    async answer(count: number) {
      await until(() => asked.length === count);
      asked[count - 1]?.reply();
    },
  };
}

test('a list that loads more slowly than news arrive shows each load, the first one and a next page too', async () => {
  const { list, asked, shown, happen, answer } = openList();
  happen();
  happen();
  await answer(1);
  await until(() => shown()?.[0] === 10 && asked.length === 2);
  happen();
  await answer(2);
  await until(() => shown()?.[0] === 12);
  await answer(3);
  await until(() => shown()?.[0] === 13 && !list.getCurrentResult().isFetching);

  void list.fetchNextPage();
  happen();
  happen();
  await answer(4);
  await until(() => shown()?.length === 4);
  await answer(5);
  await answer(6);
  await until(() => !list.getCurrentResult().isFetching);
  expect(shown()).toEqual([15, 14, 13, 12]);
  expect(asked.map(({ from }) => from)).toEqual([0, 0, 0, 2, 0, 2]);
  list.destroy();
});

test('a timer that goes off while a list is being refetched asks for nothing more', async () => {
  const { list, asked, answer } = openList();
  await answer(1);
  await until(() => !list.getCurrentResult().isFetching);
  void list.refetch();
  void refetchByTimer(getSessionCache().queryClient, ['list']);
  await answer(2);
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(asked).toHaveLength(2);
  list.destroy();
});
