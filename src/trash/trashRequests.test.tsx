/*
 * Exercises the trash hooks together with the garage's delete hooks against a running service
 * instead of mocked requests. The tests sign in with data of their own, render the hooks, wait
 * until the lists have loaded and then compare lists, toasts and the service's own state. Requests
 * sent through `account.request` bypass the app's cache and so play the part of another device.
 * Faults set with `account.fault` hold requests, lose replies or replace bodies, to reach the
 * paths where the outcome of a write is in doubt.
 */
import { waitFor } from '@testing-library/react-native';
import { getSessionCache } from '@/core/cache/sessionCache';
import { ActiveGroupProvider } from '@/core/community/activeGroup';
import { getLatestSettings, useSettings } from '@/core/settings/settings';
import { useSaveSettings } from '@/core/settings/useSaveSettings';
import { useGarageList } from '@/garage/data/useGarageList';
import { useBatchDeleteGarage } from '@/garage/data/writes/useBatchDeleteGarage';
import { useDeleteGarageItem } from '@/garage/data/writes/useDeleteGarageItem';
import { useGarageTrashNotice } from '@/garage/data/writes/useGarageTrashNotice';
import type { GarageItem } from '@/records/posts/garage';
import { fastForward } from '@/testing/fastForward';
import { renderSignedIn } from '@/testing/renderSignedIn';
import {
  collectToasts,
  garageItem,
  getTexts,
  renderGarage,
  signInTestEditor,
} from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { KITCHEN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { type RunningService, startService } from '../../service/startService';
import { passTime } from '../../service/testing/passTime';
import {
  usePurgeAllTrash,
  usePurgeTrashItem,
  useRestoreTrash,
  useTrashList,
} from './trashRequests';

/**
 * Shared by the tests of this file and closed after the last one; what keeps them apart is the
 * account that they sign in with.
 */
let service: RunningService;
beforeAll(async () => {
  service = await startService();
});
afterAll(() => service.close());

/**
 * Puts the garage, the trash and their writes into one render, so that a write through one hook
 * shows in the lists of the others. The notice gets a callback that does nothing, as no test here
 * follows it.
 */
function useGarageAndTrash() {
  const notice = useGarageTrashNotice(() => {});
  return {
    list: useGarageList(),
    remove: useBatchDeleteGarage(notice),
    trash: useTrashList(),
    restore: useRestoreTrash(),
    purge: usePurgeTrashItem(),
    purgeAll: usePurgeAllTrash(),
  };
}

// Walks through the plain course: two of three posts are deleted, then one is restored and the
// other purged, which leaves the trash empty.
test('what is deleted lies in the trash, comes back from it or goes for good', async () => {
  await signInTestAccount(service.url, {
    data: { ...connectedAccount(), garage: ['Афиша', 'Ярмарка', 'Каток'].map(garageItem) },
  });
  const { result } = await renderGarage(useGarageAndTrash);
  const toasts = collectToasts();
  // Sorted, because the order of the trash is not what is tested here.
  const namesInTrash = () => result.current.trash.data?.map(({ name }) => name).sort();
  await waitFor(() => expect(result.current.list.data).toHaveLength(3));
  const [poster, fair] = result.current.list.data as [GarageItem, GarageItem];

  await result.current.remove.mutateAsync({ posts: [poster.id, fair.id] });
  expect(toasts).toEqual(['Перемещено в корзину: 2']);
  await waitFor(() => expect(namesInTrash()).toEqual(['Афиша', 'Ярмарка']));

  // Looks the entry up anew at the time of the call: restore and purge take the trash's record,
  // not the garage's, and the list changes between the steps.
  const inTrash = (id: string) => result.current.trash.data?.find((entry) => entry.id === id);
  await result.current.restore.mutateAsync(inTrash(poster.id) as never);
  await waitFor(() => expect(getTexts(result.current.list.data)).toEqual(['Афиша', 'Каток']));
  await waitFor(() => expect(namesInTrash()).toEqual(['Ярмарка']));
  await result.current.purge.mutateAsync(inTrash(fair.id) as never);
  await waitFor(() => expect(namesInTrash()).toEqual([]));
});

// Covers a restore whose reply is lost and which can't be checked either, since the connection
// stays away. The promise rejects, yet the post must turn up in the garage and leave the trash
// once the service can be reached.
test('a post restored in a lift is back in the garage as soon as there is a connection', async () => {
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), garage: [garageItem('Афиша')] },
  });
  const { result } = await renderGarage(useGarageAndTrash);
  await waitFor(() => expect(result.current.list.data).toHaveLength(1));
  await result.current.remove.mutateAsync({ posts: [result.current.list.data?.[0]?.id ?? ''] });
  await waitFor(() => expect(result.current.trash.data).toHaveLength(1));
  const toasts = collectToasts();
  // Set only after the trash has loaded, so that the fault meets the restore and not the
  // preparation.
  await account.fault({ path: '/trash/restore/*', lost: 'reply', outage: 60_000 });
  const restoring = result.current.restore.mutateAsync(result.current.trash.data?.[0] as never);
  // The order matters: the faults are lifted only after the restore has given up, so it can't be
  // the write's own check that finds the post. The loop yields with `setImmediate` to let the
  // refetch proceed between two looks at the list.
  const isBack = async () => {
    await expect(restoring).rejects.toThrow();
    await account.clearFaults();
    while (!result.current.list.data?.length) await new Promise(setImmediate);
  };
  await fastForward(isBack());
  // The wording is softer than the «Не восстановлено» that `useRestoreTrash` hands to `tellError`,
  // because the outcome is unknown and not a known failure.
  expect(toasts).toEqual([expect.stringMatching(/^Возможно, не восстановлено: «Афиша»/)]);
  await waitFor(() => expect(result.current.trash.data).toEqual([]));
});

// The check in `usePurgeAllTrash` compares what the user saw with what the service holds. Here one
// entry is shown and two are held, so the first attempt must refuse.
test('emptying the trash takes nothing that another device has put there unseen', async () => {
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), garage: ['Афиша', 'Ярмарка'].map(garageItem) },
  });
  const { result } = await renderGarage(useGarageAndTrash);
  await waitFor(() => expect(result.current.list.data).toHaveLength(2));
  const [poster, fair] = result.current.list.data as [GarageItem, GarageItem];
  await result.current.remove.mutateAsync({ posts: [poster.id] });
  await waitFor(() => expect(result.current.trash.data).toHaveLength(1));
  // Deletes behind the app's back: the cached trash still has one entry when the emptying starts.
  await account.request('DELETE', `/garage/${fair.id}`);
  await expect(result.current.purgeAll.mutateAsync()).rejects.toThrow('прибавилось');
  // The refusal must also bring the unseen entry into view. Then both entries are known, and the
  // second attempt may go through.
  await waitFor(() => expect(result.current.trash.data).toHaveLength(2));
  await result.current.purgeAll.mutateAsync();
  expect(await account.request('GET', '/trash')).toEqual([]);
});

// The post is scheduled 60 seconds ahead and 120 seconds pass while it is in the trash, so its
// time is over when it is restored. It must come back as `pending` with no time, and a toast has
// to say so.
test('a post whose time has passed in the trash comes back without one, and the user hears of it', async () => {
  const scheduled_at = new Date(Date.now() + 60_000).toISOString();
  await signInTestAccount(service.url, {
    data: {
      ...connectedAccount(),
      garage: [{ ...garageItem('Салют'), status: 'scheduled', scheduled_at }],
    },
  });
  const { result } = await renderGarage(useGarageAndTrash);
  await waitFor(() => expect(result.current.list.data).toHaveLength(1));
  await result.current.remove.mutateAsync({ posts: [result.current.list.data?.[0]?.id ?? ''] });
  await waitFor(() => expect(result.current.trash.data).toHaveLength(1));
  // Comes after the deletion, so that the time runs out in the trash and not while the post is
  // still in the garage.
  passTime(120_000);
  const toasts = collectToasts();
  await result.current.restore.mutateAsync(result.current.trash.data?.[0] as never);
  expect(toasts).toEqual([expect.stringMatching(/без таймера/)]);
  await waitFor(() =>
    expect(result.current.list.data).toMatchObject([{ status: 'pending', scheduled_at: null }]),
  );
});

// The toast gets the community's name only if the post belongs to another one than the active.
// That needs the active group, hence the render with `ActiveGroupProvider`.
test('a post of another community comes back to that one, which the user is told', async () => {
  const post = { ...garageItem('Пирог'), target_group: String(KITCHEN) };
  await signInTestAccount(service.url, { data: { ...connectedAccount(), garage: [post] } });
  const { result } = await renderSignedIn(useGarageAndTrash, ActiveGroupProvider);
  await waitFor(() => expect(result.current.list.data).toHaveLength(1));
  await result.current.remove.mutateAsync({ posts: [result.current.list.data?.[0]?.id ?? ''] });
  await waitFor(() => expect(result.current.trash.data).toHaveLength(1));
  const toasts = collectToasts();
  await result.current.restore.mutateAsync(result.current.trash.data?.[0] as never);
  expect(toasts).toEqual(['Пост вернулся в Гараж: Тёплая кухня']);
});

// The app believes that the trash is on while the service has it off, so a plain delete would
// destroy the post. Both the single and the batch delete have to be refused, and only an explicit
// `hard` may remove it.
test('what goes to a trash that another device has switched off is not lost unasked', async () => {
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), garage: [garageItem('Афиша')] },
  });
  const { result } = await renderGarage(() => ({
    ...useGarageAndTrash(),
    removeOne: useDeleteGarageItem(),
  }));
  await waitFor(() => expect(result.current.list.data).toHaveLength(1));
  const [{ id }] = result.current.list.data as [GarageItem];
  // Loads the settings into the cache before the other device changes them; the app's knowledge is
  // thus out of date in the way the test needs.
  await getLatestSettings(getSessionCache().queryClient);
  await account.request('POST', '/settings', { trash_enabled: false });
  await expect(result.current.removeOne.mutateAsync({ id })).rejects.toThrow('Корзину отключили');
  await expect(result.current.remove.mutateAsync({ posts: [id] })).rejects.toThrow('Корзину');
  // The refused deletes may have hidden the post optimistically; it has to be back in the list.
  await waitFor(() => expect(getTexts(result.current.list.data)).toEqual(['Афиша']));
  await result.current.remove.mutateAsync({ posts: [id], hard: true });
  expect(await account.request('GET', '/garage')).toMatchObject({ items: [] });
});

// The restore finds its record gone from the trash. As the post is in the garage, which is what
// the user wanted, the check counts it as done and no toast appears.
test('a post that another phone has restored before is not told as lost', async () => {
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), garage: [garageItem('Афиша')] },
  });
  const [post] = await account.garage();
  await account.request('DELETE', `/garage/${post?.id}`);
  const { result } = await renderGarage(useGarageAndTrash);
  await waitFor(() => expect(result.current.trash.data).toHaveLength(1));
  const toasts = collectToasts();
  // Sent past the app after its trash has loaded, so the entry is still on show and can be
  // restored a second time.
  await account.request('POST', `/trash/restore/garage/${post?.id}`);
  await result.current.restore.mutateAsync(result.current.trash.data?.[0] as never);
  expect(toasts).toEqual([]);
  await waitFor(() => expect(getTexts(result.current.list.data)).toEqual(['Афиша']));
});

// The columns are the word for the title, the mutation under test, the colleague's opposite
// request as method and path, and the part of the message that must be told.
test.each([
  ['restored', 'restore', 'DELETE', '/trash/garage', 'уже удалили навсегда'],
  ['deleted for good', 'purge', 'POST', '/trash/restore/garage', 'уже вернули'],
] as const)(
  'a post to be %s of which a colleague has done the opposite',
  async (_, deed, method, path, told) => {
    const account = await signInTestAccount(service.url, {
      data: { ...connectedAccount(), garage: [garageItem('Афиша')] },
    });
    const { result } = await renderGarage(useGarageAndTrash);
    await waitFor(() => expect(result.current.list.data).toHaveLength(1));
    const id = result.current.list.data?.[0]?.id ?? '';
    await result.current.remove.mutateAsync({ posts: [id] });
    await waitFor(() => expect(result.current.trash.data).toHaveLength(1));
    const toasts = collectToasts();
    // Holds the app's own request and then loses it. The method is the one of the deed, so the
    // colleague's request, which uses the other method, is not caught by the fault.
    await account.fault({
      path: '/trash/*',
      held: 'request',
      lost: 'request',
      method: deed === 'purge' ? 'DELETE' : 'POST',
    });
    const done = result.current[deed].mutateAsync(result.current.trash.data?.[0] as never);
    // The colleague may act only once the app's request is under way and held; earlier, it would
    // be a different race.
    await waitFor(async () => expect((await account.log()).at(-1)?.isRunning).toBe(true));
    await account.request(method, `${path}/${id}`);
    await account.letGo();
    // With the request lost, the hook looks for the record: it has left the trash, but to the
    // opposite place, which gives the `DoneOtherwiseError` text both as rejection and as toast.
    await expect(done).rejects.toThrow(told);
    expect(toasts).toEqual([expect.stringContaining(told)]);
  },
);

// The settings already show the trash as on, optimistically, while the service has not yet got the
// change. A post deleted in that gap must end up in the trash and not be gone for good.
test('what is deleted while the trash is still being switched on is not lost', async () => {
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount({ trash_enabled: false }), garage: [garageItem('Афиша')] },
  });
  const { result } = await renderGarage(() => ({
    ...useGarageAndTrash(),
    settings: useSettings(),
    save: useSaveSettings(),
  }));
  await waitFor(() => {
    expect(result.current.list.data).toHaveLength(1);
    expect(result.current.settings.data?.trash_enabled).toBe(false);
  });
  // Keeps the saving of the settings open until `letGo`, which makes the gap as long as the test
  // needs.
  await account.fault({ method: 'POST', path: '/settings', held: 'request' });
  const saving = result.current.save.mutateAsync(() => ({ trash_enabled: true }));
  await waitFor(() => expect(result.current.settings.data?.trash_enabled).toBe(true));
  const [{ id }] = result.current.list.data as [GarageItem];
  const removal = result.current.remove.mutateAsync({ posts: [id] });
  // Gives the removal up to 500 ms to run ahead of the held settings. It may also be waiting for
  // them, so the race must not depend on its end.
  await Promise.race([removal, new Promise((resolve) => setTimeout(resolve, 500))]);
  await account.letGo();
  await Promise.all([saving, removal]);
  // Asks the service itself, since the cache could show an optimistic entry that was never stored.
  expect(await account.request('GET', '/trash')).toHaveLength(1);
});

// Feeds malformed answers to the garage: of three items only the one with an id may be shown, and
// its missing attachments must become an empty array.
test('what the service answers in place of a list or a record never reaches the garage', async () => {
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), garage: [garageItem('Афиша')] },
  });
  const [post] = await account.garage();
  const items = [null, { status: 'pending' }, { id: post?.id, post_text: 'Афиша' }];
  // The second fault answers the batch delete with an empty object, so the reply has no count that
  // the toast could use; it must still report the one post.
  await account.fault(
    { path: '/garage', status: 200, body: { items, total: 3 } },
    { method: 'POST', path: '/garage/batch-delete', status: 200, body: {}, acts: true },
  );
  const { result } = await renderGarage(useGarageAndTrash);
  await waitFor(() => expect(getTexts(result.current.list.data)).toEqual(['Афиша']));
  expect(result.current.list.data?.[0]?.post_attachments).toEqual([]);
  const toasts = collectToasts();
  await result.current.remove.mutateAsync({ posts: [post?.id ?? ''] });
  expect(toasts).toEqual(['Запись перемещена в корзину']);
});

// In a shared scope both kinds of final deletion are refused by the mutations themselves, whatever
// a screen offers. Restoring a post stays possible.
test('an editor may bring back a team’s items and nothing more', async () => {
  const { scope } = await signInTestEditor(service.url, ['Афиша']);
  const { result } = await renderGarage(useGarageAndTrash, scope);
  await waitFor(() => expect(result.current.list.data).toHaveLength(1));
  await result.current.remove.mutateAsync({ posts: [result.current.list.data?.[0]?.id ?? ''] });
  await waitFor(() => expect(result.current.trash.data).toHaveLength(1));
  const entry = result.current.trash.data?.[0] as never;
  // The refusals come first, so the restore at the end also shows that they have left the entry in
  // the trash.
  await expect(result.current.purge.mutateAsync(entry)).rejects.toThrow('Удаление навсегда');
  await expect(result.current.purgeAll.mutateAsync()).rejects.toThrow('Очистка корзины');
  await result.current.restore.mutateAsync(entry);
  await waitFor(() => expect(getTexts(result.current.list.data)).toEqual(['Афиша']));
});

// The service answers with success, but its one record has none of the fields of a trash entry.
// That must become an error without data: an empty array would tell the user that the trash is
// empty.
test('a trash of which nothing can be read is not called empty', async () => {
  const account = await signInTestAccount(service.url);
  const body = [{ uuid: 'of-a-newer-service' }];
  await account.fault({ path: '/trash', status: 200, body, times: 9 });
  const { result } = await renderGarage(useTrashList);
  await waitFor(() => expect(result.current.isError).toBe(true));
  expect(result.current.data).toBeUndefined();
});
