/*
 * Runs the team garage client against a test service and checks what an editor meets: partial
 * success, refusals, batches, checks made before sending, and the community that new objects
 * belong to. Tests begin with `openGarage`, which signs in, wraps the client as described there
 * and lists the posts. Several then read the service's request log, since what was not sent
 * matters as much as the result.
 */
import { isCancel } from 'axios';
import { queryClient } from '@/core/cache/sessionCache';
import { scopeKey } from '@/garage/data/scope/garageScope';
import {
  captureSharedGarageLease,
  getSharedGarageAccessSnapshot,
  type SharedGarageEvent,
  subscribeSharedGarageEvents,
} from '@/garage/data/team/sharedGarageAccess';
import { withSharedGarageErrors } from '@/garage/data/team/withSharedGarageErrors';
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { GarageItem } from '@/records/posts/garage';
import { signInTestEditor } from '@/testing/testGarage';
import { testService } from '../../../../service/testing/testService';
import { createGarageApi } from './createGarageApi';
import type { GarageApi } from './GarageApi';

const service = testService();

/**
 * Pass at least one text: the first listed post is returned as `item`, and the cast hides that an
 * empty garage has none.
 */
async function openGarage(texts: string[]) {
  const { editor, scope, garage } = await signInTestEditor(service.url, texts);
  const lease = captureSharedGarageLease(scopeKey(scope));
  // The bare client lets refusals through as they are. This wrapper turns them into cancellations
  // and events, which the tests below look for.
  const api = withSharedGarageErrors(createGarageApi(scope), lease, queryClient);
  const events: SharedGarageEvent[] = [];
  // Subscribed before the first request, so that events from the listing would be recorded too.
  subscribeSharedGarageEvents((event) => events.push(event));
  const { items } = await api.list();
  return { editor, garage, lease, api, events, item: items[0] as GarageItem };
}

/**
 * Settles without rejecting in each case: the message of a cancellation, any other error itself,
 * or "no failure". A wrong outcome therefore shows up plainly in the comparison.
 */
const cancellation = (call: Promise<unknown>) =>
  call.then(
    () => 'no failure',
    (error) => (isCancel(error) ? error.message : error),
  );

test('a series stays made when only its root could not be read back', async () => {
  const { editor, garage, api, item } = await openGarage(['Афиша']);
  const request = { garage_item_id: item.id, schedule_text: '31.12.2099 в 10:00' };
  // The fault covers GET on single items alone. The scheduling POST succeeds, and the read of the
  // root after it gets the 500.
  await editor.fault({ method: 'GET', path: `${garage}/items/*`, status: 500 });
  const made = await api.schedule(request, item.edit_rev);
  expect(made).toMatchObject({ items: [{ id: item.id, status: 'scheduled' }] });
  // The root stays undefined, yet the call has resolved, so the user is not led to schedule the
  // series twice.
  expect(made.root).toBeUndefined();
});

test('an editor hears once why the service refused, and ads stay off', async () => {
  const { api, events, lease, item } = await openGarage(['Афиша']);
  const text = 'Владелец не разрешил редакторам рекламу';
  const refused = api.patch(item.id, { is_ad: true }, item.edit_rev);
  // The refusal reaches the caller as a cancellation, which screens pass over in silence; the
  // reason travels in the event.
  expect(await cancellation(refused)).toBe('Shared garage error handled');
  // An array must match in length too, so this also proves that there was just one event.
  expect(events).toMatchObject([{ type: 'detail', detail: text, itemId: item.id }]);
  // The refusal itself sets the mark, before any profile is read. Reading the profile then clears
  // it, as the last line of this block shows, because `ads_allowed` now carries the same answer.
  expect(getSharedGarageAccessSnapshot(lease).adsForbidden).toBe(true);
  expect((await api.profile())?.ads_allowed).toBe(false);
  expect(getSharedGarageAccessSnapshot(lease).adsForbidden).toBe(false);

  // A freshly made id belongs to no post, so the service has nothing to return for it.
  expect(await cancellation(api.get(generateUuidv7()))).toBe('Shared garage content unavailable');
  expect(events[1]).toMatchObject({ type: 'content-unavailable' });
});

test('a large deletion goes in hundreds, and not at all with one wrong entry', async () => {
  const { editor, garage, api, item } = await openGarage(['Афиша']);
  // These ids do not exist in the garage, so the service is expected to skip them.
  const entries = Array.from({ length: 150 }, () => ({ id: generateUuidv7(), if_rev: 1 }));
  const path = `${garage}/items/batch-delete`;
  // The bad revision, 1.5, is in entry 151 and so in the second batch. The empty log below proves
  // that the first batch was not sent ahead of that check.
  await expect(api.batchRemove([...entries, { id: item.id, if_rev: 1.5 }])).rejects.toThrow();
  expect(await editor.log('POST', path)).toEqual([]);
  const { deleted_count, skipped_ids } = await api.batchRemove([
    ...entries,
    { id: item.id, if_rev: item.edit_rev },
  ]);
  // The results of both requests are added up: one real post deleted, and the 150 unknown ids
  // skipped in their original order.
  expect([deleted_count, skipped_ids]).toEqual([1, entries.map(({ id }) => id)]);
  // 151 entries make one batch of a hundred and one of 51.
  expect(await editor.log('POST', path)).toHaveLength(2);
});

// Each row names the expected error and the call that must cause it: a patch without a revision, a
// batch with a bare id, and an operation that a team's garage does not have.
test.each<[string, (api: GarageApi, id: string) => Promise<unknown>]>([
  ['Shared mutations require if_rev', (api, id) => api.patch(id, { text: 'Новое' })],
  ['Shared batch deletion requires revisions', (api, id) => api.batchRemove([id])],
  ['This operation is available only in the personal garage', (api, id) => api.purge(id)],
])('refuses before any request: %s', async (text, run) => {
  const { editor, api, item } = await openGarage(['Афиша']);
  // Opening the garage has already made requests, so the log is compared with its length at this
  // point and not with zero.
  const sent = (await editor.log()).length;
  await expect(run(api, item.id)).rejects.toThrow(text);
  expect(await editor.log()).toHaveLength(sent);
});

test("polls and products of a team's posts are made in the team's community", async () => {
  const { api, item } = await openGarage(['Афиша']);
  const poll = {
    question: 'Идёте?',
    answers: ['Да', 'Нет'],
    is_anonymous: true,
    is_multiple: false,
    end_date: '2099-03-04T20:59:59.000Z',
  };
  // The foreign `group_id` is given on purpose: the team's path, not the body, has to decide the
  // community.
  const { vk_ref } = await api.createPoll({ group_id: 'another', ...poll });
  expect(vk_ref).toMatch(/^poll-\d+_\d+$/);
  const [category] = await api.marketCategories();
  const product = { name: 'Каравай', description: null, price: 1500.5, currency: 'RUB' };
  const made = await api.marketCreate({
    group_id: 'another',
    ...product,
    category_id: category?.id ?? 0,
    photo_ids: null,
  });
  expect(made).toMatchObject({ name: 'Каравай', price: 1500.5 });
  // Compares owners. A poll "poll-5_7" gives "poll-5" and then "market-5", which must equal the
  // part of the product's reference before the underscore.
  expect(made.vk_ref.split('_')[0]).toBe(vk_ref.split('_')[0]?.replace('poll', 'market'));
  const datetime = new Date().toISOString();
  // The garage's single post is excluded from its own neighbours, which leaves both sides empty.
  expect(await api.neighbors({ datetime, exclude_id: item.id })).toEqual({
    before: null,
    after: null,
  });
});
