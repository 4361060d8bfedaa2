/*
 * Runs the garage's write hooks against a test service and compares what the list, the toasts and
 * the service itself show afterwards. A test signs an account in with given posts, renders the
 * hooks and waits for the list, then sets faults that delay, hold or lose requests and starts a
 * write while they apply. Requests made through the account or owner go straight to the service,
 * so the app doesn't know of them and its list becomes outdated. A held request goes on only at
 * letGo, so a test that awaits the held write itself has to call letGo first.
 */
import { waitFor } from '@testing-library/react-native';
import { isCancel } from 'axios';
import { useEffect } from 'react';
import { ActiveGroupProvider, useActiveGroup } from '@/core/community/activeGroup';
import { garageConflict } from '@/core/errors/revisionConflict';
import { storeDraft } from '@/drafts/draftStore';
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
import { loadNextPage } from '@/ui/list/useNextPage';
import { KITCHEN, TOWN } from '../../../../service/demo/communities';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import { testService } from '../../../../service/testing/testService';
import { GARAGE_PAGE_SIZE } from '../scope/garageScope';
import { isSharedGarageCacheKey } from '../team/revokeSharedGarageScope';
import { type SharedGarageEvent, subscribeSharedGarageEvents } from '../team/sharedGarageAccess';
import { teamDraftStore } from '../team/sharedGarageDraftStorage';
import { useSharedGarageDraftRecovery } from '../team/useSharedGarageDraftRecovery';
import { useGarageList } from '../useGarageList';
import { useBatchDeleteGarage } from './useBatchDeleteGarage';
import { useDeleteGarageItem } from './useDeleteGarageItem';
import { useRetryGarage, useSendGarageNow } from './useGaragePublication';
import { useUpdateGarage } from './useUpdateGarage';

const service = testService();

/**
 * One component holds all the hooks, so a write and the list that it changes work on the same
 * cache. Each render gives a new object, which is why the tests read result.current anew instead
 * of keeping what it returned.
 */
function useGarage() {
  return {
    active: useActiveGroup(),
    list: useGarageList(),
    update: useUpdateGarage(),
    remove: useDeleteGarageItem(),
    removeAll: useBatchDeleteGarage(),
    sendNow: useSendGarageNow(),
    retry: useRetryGarage(),
  };
}

/**
 * Returns only once the list shows exactly these texts in this order, so the faults that a test
 * sets afterwards don't meet the first load.
 */
async function ownGarage(texts: string[]) {
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), garage: texts.map(garageItem) },
  });
  const garage = await renderGarage(useGarage);
  await waitFor(() => expect(getTexts(garage.result.current.list.data)).toEqual(texts));
  // Looks in the list as it is now, by the text now shown. The cast hides undefined: once an edit
  // shows, the old text finds nothing, so tests take the id before they change the text.
  const findItem = (text: string) =>
    garage.result.current.list.data?.find((item) => item.post_text === text) as GarageItem;
  return { account, findItem, ...garage };
}

// Two writes overlap: the edit of the first post is held while the deletion of the second goes
// through. Putting back a copy of the whole list from before the edit would bring the deleted post
// back too, so the expected end is the first and third post.
test('a failed write takes back its own change and nothing that others did meanwhile', async () => {
  const { account, result, findItem } = await ownGarage(['Афиша', 'Ярмарка', 'Каток']);
  const [poster, fair] = [findItem('Афиша'), findItem('Ярмарка')];
  await account.fault({ method: 'PATCH', path: '/garage/*', held: 'request', status: 500 });
  // Reloads take two seconds each, so the list seen right after the failure is the work of the
  // rollback and not of a fresh answer.
  await account.fault({ method: 'GET', path: '/garage', delay: 2000, times: 9 });

  // Not awaited, because it is held at the service. The new text has to show before any reply.
  const update = result.current.update.mutateAsync({ id: poster.id, patch: { text: 'Новое' } });
  await waitFor(() => expect(getTexts(result.current.list.data)).toContain('Новое'));
  await result.current.remove.mutateAsync({ id: fair.id });
  await account.letGo();
  await expect(update).rejects.toThrow('500');
  await waitFor(() => expect(getTexts(result.current.list.data)).toEqual(['Афиша', 'Каток']));
  // Compares the whole record, so a field that a patch changes along with the text, such as
  // updated_at, must be back as well.
  expect(findItem('Афиша')).toEqual(poster);
});

// The service publishes the post, but its reply never arrives, and the reads of the list that
// could tell the outcome are slow. Sending again would risk a second post on the wall.
test('a publication whose reply was lost is looked for, not sent again', async () => {
  const { account, result, findItem } = await ownGarage(['Афиша']);
  const toasts = collectToasts();
  await account.fault(
    { method: 'POST', path: '/garage/*/send-now', lost: 'reply' },
    { method: 'GET', path: '/garage', delay: 300, times: 2 },
  );
  const { id } = findItem('Афиша');
  // Both presses start before either has an answer, so the second falls into the time when the
  // outcome of the first is open.
  const presses = [1, 2].map(() => result.current.sendNow.mutateAsync({ id }));
  // How the second press ends is left open here; what counts is one toast and one request in the
  // log.
  await Promise.allSettled(presses);
  expect(toasts).toEqual(['Пост размещён в: Город у моря']);
  await waitFor(() => expect(findItem('Афиша').status).toBe('sent'));
  expect(await account.log('POST', `/garage/${id}/send-now`)).toHaveLength(1);
});

test('a post that the service is sending already is not told as changed', async () => {
  const { account, result, findItem } = await ownGarage(['Афиша']);
  const toasts = collectToasts();
  const { id } = findItem('Афиша');
  // A queued post whose time passed a second ago is one that the service is already taking care
  // of.
  const scheduled_at = new Date(Date.now() - 1000).toISOString();
  await account.request('PATCH', `/garage/${id}`, { status: 'queued', scheduled_at });
  const sending = result.current.sendNow.mutateAsync({ id });
  // The hook must have looked at the post before it goes out. Published earlier, the post would be
  // found as sent at the first look, and the wait in between would go untested.
  await waitFor(async () => expect(await account.log('GET', `/garage/${id}`)).not.toEqual([]));
  await account.request('POST', `/garage/${id}/send-now`);
  expect(await fastForward(sending)).toMatchObject({ status: 'sent' });
  expect(toasts).toEqual(['Пост размещён в: Город у моря']);
});

// With the reply lost, the counts can't come from the service's answer. The hook has to work them
// out: both posts are gone and the trash is off, so 0 are trashed, 2 deleted and none skipped.
test('posts deleted for good without a reply are not told as left', async () => {
  const { account, result, findItem } = await ownGarage(['Афиша', 'Ярмарка', 'Каток']);
  const ids = ['Афиша', 'Каток'].map((text) => findItem(text).id);
  const settings = await account.request<object>('GET', '/settings');
  // Sends all settings back with one changed, so the others keep their values.
  await account.request('POST', '/settings', { ...settings, trash_enabled: false });
  await account.fault({ method: 'POST', path: '/garage/batch-delete', lost: 'reply' });
  const reply = await result.current.removeAll.mutateAsync({ posts: ids, hard: true });
  expect(reply).toEqual({ trashed_count: 0, deleted_count: 2, skipped_ids: [] });
  await waitFor(() => expect(getTexts(result.current.list.data)).toEqual(['Ярмарка']));
});

test('a deletion is not told as failed because the check of it has no connection either', async () => {
  const { account, result, findItem } = await ownGarage(['Афиша']);
  const toasts = collectToasts();
  const path = '/garage/*';
  // The second fault names no method, so it also meets the read that would check whether the post
  // is gone. The deletion then ends without a proof, and is still told as done, with no toast.
  await account.fault({ method: 'DELETE', path, lost: 'reply' }, { path, lost: 'request' });
  const deletion = result.current.remove.mutateAsync({ id: findItem('Афиша').id });
  expect(await fastForward(deletion)).toEqual({ trashed: true });
  expect(toasts).toEqual([]);
});

test('posts are deleted although the user’s edit of one is still being saved', async () => {
  const { account, result, findItem } = await ownGarage(['Афиша', 'Ярмарка']);
  const posts = ['Афиша', 'Ярмарка'].map((text) => findItem(text).id);
  // Holding the reply, not the request, means that the service has the new text and a new revision
  // while the app still waits to hear of it.
  await account.fault({ method: 'PATCH', path: '/garage/*', held: 'reply' });
  const edit = result.current.update.mutateAsync({ id: posts[0] ?? '', patch: { text: 'Новое' } });
  // Asks the service itself, since the app's list shows the new text before it is saved.
  await waitFor(async () =>
    expect(JSON.stringify(await account.request('GET', '/garage'))).toContain('Новое'),
  );
  const removal = result.current.removeAll.mutateAsync({ posts });
  // Gives the deletion half a second to finish or to get as far as it can beside the open edit.
  // Either is fine; awaiting it alone would hang if it waits for the edit, whose reply comes only
  // after letGo.
  await Promise.race([removal, new Promise((resolve) => setTimeout(resolve, 500))]);
  await account.letGo();
  await edit;
  // A deletion with the revision from before the edit would put that post among the skipped ones.
  expect(await removal).toMatchObject({ trashed_count: 2, skipped_ids: [] });
});

/**
 * Makes one post more than a page holds, so the last one stands alone on the second page: with
 * pages of 50, it is number 51. Both pages are loaded before the ids are taken.
 */
async function longGarage() {
  const texts = Array.from({ length: GARAGE_PAGE_SIZE + 1 }, (_, index) => `Новость ${index}`);
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), garage: texts.map(garageItem) },
  });
  const { result } = await renderGarage(useGarage);
  await waitFor(() => expect(result.current.list.data).toHaveLength(GARAGE_PAGE_SIZE));
  await result.current.list.fetchNextPage();
  await waitFor(() => expect(result.current.list.data).toHaveLength(texts.length));
  const ids = result.current.list.data?.map(({ id }) => id) ?? [];
  return { account, result, first: ids[0] ?? '', second: ids[1] ?? '', last: ids.at(-1) ?? '' };
}

test('posts are deleted although another phone deletes one before them meanwhile', async () => {
  const { account, result, first, second, last } = await longGarage();
  // Lets the first read of the list through and holds the second, so the two pages are read at
  // different moments.
  await account.fault({ method: 'GET', path: '/garage', skip: 1, held: 'request' });
  const before = (await account.log('GET', '/garage')).length;
  const removal = result.current.removeAll.mutateAsync({ posts: [second, last] });
  // Two more reads in the log mean that the first page has been asked for and the second is held.
  await waitFor(async () => expect(await account.log('GET', '/garage')).toHaveLength(before + 2));
  // Every post behind this one moves up by one place. With pages of 50, the last goes from place
  // 51 to 50, so a second page read by position no longer has it, although the first page was read
  // without it. It must not be taken for deleted.
  await account.request('DELETE', `/garage/${first}`);
  await account.letGo();
  expect(await removal).toMatchObject({ trashed_count: 2, skipped_ids: [] });
});

test('the deletion of an old post doesn’t wait for the pages before it', async () => {
  const { account, result, first, last } = await longGarage();
  // No read of the list gets an answer until letGo, so the first deletion must succeed without
  // one.
  await account.fault({ method: 'GET', path: '/garage', held: 'request', times: 9 });
  const remove = (id: string) => result.current.removeAll.mutateAsync({ posts: [id] });
  expect(await remove(last)).toMatchObject({ trashed_count: 1, skipped_ids: [] });
  await account.request('DELETE', `/garage/${first}`);
  // A post that is already gone is reported as skipped and doesn't make the call fail.
  expect(await remove(first)).toMatchObject({ trashed_count: 0, skipped_ids: [first] });
  await account.letGo();
});

test('a post goes out in its own community, one without any in the active one', async () => {
  const garage = [
    { post_text: 'Борщ', target_group: String(KITCHEN) },
    { post_text: 'Закат', target_group: null },
  ];
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), garage, vk: { posts: [] } },
  });
  const { result } = await renderSignedIn(useGarage, ActiveGroupProvider);
  // The active community must be known before anything is sent, since the post without a target
  // depends on it.
  await waitFor(() => {
    expect(result.current.active.activeGroupId).toBe(String(TOWN));
    expect(result.current.list.data).toHaveLength(2);
  });
  for (const { id } of result.current.list.data ?? []) {
    await result.current.sendNow.mutateAsync({ id });
  }
  // An array in toMatchObject must also have the same length, so this shows that each wall got its
  // own post and not the other one.
  expect(await account.wall(KITCHEN)).toMatchObject([{ text: 'Борщ' }]);
  expect(await account.wall(TOWN)).toMatchObject([{ text: 'Закат' }]);
});

test('what goes out is the last of several quick edits, also when the first is slow', async () => {
  const { account, result, findItem } = await ownGarage(['Афиша']);
  const { id } = findItem('Афиша');
  await account.fault({ method: 'PATCH', path: '/garage/*', delay: 200 });
  const edits = ['Вечером', 'Утром'].map((text) =>
    result.current.update.mutateAsync({ id, patch: { text } }),
  );
  // The edits have started and sending begins in the same turn, with none of them awaited. The
  // first save takes 200 ms longer, so sending has to wait for both edits, and these must keep
  // their order; otherwise the old text or the first edit would go out.
  await Promise.all([...edits, result.current.sendNow.mutateAsync({ id })]);
  const sent = await account.request<GarageItem>('GET', `/garage/${id}`);
  expect(sent).toMatchObject({ post_text: 'Утром', status: 'sent' });
});

// The edit starts after the sending and names the revision that the user saw. The service refuses
// it with 409, so the record keeps the text that is on the wall.
test('an edit saved while the post goes out does not change the record of what is out', async () => {
  const { account, result, findItem } = await ownGarage(['Афиша']);
  const { id, edit_rev: rev } = findItem('Афиша');
  const sending = result.current.sendNow.mutateAsync({ id });
  const edit = result.current.update.mutateAsync({ id, rev, patch: { text: 'Афиша дня' } });
  await expect(edit).rejects.toThrow('409');
  await sending;
  const sent = await account.request<GarageItem>('GET', `/garage/${id}`);
  expect(sent).toMatchObject({ post_text: 'Афиша', status: 'sent' });
});

test('a pull does not wait for the older answer to a refetch that began by itself', async () => {
  const { account, result } = await ownGarage(['Афиша']);
  // The service has already made this answer, without the post created below, and keeps it back. A
  // pull that joined the running request would wait for it and then show the old list.
  await account.fault({ method: 'GET', path: '/garage', held: 'reply' });
  void result.current.list.refetch({ isBackground: true });
  await waitFor(async () =>
    expect((await account.log('GET', '/garage')).at(-1)?.isRunning).toBe(true),
  );
  await account.request('POST', '/garage/from-message', { text: 'Каток', attachments: [] });
  await result.current.list.refetch();
  // Checked before letGo, so the new post can only come from the pull's own request.
  await waitFor(() => expect(getTexts(result.current.list.data)).toEqual(['Каток', 'Афиша']));
  await account.letGo();
});

test('many posts that are due together cost one request, not one each', async () => {
  const { account, result, findItem } = await ownGarage(['Афиша', 'Ярмарка', 'Каток']);
  const ids = ['Афиша', 'Ярмарка', 'Каток'].map((text) => findItem(text).id);
  // Changed behind the app's back, so the new texts can reach the list only through refetchItems.
  for (const id of ids) await account.request('PATCH', `/garage/${id}`, { text: 'Вышел' });
  const before = (await account.log('GET')).length;
  await result.current.list.refetchItems(ids);
  // Counts reads of every path, so reads of single posts would show up here as well.
  expect((await account.log('GET')).slice(before)).toHaveLength(1);
  await waitFor(() => expect(getTexts(result.current.list.data)).toEqual(Array(3).fill('Вышел')));
});

test('a reload that an edit has stopped is made up for', async () => {
  const { account, result, findItem } = await ownGarage(['Афиша']);
  await account.request('POST', '/garage/from-message', { text: 'Каток', attachments: [] });
  await account.fault({ method: 'GET', path: '/garage', delay: 500 });
  void result.current.list.refetch();
  // The edit must meet a load in progress; started sooner, it would have nothing to stop.
  await waitFor(() => expect(result.current.list.isFetching).toBe(true));
  const { id } = findItem('Афиша');
  await result.current.update.mutateAsync({ id, patch: { text: 'Афиша дня' } });
  // The new post is known only from a reload and the new text from the edit, so both together show
  // that the stopped load was repeated and the edit kept.
  await waitFor(() => expect(getTexts(result.current.list.data)).toEqual(['Каток', 'Афиша дня']));
});

// The read reaches the service at once and finds the old text; the edit is saved after about 300
// ms, and the outdated answer arrives after about 700 ms. It comes last but must not win.
test('a reload that read the post before an edit was saved does not bring the old text back', async () => {
  const { account, result, findItem } = await ownGarage(['Афиша']);
  await account.fault(
    { method: 'PATCH', path: '/garage/*', delay: 300 },
    { method: 'GET', path: '/garage', replyDelay: 700 },
  );
  const edit = result.current.update.mutateAsync({
    id: findItem('Афиша').id,
    patch: { text: 'Новое' },
  });
  await waitFor(() => expect(getTexts(result.current.list.data)).toEqual(['Новое']));
  const reload = result.current.list.refetch();
  await edit;
  await reload;
  // Waits for any load that follows the outdated one, so the check sees the final list.
  await waitFor(() => expect(result.current.list.isFetching).toBe(false));
  expect(getTexts(result.current.list.data)).toEqual(['Новое']);
});

// The owner changes the post directly, so the editor's list still has the revision before that.
// The editor's own change is then refused.
test('edits that collide end in a conflict that names both versions', async () => {
  const { owner, scope } = await signInTestEditor(service.url, ['Афиша']);
  const { result } = await renderGarage(useGarage, scope);
  await waitFor(() => expect(getTexts(result.current.list.data)).toEqual(['Афиша']));
  const item = result.current.list.data?.[0] as GarageItem;

  await owner.request('PATCH', `/garage/${item.id}`, { text: 'Правка владельца' });
  const edit = result.current.update.mutateAsync({ id: item.id, patch: { text: 'Моя правка' } });
  const conflict = garageConflict(await edit.catch((error) => error));
  // One change by the owner raises the revision by one. The conflict names that newer revision.
  expect(conflict).toEqual({ title: 'Запись только что изменили', rev: item.edit_rev + 1 });
  // The refused text stays available in the mutation although the list now shows the owner's
  // version, so the user's words aren't lost.
  expect(result.current.update.variables?.patch).toEqual({ text: 'Моя правка' });
  await waitFor(() => expect(getTexts(result.current.list.data)).toEqual(['Правка владельца']));

  const toasts = collectToasts();
  // A second change makes the list's revision outdated again, this time for a deletion. It is
  // refused with a toast, and the list brings the new text.
  await owner.request('PATCH', `/garage/${item.id}`, { text: 'Ещё правка' });
  await result.current.remove.mutateAsync({ id: item.id }).catch(() => {});
  expect(toasts).toEqual(['Запись изменилась — посмотрите и повторите']);
  await waitFor(() => expect(getTexts(result.current.list.data)).toEqual(['Ещё правка']));
});

// Both changes start from the same shown revision, and the first is slow. If the post is at
// revision 4, the first save makes it 5, so the second has to go out with 5; with 4 it would
// collide with the user's own change.
test('two quick changes of one post are no conflict with each other', async () => {
  const { editor, garage, scope } = await signInTestEditor(service.url, ['Афиша']);
  const { result } = await renderGarage(useGarage, scope);
  await waitFor(() => expect(getTexts(result.current.list.data)).toEqual(['Афиша']));
  await editor.fault({ method: 'PATCH', path: '/shared-garage/*', delay: 200 });
  const id = result.current.list.data?.[0]?.id ?? '';
  const changes = [{ text: 'Вечером' }, { signed: true }].map((patch) =>
    result.current.update.mutateAsync({ id, patch }),
  );
  await Promise.all(changes);
  // Read from the service, as the list could show both changes even if one had been refused.
  const [stored] = (await editor.request<{ items: GarageItem[] }>('GET', `${garage}/items`)).items;
  expect(stored).toMatchObject({ post_text: 'Вечером', signed: true });
});

test('what another device has sent is not planned again, and the user hears that it is out', async () => {
  const { account, result, findItem } = await ownGarage(['Афиша']);
  const { id } = findItem('Афиша');
  const toasts = collectToasts();
  await account.request('POST', `/garage/${id}/send-now`);
  // A time without a status makes a post scheduled in applyGaragePatch, so for a sent post this
  // patch would mean going out again.
  const patch = { scheduled_at: new Date(Date.now() + 3_600_000).toISOString() };
  const plan = () => result.current.update.mutateAsync({ id, patch }).catch(() => {});
  // The list doesn't know yet that the post is out, so this attempt finds out and the list turns
  // to sent. The next one starts from that knowledge and must tell the user the same.
  await plan();
  await waitFor(() => expect(findItem('Афиша').status).toBe('sent'));
  await plan();
  expect(toasts).toEqual(['Этот пост уже вышел', 'Этот пост уже вышел']);
  expect(await account.request('GET', `/garage/${id}`)).toMatchObject({ status: 'sent' });
});

test.each(['sendNow', 'retry'] as const)(
  'a failed post that a colleague has corrected is no second failure (%s)',
  async (operation) => {
    const { account, result, findItem } = await ownGarage(['Афиша']);
    const { id } = findItem('Афиша');
    await account.request('PATCH', `/garage/${id}`, { status: 'failed', fail_reason: 'Нет фото' });
    await result.current.list.refetch();
    await waitFor(() => expect(findItem('Афиша').status).toBe('failed'));
    // Comes after the list has loaded the failure, so the press below is for a version that no
    // longer exists. The user should look at the corrected text first, and mustn't hear that
    // publishing has failed again.
    await account.request('PATCH', `/garage/${id}`, { text: 'Афиша дня' });
    const toasts = collectToasts();
    await result.current[operation].mutateAsync({ id }).catch(() => {});
    expect(toasts).toEqual(['Запись изменилась — посмотрите и повторите']);
  },
);

test('three deletions in a long garage load nothing anew', async () => {
  const texts = Array.from({ length: 120 }, (_, index) => `Запись ${index}`);
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), garage: texts.map(garageItem) },
  });
  const { result } = await renderGarage(useGarage);
  // Loads 50, 100 and then 120 posts. The last fetchNextPage finds no further page, so there are
  // three requests in all.
  for (const count of [50, 100, 120]) {
    await waitFor(() => expect(result.current.list.data).toHaveLength(count));
    await result.current.list.fetchNextPage();
  }
  const loads = async () => (await account.log('GET', '/garage')).length;
  expect(await loads()).toBe(3);
  const gone = result.current.list.data?.slice(0, 3).map(({ id }) => id) ?? [];
  await Promise.all(gone.map((id) => result.current.remove.mutateAsync({ id })));
  // Leaves time for a reload to begin, should a deletion cause one; without the pause the count
  // could be taken too early.
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect([await loads(), result.current.list.data?.length]).toEqual([3, 117]);
});

test('a write that outlives its screen takes itself back and tells why', async () => {
  const { editor, scope } = await signInTestEditor(service.url, ['Афиша']);
  const { result, unmount } = await renderGarage(useGarage, scope);
  await waitFor(() => expect(getTexts(result.current.list.data)).toEqual(['Афиша']));
  await editor.fault({
    method: 'DELETE',
    path: '/shared-garage/*',
    held: 'request',
    status: 422,
    body: { detail: 'Сейчас нельзя' },
  });
  const toasts = collectToasts();
  const { id } = result.current.list.data?.[0] ?? { id: '' };
  // The expectation is attached before the screen goes, so the rejection has a handler whenever it
  // comes. Awaiting it here would hang, since the request is held.
  const refusal = expect(result.current.remove.mutateAsync({ id })).rejects.toThrow();
  // The post disappears from the list at once, before the service has answered.
  await waitFor(() => expect(result.current.list.data).toEqual([]));
  await unmount();
  await editor.letGo();
  await refusal;
  // The toast names the post and adds the service's reason, as the user is no longer on the screen
  // where he deleted it.
  expect(toasts).toEqual(['Не удалён пост «Афиша». Сейчас нельзя']);
  const again = await renderGarage(useGarage, scope);
  await waitFor(() => expect(getTexts(again.result.current.list.data)).toEqual(['Афиша']));
});

test('access that ends during a write leaves the user his text and the device nothing else', async () => {
  const { editor, scope, revoke } = await signInTestEditor(service.url, ['Афиша']);
  const { result, cache, lease } = await renderGarage(() => {
    // The spaces around the text are there to show that it is handed over exactly as typed.
    useSharedGarageDraftRecovery({ getOwnText: () => ' Мой текст ' });
    return useGarage();
  }, scope);
  await waitFor(() => expect(getTexts(result.current.list.data)).toEqual(['Афиша']));
  if (!lease) throw new Error('No lease');
  // Puts something on the device under the key of this scope, so that its removal can be seen
  // later.
  await storeDraft(teamDraftStore(lease), { id: 'draft', media: { uploads: [] } });
  const stored = () => [...global.testDevice.plain.keys()].join();
  // Without this check, the later one that the key is gone would also pass if nothing had ever
  // been stored.
  expect(stored()).toContain(lease.scopeKey);
  const events: SharedGarageEvent[] = [];
  subscribeSharedGarageEvents((event) => events.push(event));

  await editor.fault({ method: 'PATCH', path: '/shared-garage/*', held: 'request' });
  const item = result.current.list.data?.[0] as GarageItem;
  const write = result.current.update.mutateAsync({ id: item.id, patch: { text: 'Правка' } });
  // The edit must be in the cache before access ends, so that there is data to clear.
  await waitFor(() => expect(getTexts(result.current.list.data)).toEqual(['Правка']));
  await revoke();
  await editor.letGo();
  const failure = await write.catch((error) => error);
  // The write ends as cancelled, not as an error of the request.
  expect(isCancel(failure)).toBe(true);

  expect(events).toMatchObject([{ type: 'revoke', reason: 'access', ownText: ' Мой текст ' }]);
  await waitFor(() => expect(stored()).not.toContain(lease.scopeKey));
  const kept = cache
    .getQueryCache()
    .findAll({ predicate: ({ queryKey }) => isSharedGarageCacheKey(queryKey, lease.scopeKey) });
  // Entries may remain in the cache, but none of them may hold data of the shared garage.
  expect(kept.filter(({ state }) => state.data !== undefined)).toEqual([]);
});

test('a search looks through all posts while the user deletes some on a slow line', async () => {
  const count = 4 * GARAGE_PAGE_SIZE;
  const account = await signInTestAccount(service.url, {
    data: {
      ...connectedAccount(),
      garage: Array.from({ length: count }, (_, index) => garageItem(`${index}`)),
    },
  });
  const { result } = await renderGarage(() => {
    const garage = useGarage();
    const { list } = garage;
    // Has no dependency list, so it runs after each render and asks for the next page as soon as
    // the last one is in.
    useEffect(() => {
      if (list.hasNextPage && !list.isFetchingNextPage) void loadNextPage(list);
    });
    return garage;
  });
  await account.fault({ method: 'GET', path: '/garage', replyDelay: 150, times: 999 });
  const items = () => result.current.list.data ?? [];
  await waitFor(() => expect(items().length).toBeGreaterThan(0));
  let deleted = 0;
  // A deletion starts every 100 ms and isn't awaited, while each page takes at least 150 ms to
  // answer, so deletions keep falling into running loads.
  while (result.current.list.hasNextPage) {
    const [{ id, edit_rev: rev }] = items() as [GarageItem];
    void result.current.remove.mutateAsync({ id, rev });
    deleted += 1;
    // Where each deletion cancels the load, this would go on until nothing is left.
    expect(deleted).toBeLessThan(150);
    await new Promise((resolve) => setTimeout(resolve, 100));
  }
  // Each deletion moves the later posts up by one, so a page read by position could leave some
  // out. The exact count shows that none was missed.
  await waitFor(() => expect(items()).toHaveLength(count - deleted));
});
