import { QueryClient } from '@tanstack/react-query';
import { changeAccountSession, newAccountSessionId } from '@/core/session/accountSession';
import type { GaragePage } from './GarageApi';
import {
  type GarageListData,
  garageNextPage,
  invalidateGarageList,
  refreshGarageList,
} from './garageList';

const key = ['garage', 'personal'];
const page = (mark: string, total = 6): GaragePage => ({
  items: [{ id: `${mark}-1` }, { id: `${mark}-2` }] as never,
  total,
});

function loadedList() {
  const client = new QueryClient({ defaultOptions: { queries: { gcTime: Infinity } } });
  client.setQueryData<GarageListData>(key, {
    pages: [page('old0'), page('old2'), page('old4')],
    pageParams: [0, 2, 4],
  });
  const shown = () =>
    client.getQueryData<GarageListData>(key)?.pages.map(({ items }) => items[0]?.id);
  return { client, shown };
}

/** Pages whose replies the test gives by hand, in the order they were asked for. */
function pagesByHand() {
  const asked: { offset: number; reply: (page: GaragePage) => void }[] = [];
  const fetchPage = (offset: number) =>
    new Promise<GaragePage>((reply) => asked.push({ offset, reply }));
  const answer = async (mark: string) => {
    await settle();
    asked.at(-1)?.reply(page(mark));
    await settle();
  };
  return { asked, fetchPage, answer };
}

const settle = () => new Promise((resolve) => setTimeout(resolve, 5));

test('a page without items ends the list, whatever the total says', () => {
  const empty = { items: [], total: 9 };
  expect(garageNextPage(page('a'), [page('a')])).toBe(2);
  expect(garageNextPage(empty, [page('a'), empty])).toBeUndefined();
  expect(garageNextPage(page('a', 2), [page('a', 2)])).toBeUndefined();
});

test('a plain refresh shows the first page at once and brings the others after it', async () => {
  const { client, shown } = loadedList();
  const { asked, fetchPage, answer } = pagesByHand();
  const refresh = refreshGarageList(client, key, fetchPage);
  expect(refreshGarageList(client, key, fetchPage)).toBe(refresh);
  await answer('new0');
  await refresh;
  expect(shown()).toEqual(['new0-1']);
  await answer('new2');
  await answer('new4');
  expect(shown()).toEqual(['new0-1', 'new2-1', 'new4-1']);
  expect(asked.map(({ offset }) => offset)).toEqual([0, 2, 4]);
  expect(refreshGarageList(client, key, fetchPage)).not.toBe(refresh);
});

test('a page-preserving refresh hands over the first page and replaces all at once', async () => {
  const { client, shown } = loadedList();
  const { fetchPage, answer } = pagesByHand();
  const refresh = refreshGarageList(client, key, fetchPage, { preservePages: true });
  await answer('new0');
  expect((await refresh).pages[0]?.items[0]?.id).toBe('new0-1');
  await answer('new2');
  expect(shown()).toEqual(['old0-1', 'old2-1', 'old4-1']);
  await answer('new4');
  expect(shown()).toEqual(['new0-1', 'new2-1', 'new4-1']);
});

test('a refresh whose list was removed meanwhile changes nothing', async () => {
  const { client, shown } = loadedList();
  const { fetchPage, answer } = pagesByHand();
  const refresh = refreshGarageList(client, key, fetchPage);
  refresh.catch(() => {});
  await settle();
  client.removeQueries({ queryKey: key });
  client.setQueryData<GarageListData>(key, { pages: [page('other')], pageParams: [0] });
  await answer('new0');
  await expect(refresh).rejects.toThrow('Garage refresh context changed');
  expect(shown()).toEqual(['other-1']);
});

test('requests to reload merge for a moment, and an account change drops them', async () => {
  const { client } = loadedList();
  const invalidate = jest.spyOn(client, 'invalidateQueries');
  const first = invalidateGarageList(client, key);
  expect(invalidateGarageList(client, key)).toBe(first);
  await first;
  expect(invalidate).toHaveBeenCalledTimes(1);
  const late = invalidateGarageList(client, key);
  changeAccountSession(newAccountSessionId());
  await late;
  expect(invalidate).toHaveBeenCalledTimes(1);
});
