/*
 * Checks what becomes of edits that were left unsaved in the editor of a published post. Each test
 * puts posts on the test service's wall, leaves edits through `begin`, then changes the wall or
 * the clock and runs `recoverWallEdits`. The results are read from two stores: the personal
 * drafts, where rescued texts arrive, and the `wall_post` drafts, where edits wait that are still
 * of use.
 */
import { waitFor } from '@testing-library/react-native';
import { loadDraftBackups } from '@/composer/recovery/draftBackups';
import { createVkProxyApi } from '@/core/api/vkProxy';
import { flushPendingSaves } from '@/core/session/autosaveTimer';
import { accountDraftStore, readDrafts } from '@/drafts/draftStore';
import { personalDraftStore } from '@/garage/data/scopeDraftStore';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { collectToasts } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { passTime } from '../../../service/testing/passTime';
import { testService } from '../../../service/testing/testService';
import { vkPoll } from '../../../service/vk/vkRecords';
import { wallPost } from '../../../service/vk/wallRecords';
import type { CommunityPost } from '../data/communityPost';
import { fetchPost } from '../data/wallPosts';
import { createPostStub } from '../pinned/pinnedPost';
import { recoverWallEdits } from './recoverWallEdits';
import { useWallPostForm, type WallPostFields } from './useWallPostForm';

const service = testService();
const vk = createVkProxyApi('admin');
const DAY = 24 * 3600_000;

/** Writes into the editor of a published post, and leaves it without a save. */
async function begin(id: number, edits: Partial<WallPostFields>) {
  const post = (await fetchPost(vk, createPostStub(String(TOWN), -TOWN, id))) as CommunityPost;
  const { result, unmount, cache } = await renderSignedIn(() => useWallPostForm(post));
  await waitFor(() => expect(result.current).toBeDefined());
  result.current?.change(edits);
  // The edits must be in the store before the recovery reads it, hence the flush before the
  // unmount and the wait for pending saves after it.
  await result.current?.flush();
  await unmount();
  await flushPendingSaves();
  return cache;
}

// `days` is how far the clock moves on. In the last column, `posts` lists the texts that became
// new drafts and `edits` counts those still kept for the old post.
test.each([
  ['weeks later', 35, { text: 'Ярмарка' }, { posts: ['Ярмарка'], edits: 0 }],
  ['once the post is deleted', 0, { text: 'Ярмарка' }, { posts: ['Ярмарка'], edits: 0 }],
  ['while the post can still be edited', 1, { text: 'Ярмарка' }, { posts: [], edits: 1 }],
  ['weeks later, when only a switch was changed', 35, { isClosed: true }, { posts: [], edits: 0 }],
  ['weeks after a save without a reply', 35, { text: 'Ярмарка' }, { posts: [], edits: 0 }],
])('edits of a published post %s', async (when, days, edits, left) => {
  const account = await signInTestAccount(service.url, {
    data: {
      ...connectedAccount(),
      vk: { posts: [wallPost({ id: 900, owner_id: -TOWN, text: 'Ярморка' })] },
    },
  });
  const cache = await begin(900, edits);
  const ref = { owner_id: -TOWN, post_id: 900 };
  // The case's name picks what happens on the wall, so renaming a case can change what it tests.
  if (when.includes('deleted')) await account.vk('wall.delete', ref);
  // The wall now has the very text that was typed, as after a save whose reply was lost. Such
  // edits are deleted, not turned into a draft.
  if (when.includes('save')) await account.vk('wall.edit', { ...ref, message: 'Ярмарка' });

  // For up to a second the service's replies would still be dated as before.
  await account.hideClock();
  passTime(days * DAY);
  const toasts = collectToasts();
  await recoverWallEdits(cache, vk, () => {});
  const own = await loadDraftBackups(personalDraftStore());
  expect(own.map(({ text }) => text)).toEqual(left.posts);
  expect(await readDrafts(accountDraftStore('wall_post'))).toHaveLength(left.edits);
  // One notice for each rescued draft, and none when edits are kept or dropped.
  expect(toasts).toHaveLength(left.posts.length);
});

test('edits are rescued with the poll of their post, also beside a post that can’t be loaded', async () => {
  const attachments = [vkPoll(-TOWN, 7, 'Идёте?', ['Да', 'Нет'])];
  const posts = [900, 901].map((id) =>
    wallPost({ id, owner_id: -TOWN, text: 'Ярморка', attachments }),
  );
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), vk: { posts } },
  });
  await begin(900, { text: 'Концерт' });
  const cache = await begin(901, { text: 'Ярмарка' });
  for (const post_id of [900, 901]) await account.vk('wall.delete', { owner_id: -TOWN, post_id });
  // Fails the first lookup, that of post 900. Its edits must wait, while those of 901 are rescued
  // in the same run.
  await account.fault({ path: '/vk/proxy', vk: 'wall.getById', status: 403 });
  await recoverWallEdits(cache, vk, () => {});
  expect(await loadDraftBackups(personalDraftStore())).toMatchObject([
    { text: 'Ярмарка', attachments: [{ type: 'poll', title: 'Идёте?' }] },
  ]);
  // The lookup works now, so the second draft joins the first, which isn't made twice.
  await recoverWallEdits(cache, vk, () => {});
  expect(await loadDraftBackups(personalDraftStore())).toHaveLength(2);
});
