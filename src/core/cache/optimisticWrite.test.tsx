import { QueryClientProvider, useQuery } from '@tanstack/react-query';
import { renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { api } from '@/core/api/api';
import { getSessionCache } from '@/core/cache/sessionCache';
import type { Page } from '@/records/base';
import type { Note } from '@/records/notes';
import { fastForward } from '@/testing/fastForward';
import { signInTestAccount } from '@/testing/testSignIn';
import { testService } from '../../../service/testing/testService';
import { changeItem, removeItem } from './listChanges';
import { optimisticWrite, useOptimisticData } from './optimisticWrite';

const service = testService();
beforeEach(() => {
  Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: false });
});

const key = ['notes'];
const inCache = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={getSessionCache().queryClient}>{children}</QueryClientProvider>
);

async function openNotes() {
  const account = await signInTestAccount(service.url);
  const ids: string[] = [];
  for (const text of ['раз', 'два', 'три']) {
    ids.push((await account.request<Note>('POST', '/notes', { text })).id);
  }
  const { result } = await renderHook(
    () => {
      const queryFn = async () => (await api.get<Page<Note>>('/notes')).data;
      return useOptimisticData(key, useQuery({ queryKey: key, queryFn }).data);
    },
    { wrapper: inCache },
  );
  const shown = () => result.current?.items.map(({ text }) => text).sort();
  await waitFor(() => expect(shown()).toEqual(['два', 'раз', 'три']));
  const [first = '', second = '', third = ''] = ids;
  return { account, shown, first, second, third };
}

const client = () => getSessionCache().queryClient;
const remove = (id: string) =>
  optimisticWrite(client(), key, removeItem(id), () => api.delete(`/notes/${id}`));
const change = (id: string, text: string) =>
  optimisticWrite(client(), key, changeItem<Note>(id, { text }), () =>
    api.patch(`/notes/${id}`, { text }),
  );

test('a refused write takes back only itself, and a reload brings nothing back that is being changed', async () => {
  const { account, shown, first, second, third } = await openNotes();
  await account.fault(
    { path: `/notes/${first}`, delay: 300, status: 403 },
    { path: `/notes/${second}`, delay: 600 },
    { path: `/notes/${third}`, delay: 100 },
  );
  const refused = change(first, 'отказ').catch((error) => error.response.status);
  const slow = remove(second);
  const quick = change(third, 'четыре');
  await waitFor(() => expect(shown()).toEqual(['отказ', 'четыре']));
  await client().refetchQueries({ queryKey: key });
  expect(shown()).toEqual(['отказ', 'четыре']);

  await quick;
  expect(await refused).toBe(403);
  await waitFor(() => expect(shown()).toEqual(['раз', 'четыре']));
  await slow;
  expect(shown()).toEqual(['раз', 'четыре']);
  // The first load, the manual refetch, and the one after the last write.
  await waitFor(async () => expect(await account.log('GET', '/notes')).toHaveLength(3));
});

test('a write whose reply was lost stays in sight until the list has told', async () => {
  const { account, shown, first } = await openNotes();
  await account.fault({ method: 'DELETE', path: `/notes/${first}`, lost: 'reply' });
  const seen: unknown[] = [];
  const stop = client()
    .getQueryCache()
    .subscribe(() => seen.push(shown()?.length));
  await expect(remove(first)).rejects.toThrow();
  await waitFor(async () => expect(await account.log('GET', '/notes')).toHaveLength(2));
  await waitFor(() => expect(client().isFetching()).toBe(0));
  stop();
  expect(shown()).toEqual(['два', 'три']);
  expect(seen.slice(seen.indexOf(2))).not.toContain(3);
});

test('a late reply does not undo what another device has changed since', async () => {
  const { account, shown, first } = await openNotes();
  await account.fault({ method: 'PATCH', path: `/notes/${first}`, held: 'reply' });
  const slow = optimisticWrite(
    client(),
    key,
    changeItem<Note>(first, { text: 'моё' }),
    () => api.patch<Note>(`/notes/${first}`, { text: 'моё' }),
    ({ data }) => changeItem<Note>(first, data),
  );
  const stored = async () => (await account.request<Page<Note>>('GET', '/notes')).items;
  await waitFor(async () => expect(JSON.stringify(await stored())).toContain('моё'));
  await account.request('PATCH', `/notes/${first}`, { text: 'чужое' });
  await client().refetchQueries({ queryKey: key });
  await account.letGo();
  await slow;
  await waitFor(() => expect(shown()).toEqual(['два', 'три', 'чужое']));
});

test('a pull brings its news while a slow write is under way, also when another one ends', async () => {
  const { account, shown, first, second } = await openNotes();
  await account.request('POST', '/notes', { text: 'новое' });
  await account.fault(
    { method: 'PATCH', path: `/notes/${first}`, held: 'request' },
    { method: 'GET', path: '/notes', replyDelay: 300 },
  );
  const slow = change(first, 'четыре');
  void client().refetchQueries({ queryKey: key });
  await waitFor(async () => expect(await account.log('GET', '/notes')).toHaveLength(2));
  await remove(second);
  await waitFor(() => expect(shown()).toEqual(['новое', 'три', 'четыре']));
  await account.letGo();
  await slow;
});

test('a load from before a write is shown without undoing it, and one more follows', async () => {
  const { account, shown, first, second } = await openNotes();
  const seen: unknown[] = [];
  client()
    .getQueryCache()
    .subscribe(() => seen.push(shown()?.length));
  await account.fault({ method: 'GET', path: '/notes', held: 'reply' });
  void client().refetchQueries({ queryKey: key });
  await waitFor(async () => expect(await account.log('GET', '/notes')).toHaveLength(2));
  await account.request('POST', '/notes', { text: 'новое' });
  await remove(first);
  await remove(second);
  expect(await account.log('GET', '/notes')).toHaveLength(2);
  await account.letGo();
  await waitFor(() => expect(shown()).toEqual(['новое', 'три']));
  expect(await account.log('GET', '/notes')).toHaveLength(3);
  expect(seen.slice(seen.indexOf(1))).not.toContain(3);
});

test('a change without a reply stays on screen until the list is fetched, however long that takes', async () => {
  const { account, shown, first } = await openNotes();
  await account.fault({ path: `/notes/${first}`, lost: 'request', outage: 60_000 });
  const loseTheLine = async () => {
    await remove(first).catch(() => {});
    while ((await account.log('GET', '/notes')).length < 4) await new Promise(setImmediate);
    expect(shown()).toEqual(['два', 'три']);
    await account.clearFaults();
    while (shown()?.length !== 3) await new Promise(setImmediate);
  };
  await fastForward(loseTheLine());
});

test('a list that could not be loaded is there once the connection is back', async () => {
  const account = await signInTestAccount(service.url);
  await account.fault({ path: '/notes', lost: 'request', outage: 60_000 });
  const queryFn = async () => (await api.get<Page<Note>>('/notes')).data;
  const { result } = await renderHook(() => useQuery({ queryKey: key, queryFn }), {
    wrapper: inCache,
  });
  await waitFor(() => expect(result.current.isError).toBe(true));
  await account.clearFaults();
  const untilLoaded = async () => {
    while (!result.current.data) await new Promise(setImmediate);
  };
  await fastForward(untilLoaded());
});
