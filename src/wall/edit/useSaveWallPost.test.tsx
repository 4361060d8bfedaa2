/*
 * Checks saving from the editor of a published post when requests get lost, a colleague edits the
 * same post, the account changes or the server renews a pin. `openEditor` puts two posts on the
 * test wall and renders the form and the save hook together. The tests then change the form, set
 * up faults or foreign edits, call `save`, and compare the toasts with what is really on the wall.
 */
import { waitFor } from '@testing-library/react-native';
import { Alert } from 'react-native';
import { createVkProxyApi } from '@/core/api/vkProxy';
import { changeAccountSession } from '@/core/session/accountSession';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { collectToasts } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { getWallAttachmentRef } from '@/vk/wallAttachments';
import { areCommentsClosed } from '@/vk/wallPost';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { FIRST_PERSON } from '../../../service/demo/people';
import { testService } from '../../../service/testing/testService';
import { vkPhoto } from '../../../service/vk/vkRecords';
import { wallPost } from '../../../service/vk/wallRecords';
import type { CommunityPost } from '../data/communityPost';
import { fetchPost } from '../data/wallPosts';
import { createPostStub } from '../pinned/pinnedPost';
import { useSaveWallPost } from './useSaveWallPost';
import { useWallPostForm, type WallPostForm } from './useWallPostForm';

const service = testService();
const vk = createVkProxyApi('admin');

const photo = (id: number) => vkPhoto(-TOWN, 'town', id);

/** The editor of this post, open. */
async function openEditor(fields: Partial<Parameters<typeof wallPost>[0]>, data?: object) {
  // Carries photo 3, which a colleague adds to the edited post in two tests. It is also the second
  // post in the checks of the whole wall.
  const other = wallPost({ id: 899, owner_id: -TOWN, attachments: [photo(3)] });
  const posts = [wallPost({ id: 900, owner_id: -TOWN, ...fields }), other];
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), ...data, vk: { posts } },
  });
  const post = (await fetchPost(vk, createPostStub(String(TOWN), -TOWN, 900))) as CommunityPost;
  const onClose = jest.fn();
  const { result } = await renderSignedIn(() => {
    const form = useWallPostForm(post) as WallPostForm;
    return { form, ...useSaveWallPost(vk, form, onClose) };
  });
  // The form is undefined on the first renders, so it may be taken from the result only after this
  // wait.
  await waitFor(() => expect(result.current.form).toBeDefined());
  return { account, result, form: result.current.form, onClose, toasts: collectToasts() };
}

test('a correction that never arrived is not called saved; the next try arrives, and the signature stays', async () => {
  const signed = { text: 'Ярморка', signer_id: FIRST_PERSON };
  const { account, result, form, onClose, toasts } = await openEditor(signed);
  form.change({ text: 'Ярмарка' });

  // The edit never reaches the wall. The lookup that follows finds the old text, so `editWallPost`
  // reports an unknown outcome instead of success.
  await account.fault({ path: '/vk/proxy', vk: 'wall.edit', lost: 'request' });
  await result.current.save();
  expect(toasts).toEqual([expect.stringContaining('неизвестно, сохранились ли правки')]);
  expect(onClose).not.toHaveBeenCalled();
  // The typed text must survive the failure and still count as unsent, or there would be nothing
  // to try again with.
  expect([form.store.getState().text, form.hasUnsent()]).toEqual(['Ярмарка', true]);

  await result.current.save();
  expect(toasts.at(-1)).toBe('Запись обновлена');
  expect(onClose).toHaveBeenCalled();
  expect(await account.wall(TOWN)).toContainEqual(
    expect.objectContaining({ ...signed, text: 'Ярмарка' }),
  );
});

test('a corrected letter changes nothing else: not what a colleague did meanwhile, nor what the editor does not show', async () => {
  // The editor shows no place and no paid duration, yet `wall.edit` replaces the whole post. They
  // survive only because they are read from the fetched post and sent back; the coordinates are
  // split into 55.5 and 37.5.
  const hidden = {
    topic_id: 12,
    geo: { coordinates: '55.5 37.5' },
    donut: { is_donut: true, paid_duration: -1 },
  };
  const attachments = [photo(1), photo(2)];
  const { account, result, form } = await openEditor({ text: 'Ярморка', attachments, ...hidden });
  // Removes photo 1 and leaves photo 2, while the colleague's edit below keeps both and adds photo
  // 3.
  form.change({ text: 'Ярмарка', attachments: form.store.getState().attachments.slice(1) });
  await account.vk('wall.edit', {
    ...{ owner_id: -TOWN, post_id: 900, message: 'Ярморка', copyright: 'https://example.com/a' },
    ...{ topic_id: 12, lat: 55.5, long: 37.5, donut_paid_duration: -1 },
    attachments: [1, 2, 3].map((id) => getWallAttachmentRef(photo(id))).join(','),
  });
  await result.current.save();
  const [now] = await account.wall(TOWN);
  expect(now).toMatchObject({
    ...{ text: 'Ярмарка', copyright: { link: 'https://example.com/a' }, ...hidden },
  });
  // The merge removes 1 from the current 1, 2, 3 and has nothing to add, which gives 2, 3. Sending
  // the editor's own list would have lost photo 3.
  expect(now?.attachments.map(getWallAttachmentRef)).toEqual(
    [2, 3].map((id) => getWallAttachmentRef(photo(id))),
  );
});

test('a photo that no longer fits, since a colleague has added one too, is told before VK drops it', async () => {
  // Nine photos leave one free place. The user and the colleague each fill it with another photo,
  // so the merge comes to 11, one more than the limit of 10.
  const attachments = [11, 12, 13, 14, 15, 16, 17, 18, 19].map(photo);
  const { account, result, form, toasts } = await openEditor({ text: 'Ярмарка', attachments });
  const own = { type: 'photo', url: '/a.jpg', vk_ref: 'photo-1_2' } as const;
  form.change({ attachments: [...form.store.getState().attachments, own] });
  const theirs = [...attachments, photo(3)].map(getWallAttachmentRef).join(',');
  const edit = { owner_id: -TOWN, post_id: 900, message: 'Ярмарка', attachments: theirs };
  await account.vk('wall.edit', edit);
  await result.current.save();
  expect(toasts).toEqual(['Запись не обновлена. Максимум 10 вложений: уберите лишние']);
  // The edit must be stopped in the app, before any request to change the post.
  expect(await account.vkLog('wall.edit')).toEqual([]);
});

// These two need their own check, as an empty source or topic falls back to the old one. A filled
// one has to be found on the wall before the save counts as done.
test.each([
  ['a new source', { source: 'https://example.com/b' }],
  ['a new topic', { topic: 7 }],
])('%s that got lost is not called saved', async (_what, change) => {
  const { account, result, form, toasts } = await openEditor({ text: 'Ярмарка' });
  form.change(change);
  await account.fault({ path: '/vk/proxy', vk: 'wall.edit', lost: 'request' });
  await result.current.save();
  expect(toasts).toEqual([expect.stringContaining('неизвестно, сохранились ли правки')]);
});

test('what is taken back after a save without a reply is taken back on the wall, without a question', async () => {
  // The mock never answers. A question would be recorded here, and the save would wait for it
  // forever.
  const asked = jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  const { account, result, form, toasts } = await openEditor({ text: 'Ярморка' });
  const colleagues = { owner_id: -TOWN, post_id: 900, message: 'Ярморка', mark_as_ads: 1 };
  // The ad mark is set after the editor was opened, so the form still has it off.
  await account.vk('wall.edit', colleagues);
  form.change({ text: 'Ярмарка', isClosed: true });
  await account.fault({ path: '/vk/proxy', vk: 'wall.edit', lost: 'reply' });
  // Lets the lookup before the save through and fails the one after it. With the reply lost as
  // well, the app can't tell that the edit has arrived.
  await account.fault({ path: '/vk/proxy', vk: 'wall.getById', skip: 1, status: 403 });
  await result.current.save();
  expect(toasts).toEqual([expect.stringContaining('неизвестно, сохранились ли правки')]);

  // The wall has comments closed by the first try, and the form now says open. As the wall matches
  // that unconfirmed try, the difference is the user's own and not a colleague's, so no question
  // is due.
  form.change({ text: 'Ярмарка!', isClosed: false });
  await result.current.save();
  expect(asked).not.toHaveBeenCalled();
  const now = await fetchPost(vk, createPostStub(String(TOWN), -TOWN, 900));
  // The ad mark stays, because the user never touched it and the merge takes it from the wall.
  expect(now).toMatchObject({ text: 'Ярмарка!', marked_as_ads: 1 });
  expect(now && areCommentsClosed(now)).toBe(false);
});

test('a correction that is still being looked up when the account changes says nothing to the next one', async () => {
  const { account, result, form, toasts } = await openEditor({ text: 'Ярморка' });
  form.change({ text: 'Ярмарка' });
  // Holds the lookup that follows the edit; the one before it passes.
  await account.fault({ path: '/vk/proxy', vk: 'wall.getById', skip: 1, held: 'request' });
  const saving = result.current.save();
  // Waits until the edit is on the wall, so that the account changes during the lookup and not
  // earlier.
  await waitFor(async () =>
    expect(await account.wall(TOWN)).toMatchObject([{ text: 'Ярмарка' }, {}]),
  );
  changeAccountSession(generateUuidv7());
  await account.letGo();
  await saving;
  expect(toasts).toEqual([]);
});

// The second column is the toast expected from a first save that the renewal overtakes; undefined
// means that the pin is renewed before any save.
test.each([
  ['before the save', undefined],
  ['during the save', 'сохраните ещё раз'],
])('a correction reaches a pin that the server renews %s', async (_when, told) => {
  const pin = { text: 'Вода 5', is_pinned: 1 as const };
  const { account, result, form, toasts } = await openEditor(pin);
  const config = { group_id: String(TOWN), republish_cycle_minutes: 30, interval_minutes: 5 };
  await account.request('POST', '/vk/pinned/config', {
    ...{ ...config, text: pin.text, current_post_id: 900 },
  });
  form.change({ text: 'Вода 6' });
  if (told) {
    // With the reply held, the server renews the pin between the arrival of the edit and the end
    // of the save.
    await account.fault({ path: '/vk/proxy', vk: 'wall.edit', held: 'reply' });
    const saving = result.current.save();
    await waitFor(async () =>
      expect(await account.wall(TOWN)).toMatchObject([{ text: 'Вода 6' }, {}]),
    );
    await account.finishWork();
    await account.letGo();
    await saving;
    expect(toasts).toEqual([expect.stringContaining(told)]);
  } else await account.finishWork();

  await result.current.save();
  expect(toasts.at(-1)).toBe('Запись обновлена');
  // Still two posts: the renewed pin with the new text, and the other one, which has no text. The
  // pin's stored text, checked next, must have changed too.
  expect((await account.wall(TOWN)).map(({ text }) => text)).toEqual(['Вода 6', '']);
  expect(await account.request('GET', `/vk/pinned/config/${TOWN}`)).toMatchObject({
    text: 'Вода 6',
  });
});

test('a variable without a value gets on the wall only if the user agrees', async () => {
  const asked = jest.spyOn(Alert, 'alert').mockImplementation(() => {});
  const variables = [{ id: generateUuidv7(), name: 'ветер', value: '' }];
  const { account, result, form } = await openEditor({ text: 'Ветер 5 м/с' }, { variables });
  form.change({ text: 'Ветер {ветер} м/с' });
  // Not awaited: the mocked question is never answered, so this save doesn't end.
  void result.current.save();
  await waitFor(() => expect(asked.mock.lastCall?.[1]).toContain('увидят «{ветер}»'));
  expect(await account.vkLog('wall.edit')).toEqual([]);
});
