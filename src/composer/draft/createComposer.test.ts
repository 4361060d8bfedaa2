import { waitFor } from '@testing-library/react-native';
import { AxiosError } from 'axios';
import { getSessionCache } from '@/core/cache/sessionCache';
import { captureAccountSession } from '@/core/session/accountSession';
import { onToast, type Toast } from '@/core/toast';
import { readDrafts, replaceDraft } from '@/drafts/draftStore';
import { newPollForm } from '@/drafts/media/pollForm';
import { isUnsavedEdits } from '@/editor/session/unsavedEdits';
import { personalGarageApi } from '@/garage/data/api/personalGarageApi';
import { sharedGarageApi } from '@/garage/data/api/sharedGarageApi';
import { PERSONAL_SCOPE, type SharedScope, scopeKey } from '@/garage/data/scope/garageScope';
import { personalDraftStore } from '@/garage/data/scopeDraftStore';
import { captureSharedGarageLease } from '@/garage/data/team/sharedGarageAccess';
import { teamDraftStore } from '@/garage/data/team/sharedGarageDraftStorage';
import { PUBLISH_UNKNOWN_TEXT, publishPost } from '@/garage/data/writes/publishPost';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { onShowOwnGarage } from '@/navigation/navigationEvents';
import type { GarageItem } from '@/records/posts/garage';
import { fastForward } from '@/testing/fastForward';
import { toScope } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { KITCHEN, TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { type TestAccount, testAccount } from '../../../service/testing/testAccount';
import { testService } from '../../../service/testing/testService';
import { testTeam } from '../../../service/testing/testTeam';
import { saveDraftBackup } from '../recovery/draftBackups';
import { recoverOrphanedEdits } from '../recovery/recoverOrphanedEdits';
import { linkUsed, reportUsedLinks } from '../save/usedLinks';
import type { ComposerHost } from './ComposerState';
import { newDraft } from './composerDraft';
import { type Composer, createComposer } from './createComposer';

const service = testService();
let account: TestAccount;
const toasts: string[] = [];

beforeEach(async () => {
  account = await signInTestAccount(service.url, { data: connectedAccount() });
  toasts.length = 0;
  onToast(({ message }) => toasts.push(message));
});

type Visit = {
  composer: Composer;
  host: ComposerHost;
  /** Where the save has led: back, or to the editor of the stored post. */
  led: () => string | undefined;
};

/** What a screen does when it opens the composer. */
async function open(handed?: CreativityDraft, team?: SharedScope): Promise<Visit> {
  const { queryClient } = getSessionCache();
  const session = captureAccountSession();
  const { groups } = await account.request<{ groups: ComposerHost['groups'] }>('GET', '/settings');
  const place = team
    ? teamDraftStore(captureSharedGarageLease(scopeKey(team), session))
    : personalDraftStore();
  const composer = createComposer(place, handed);
  let led: string | undefined;
  const host: ComposerHost = {
    scope: team ?? PERSONAL_SCOPE,
    canPublish: true,
    canPublishDrafts: team === undefined,
    adsAllowed: true,
    hasOwnGroups: true,
    areRightsKnown: true,
    groups,
    activeGroupId: groups[0]?.group_id ?? null,
    setActiveGroupId: () => {},
    isElsewhere: (id) => id !== host.activeGroupId,
    ordEnabled: false,
    api: team ? sharedGarageApi(team) : personalGarageApi(queryClient),
    cache: queryClient,
    createPost: (body) => publishPost(body),
    publishStory: async () => ({ ok: true }),
    storyErrorActions: {},
    confirmMedia: async () => true,
    onBack: () => {
      led = 'back';
      composer.close();
    },
    showGarage: () => {},
    onCreated: (id) => {
      led = id;
      composer.close();
    },
  };
  composer.setHost(host);
  await composer.open();
  return { composer, host, led: () => led };
}

const texts = async () => (await account.garage()).map(({ post_text }) => post_text);
const wallPosts = async () => (await account.garage()).filter(({ vk_post_id }) => vk_post_id);
/** The unsaved edits of stored posts that the device holds. */
const keptEdits = async () =>
  (await readDrafts(personalDraftStore())).flatMap((work) =>
    isUnsavedEdits(work) ? { id: work.id, changes: work.changes } : [],
  );
const lost = new AxiosError('Network Error', 'ERR_NETWORK');
const unheard = async (body: Parameters<ComposerHost['createPost']>[0]) => {
  await publishPost(body);
  throw new Error(PUBLISH_UNKNOWN_TEXT);
};

test('what is written while a save runs goes on as an edit of that post', async () => {
  const { composer, host, led } = await open();
  composer.text.edit('Ярмарка');
  host.createPost = (body) =>
    publishPost(body).finally(() => composer.text.edit('Ярмарка в субботу'));
  await composer.saveDraft(false);
  const [post] = await account.garage();
  expect(led()).toBe(post?.id);
  expect(await texts()).toEqual(['Ярмарка']);
  expect(await keptEdits()).toEqual([{ id: post?.id, changes: { text: 'Ярмарка в субботу' } }]);
  expect((await open()).composer.text.read()).toBe('');
});

test('an app that ends behind the open gallery leaves no empty draft', async () => {
  const { composer } = await open();
  composer.setUploading('media', true);
  await composer.media.flush();
  expect(composer.hasPost()).toBe(true);
  expect(await readDrafts(personalDraftStore())).toEqual([]);
  // Nor does the question promise one to whoever leaves the composer.
  expect(composer.isLostOnLeave()).toBe(true);
});

test('photos that come once the composer was left join its draft, but never undo words written since', async () => {
  const media = { uploads: [{ id: 'a', position: 0, kind: 'photo', file: { uri: 'a' } } as const] };
  const first = await open();
  const saveEarly = first.composer.media.prepareLateSave?.();
  first.composer.text.edit('Ярмарка');
  first.composer.close();
  expect(saveEarly?.(media)).toBe(true);
  await first.composer.media.flush();

  const second = await open();
  expect(second.composer.media.read()).toEqual(media);
  const saveLate = second.composer.media.prepareLateSave?.();
  second.composer.close();
  const third = await open();
  third.composer.text.edit('Ярмарка в субботу');
  await third.composer.media.flush();
  expect(saveLate?.({ uploads: [] })).toBe(false);
  await second.composer.media.flush();
  third.composer.close();
  expect((await open()).composer.text.read()).toBe('Ярмарка в субботу');
});

test('a draft ends with its save, though it was left; a new text meanwhile is a post of its own', async () => {
  const first = await open();
  first.composer.text.edit('Ярмарка');
  await account.fault({ path: '/posts', replyDelay: 50 });
  const saving = first.composer.saveDraft(false);
  first.composer.close();

  const next = await open();
  expect(next.composer.text.read()).toBe('');
  next.composer.text.edit('Ищем баристу');
  await next.composer.saveDraft(false);
  await saving;
  expect((await texts()).sort()).toEqual(['Ищем баристу', 'Ярмарка']);
  // By then another text is on screen, which isn't saved.
  expect(toasts).toContain('Новость добавлена в гараж: «Ярмарка»');
  expect((await open()).composer.text.read()).toBe('');
});

test('the last text that was cleared waits behind other drafts, without its options, for its own community', async () => {
  const clear = async (text: string, groupId = '') => {
    const { composer } = await open({ text: '' });
    composer.chooseGroup(groupId);
    composer.text.edit(text);
    composer.adaptToTarget();
    composer.changeOptions({ signed: true });
    composer.stepBack.save({ to: { text }, from: { text: '' }, groupId: null });
    composer.text.edit('');
    composer.close();
  };
  const { composer, host } = await open();
  composer.text.edit('Ярмарка');
  composer.close();
  await clear('Ищем', host.groups[0]?.group_id);
  await clear('Ищем баристу', host.groups[0]?.group_id);
  await clear('Рецепт', host.groups[1]?.group_id);

  const next = await open();
  expect(next.composer.text.read()).toBe('Ярмарка');
  toasts.length = 0;
  await next.composer.saveDraft(false);
  const last = (await open()).composer;
  expect(last.stepBack.read()?.to.text).toBe('Ищем баристу');
  expect(last.store.getState().draft.editorOptions.signed).toBe(false);
  expect(await readDrafts(personalDraftStore())).toHaveLength(2);
  expect(toasts).not.toContain('Черновик восстановлен');
});

test('a new post does not get the poll of one whose text was cleared', async () => {
  const { composer, host } = await open();
  const [town = '', kitchen = ''] = host.groups.map(({ group_id }) => group_id);
  const moveTo = ({ chooseGroup, adaptToTarget }: Composer, id: string) => {
    chooseGroup(id);
    adaptToTarget();
  };
  moveTo(composer, kitchen);
  composer.text.edit('Ярмарка');
  composer.change({ attachments: [{ type: 'poll', vk_ref: 'poll-1_1' }] });
  moveTo(composer, town);
  composer.stepBack.save({ to: { text: 'Ярмарка' }, from: { text: '' }, groupId: null });
  composer.text.edit('');
  composer.close();

  const next = (await open()).composer;
  expect(next.stepBack.read()?.to.text).toBe('Ярмарка');
  next.text.edit('Рецепт');
  moveTo(next, kitchen);
  expect(next.store.getState().draft.attachments).toEqual([]);
});

test('a text that went out while it was being cleared can’t be brought back to go out again', async () => {
  const { composer, host } = await open();
  composer.text.edit('Ярмарка');
  host.createPost = (body) =>
    publishPost(body).finally(() => {
      composer.stepBack.save({ to: { text: 'Ярмарка' }, from: { text: '' }, groupId: null });
      composer.text.edit('');
    });
  await composer.saveDraft(true);
  expect(composer.stepBack.read()).toBeUndefined();
  composer.close();
  expect((await open()).composer.stepBack.read()).toBeUndefined();
});

test('a draft whose save fails after it was left comes back', async () => {
  const { composer } = await open();
  composer.text.edit('Ярмарка');
  await account.fault({ path: '/posts', delay: 20, status: 422, body: { detail: 'Не сейчас' } });
  const saving = composer.saveDraft(false);
  composer.close();
  await saving;
  expect(toasts.at(-1)).toBe('Пост остался черновиком. Не сейчас');
  expect((await open()).composer.text.read()).toBe('Ярмарка');
});

test('another text, saved after a try that arrived unheard, does not come back while its save runs', async () => {
  const { composer, host } = await open();
  composer.text.edit('Ярмарка');
  host.createPost = unheard;
  await composer.saveDraft(false);
  composer.text.edit('Ищем баристу');
  let send = () => {};
  const asked = new Promise<void>((isAsked) => {
    host.createPost = async (body) => {
      await new Promise<void>((resolve) => {
        send = resolve;
        isAsked();
      });
      return publishPost(body);
    };
  });
  const saving = composer.saveDraft(false);
  await asked;
  composer.close();
  expect((await open()).composer.text.read()).toBe('');
  send();
  await saving;
  expect((await texts()).sort()).toEqual(['Ищем баристу', 'Ярмарка']);
});

test('a text added to a story whose save was never heard of makes no second story', async () => {
  const { composer, host } = await open();
  composer.change({ attachments: [{ type: 'photo', url: '/uploads/drawn/sea-1-900x700.svg' }] });
  composer.changeStory({ story_enabled: true, story_only: true });
  host.createPost = unheard;
  await composer.saveDraft(false);
  composer.text.edit('Закат');
  host.createPost = publishPost;
  await composer.saveDraft(false);
  expect(await texts()).toEqual(['Закат']);
});

test('a poll begun after a save that was never heard of waits in the editor of that post', async () => {
  const { composer, host } = await open();
  composer.text.edit('Ярмарка');
  host.createPost = unheard;
  await composer.saveDraft(false);
  const poll = { ...newPollForm(), question: 'Какой хлеб?' };
  composer.media.save({ uploads: [], poll });
  await composer.media.flush();
  await openAgain(host);
  const [post] = await account.garage();
  expect(await readDrafts(personalDraftStore())).toMatchObject([{ id: post?.id, media: { poll } }]);
});

test.each([
  ['nothing', 'Ярмарка', [['Ярмарка']]],
  ['a correction', 'Ярмарка в субботу', [['Ярмарка в субботу']]],
  ['another text', 'Ищем баристу', [['Ищем баристу', 'Ярмарка']]],
])('the app ends during a slow save; %s follows', async (_, text, [expected]) => {
  const { composer, host } = await open();
  composer.text.edit('Ярмарка');
  // The request reaches the service only after the next start has looked for it.
  const send = await new Promise<() => void>((asked) => {
    host.createPost = (body) => new Promise(() => asked(() => void publishPost(body)));
    void composer.saveDraft(false);
  });

  const next = await openAgain(host);
  expect(next.text.read()).toBe('Ярмарка');
  send();
  while ((await texts()).length === 0);
  next.text.edit(text);
  await next.saveDraft(false);
  expect((await texts()).sort()).toEqual(expected);
});

test('a correction of a post that was deleted before its save was heard of becomes a new post', async () => {
  const { composer, host } = await open();
  composer.text.edit('Ярмарка');
  host.createPost = unheard;
  await composer.saveDraft(false);
  composer.text.edit('Ярмарка в субботу');
  await composer.media.flush();
  const [post] = await account.garage();
  await account.request('DELETE', `/garage/${post?.id}`);

  const next = await openAgain(host);
  expect(toasts.at(-1)).toMatch('Прежний вариант поста уже удалили');
  await next.saveDraft(false);
  expect(await texts()).toEqual(['Ярмарка в субботу']);
});

/** The app starts anew. */
async function openAgain(host: ComposerHost) {
  const place = personalDraftStore();
  // Under its own name the draft would be known as one that is still being saved.
  for (const work of await readDrafts(place))
    await replaceDraft(place, work.id, { ...work, id: `${work.id} left` });
  const other = createComposer(place);
  other.setHost({ ...host, createPost: publishPost });
  await other.open();
  return other;
}

test('after the end of the app in the middle of sending, the post is out once, and the draft before it waits', async () => {
  const left = await open();
  left.composer.text.edit('Ищем баристу');
  left.composer.close();
  const { composer, host } = await open({ text: 'Ярмарка', link: 'wall-1_2' });
  // It had failed, and the user lets the post go without it.
  const file = { uri: 'file:///pie.jpg', name: 'pie.jpg', type: 'image/jpeg' };
  composer.media.save({ uploads: [{ id: 'pie', kind: 'photo', position: 0, file }] });
  // The reply reaches an app that is no longer there.
  host.createPost = async (body) => {
    await publishPost(body);
    return new Promise(() => {});
  };
  void composer.saveDraft(true);
  while ((await wallPosts()).length === 0);

  const used: string[] = [];
  const stop = linkUsed.listen((link) => used.push(link));
  await reportUsedLinks(personalDraftStore());
  stop();
  expect(used).toEqual(['wall-1_2']);

  const next = await openAgain(host);
  expect(next.text.read()).toBe('Ищем баристу');
  expect(toasts).toContain('Новость отправлена в VK ещё в прошлый раз: «Ярмарка»');
  expect(await wallPosts()).toHaveLength(1);
});

test('a try that was never heard of again is not followed by a second post', async () => {
  const sent = await open();
  sent.composer.text.edit('Ярмарка');
  sent.host.createPost = unheard;
  await sent.composer.saveDraft(true);
  sent.composer.text.edit('Ярмарка в субботу');
  sent.host.createPost = publishPost;
  await sent.composer.saveDraft(true);
  expect(await texts()).toEqual(['Ярмарка']);
  expect(toasts.at(-1)).toBe('Новость отправлена в VK без последних правок');
  expect(sent.composer.text.read()).toBe('Ярмарка в субботу');
  sent.composer.text.edit('');
  sent.composer.close();

  const saved = await open();
  saved.composer.text.edit('Концерт');
  saved.host.createPost = unheard;
  await saved.composer.saveDraft(false);
  saved.composer.text.edit('Концерт в субботу');
  saved.host.createPost = publishPost;
  await saved.composer.saveDraft(false);
  expect((await texts()).sort()).toEqual(['Концерт в субботу', 'Ярмарка']);
  expect(saved.led()).toBe('back');
});

const inTown = (text: string, isOut = false) => [text, 0, isOut];
const inKitchen = (text: string, isOut = false) => [text, 1, isOut];

test.each([
  ['save', 'correct and save', false, 'Ярмарка в субботу', 0, false, [inTown('Ярмарка в субботу')]],
  [
    'save',
    'save another text elsewhere',
    false,
    'Борщ',
    1,
    false,
    [inTown('Ярмарка'), inKitchen('Борщ')],
  ],
  ['save', 'send', false, 'Ярмарка', 0, true, [inTown('Ярмарка', true)]],
  ['send', 'save', true, 'Ярмарка', 0, false, [inTown('Ярмарка', true)]],
  [
    'send',
    'send elsewhere',
    true,
    'Ярмарка',
    1,
    true,
    [inTown('Ярмарка', true), inKitchen('Ярмарка', true)],
  ],
])('%s, then %s: the first request arrives just before the second', async (...cases) => {
  const [, , isFirstSent, text, place, isSent, expected] = cases;
  const { composer, host } = await open();
  const communities = host.groups.map(({ group_id }) => group_id);
  let sendFirst = () => Promise.resolve<unknown>(undefined);
  host.createPost = async (body) => {
    sendFirst = () => publishPost(body);
    throw new Error(PUBLISH_UNKNOWN_TEXT);
  };
  composer.text.edit('Ярмарка');
  await composer.saveDraft(isFirstSent);

  host.createPost = async (body) => {
    await sendFirst();
    return publishPost(body);
  };
  composer.text.edit(text);
  composer.chooseGroup(communities[place] ?? '');
  await composer.saveDraft(isSent);
  const made = (await account.garage()).map((post) => [
    post.post_text,
    communities.indexOf(post.target_group ?? ''),
    post.status === 'sent',
  ]);
  expect(made.reverse()).toEqual(expected);
  expect(composer.text.read()).toBe('');
});

const nextYear = `${new Date().getFullYear() + 1}`.slice(2);
const SERIES = `01.03.${nextYear}-03.03.${nextYear} в 10:00`;

test('the days of a series stay when an unheard "В VK" turns out to have sent the post', async () => {
  const { composer, host, led } = await open();
  composer.text.edit('Ярмарка');
  host.createPost = unheard;
  await composer.saveDraft(true);
  composer.change({ scheduleEnabled: true, scheduleText: SERIES });
  await composer.saveDraft(false);
  expect(toasts.at(-1)).toBe('Новость отправлена в VK без последних правок');
  expect(led()).toBeUndefined();
  expect(composer.store.getState().draft.scheduleText).toBe(SERIES);
});

test('the days of a series go on in the editor when an unheard "В VK" was refused', async () => {
  const data = connectedAccount({ vk_token_invalid_at: new Date().toISOString() });
  account = await signInTestAccount(service.url, { data });
  const { composer, host, led } = await open();
  composer.text.edit('Ярмарка');
  host.createPost = unheard;
  await composer.saveDraft(true);
  composer.change({ scheduleEnabled: true, scheduleText: SERIES });
  await composer.saveDraft(false);
  expect(toasts.at(-1)).toMatch(/^Не ушло в VK/);
  const [post] = await account.garage();
  expect(led()).toBe(post?.id);
  expect(await readDrafts(personalDraftStore())).toMatchObject([{ id: post?.id, series: SERIES }]);
});

test('what was stored by a save that seemed to fail is really sent by "В VK"', async () => {
  const { composer, host, led } = await open();
  composer.text.edit('Ярмарка');
  host.createPost = unheard;
  await composer.saveDraft(false);
  composer.text.edit('Ярмарка в субботу');
  await composer.saveDraft(true);
  expect(await wallPosts()).toMatchObject([{ post_text: 'Ярмарка в субботу', status: 'sent' }]);
  expect(toasts.at(-1)).toBe('Новость отправлена в VK');
  expect(led()).toBe('back');
});

test('what somebody has written himself waits for him; what only came from elsewhere does not', async () => {
  const first = await open();
  first.composer.text.edit('Мой черновик');
  first.composer.change((draft) => ({
    ...draft,
    timerEnabled: true,
    timeStr: '21:00',
    editorOptions: { ...draft.editorOptions, copyright: 'example.com', photo_layout: 'carousel' },
  }));
  const { draft } = first.composer.store.getState();
  first.composer.close();

  const giveUp = async ({ composer }: Visit) => {
    composer.media.flush();
    composer.discard();
    composer.close();
  };
  await giveUp(await open({ text: 'Из ленты', attachments: ['https://example.com/a.jpg'] }));
  const own = await open();
  expect(own.composer.text.read()).toBe('Мой черновик');
  expect(own.composer.store.getState().draft).toEqual(draft);
  own.composer.close();

  const link = await open({ text: 'https://example.com' });
  link.composer.text.edit('https://example.com — а теперь моя статья');
  await giveUp(link);
  const article = await open();
  expect(article.composer.text.read()).toMatch(/моя статья$/);
  await article.composer.saveDraft(false);
  expect((await open()).composer.text.read()).toBe('Мой черновик');
});

test('a draft that one screen shows is not taken up by another until it is left', async () => {
  const { composer } = await open({ text: 'Закат' });
  composer.text.edit('Закат сегодня');
  await composer.media.flush();
  expect((await open()).composer.text.read()).toBe('');
  composer.close();
  expect((await open()).composer.text.read()).toBe('Закат сегодня');
});

test('a draft that was left is the next to open, whatever was shared while it stood there', async () => {
  const { composer } = await open();
  composer.text.edit('Мой черновик');
  await composer.media.flush();
  const shared = { ...newDraft(), id: 'shared', text: 'Рецепт', media: { uploads: [] } };
  await saveDraftBackup({ ...shared, targetGroup: null }, personalDraftStore());
  composer.discard();
  composer.close();
  expect((await open()).composer.text.read()).toBe('Мой черновик');
});

test.each([
  ['deleted elsewhere are a new post', 'Ярмарка в субботу'],
  ['sent elsewhere are a new post', 'Ярмарка в субботу'],
  ['saved unheard and then sent are none', ''],
])('edits left of a post that was %s', async (what, left) => {
  const { composer, host } = await open();
  composer.text.edit('Ярмарка');
  // Without the registry the ad itself couldn't be sent.
  const options = { is_ad: what.startsWith('deleted'), copyright: 'Городской сайт' };
  composer.changeOptions({ ...options, copyrightEnabled: true });
  await composer.saveDraft(false);
  const [base] = await account.garage();
  const id = base?.id ?? '';
  const edits = { id, base, changes: { text: 'Ярмарка в субботу' }, media: { uploads: [] } };
  await replaceDraft(personalDraftStore(), id, edits);
  await recoverOrphanedEdits(personalDraftStore(), host.api, () => {});
  expect(await keptEdits()).toHaveLength(1);

  if (left === '') await account.request('PATCH', `/garage/${id}`, edits.changes);
  if (what.startsWith('deleted')) await account.request('DELETE', `/garage/${id}`);
  else await account.request('POST', `/garage/${id}/send-now`);
  await recoverOrphanedEdits(personalDraftStore(), host.api, () => {});
  const next = (await open()).composer;
  expect(next.text.read()).toBe(left);
  if (left) expect(next.store.getState().draft.editorOptions).toMatchObject(options);
  expect(await keptEdits()).toEqual([]);
});

test('a post goes to the community that the screen shows, or nowhere', async () => {
  const { composer, host } = await open();
  const [first, second] = host.groups;
  composer.text.edit('Ярмарка');
  composer.chooseGroup(second?.group_id ?? '');
  // The account's choice is taken back, as its request has failed.
  composer.setHost({ ...host, activeGroupId: first?.group_id ?? null });
  composer.setHost({ ...host, groups: host.groups.slice(0, 1) });
  await composer.saveDraft(true);
  expect(await account.garage()).toEqual([]);
  composer.setHost(host);
  await composer.saveDraft(true);
  expect(await account.garage()).toMatchObject([{ target_group: second?.group_id }]);
});

test('after a save one’s own garage is shown, whichever was on screen, unless the composer was left', async () => {
  const shown = jest.fn();
  const stop = onShowOwnGarage(shown);
  const { composer } = await open();
  composer.text.edit('Ярмарка');
  await composer.saveDraft(false);
  expect(shown).toHaveBeenCalledTimes(1);
  const left = await open();
  left.composer.text.edit('Концерт');
  const saving = left.composer.saveDraft(false);
  left.composer.close();
  await saving;
  expect(shown).toHaveBeenCalledTimes(1);
  stop();
});

test('a community chosen by mistake does not stay the active one', async () => {
  const { composer, host } = await open();
  const [first, second] = host.groups.map(({ group_id }) => group_id);
  let active = host.activeGroupId;
  const setActiveGroupId = (id: string) => {
    active = id;
    composer.setHost({ ...host, setActiveGroupId, isElsewhere, activeGroupId: id });
  };
  const isElsewhere = (id: string) => id !== active;
  composer.setHost({ ...host, setActiveGroupId, isElsewhere });
  composer.text.edit('Ярмарка');
  composer.chooseGroup(second ?? '');
  composer.chooseGroup(first ?? '');
  expect(active).toBe(first);
});

test('a schedule that the service does not understand makes nothing yet, a corrected one all its posts', async () => {
  const { composer, led } = await open();
  composer.text.edit('Ярмарка');
  composer.change({ scheduleEnabled: true, scheduleText: 'когда-нибудь' });
  await composer.saveDraft(false);
  expect(led()).toBeUndefined();
  expect(await texts()).toEqual([]);

  const day = `${new Date().getFullYear() + 1}`.slice(2);
  composer.change({ scheduleText: `01.03.${day}-03.03.${day} в 10:00`, replacePrevious: true });
  await composer.saveDraft(false);
  expect(toasts.at(-1)).toBe('Новость в гараже + 3 по расписанию');
  expect((await account.garage()).every(({ replace_previous }) => replace_previous)).toBe(true);
  expect(led()).toBe('back');
});

test('a schedule without a day ahead makes nothing', async () => {
  const { composer, host } = await open();
  composer.text.edit('Ярмарка');
  composer.change({ scheduleEnabled: true, scheduleText: '31.02 в 10:00' });
  host.api.scheduleValidate = async () => ({ dates: [], count: 0, error: null });
  await composer.saveDraft(false);
  expect(toasts.at(-1)).toMatch(/не выйдет ни одной/);
  expect(await texts()).toEqual([]);
});

test('a story alone takes along no source that it does not show, and replaces no post of a series', async () => {
  const { composer, host } = await open({ text: '', attachments: ['https://example.com/a.jpg'] });
  composer.change({
    sourceUrl: `https://example.com/${'а'.repeat(2048)}`,
    scheduleEnabled: true,
    scheduleText: '01.03.30 в 10:00',
    replacePrevious: true,
  });
  composer.changeStory({ story_enabled: true, story_only: true });
  const { schedule } = host.api;
  const sent: unknown[] = [];
  host.api.schedule = (...request) => {
    sent.push(request[0].replace_previous);
    return schedule(...request);
  };
  await composer.saveDraft(false);
  expect(toasts.at(-1)).toBe('История в гараже + 1 по расписанию');
  expect(await account.garage()).toMatchObject([{ story_only: true, source_url: null }]);
  expect(sent).toEqual([false]);
});

test('a series whose reply is lost is not made again, and later words are an edit of it', async () => {
  const { composer, host, led } = await open();
  composer.text.edit('Ярмарка');
  const day = `${new Date().getFullYear() + 1}`.slice(2);
  composer.change({ scheduleEnabled: true, scheduleText: `01.03.${day}-03.03.${day} в 10:00` });
  await account.fault({ path: '/garage/schedule', status: 504, acts: true });
  const { schedule } = host.api;
  host.api.schedule = (...request) =>
    schedule(...request).finally(() => composer.text.edit('Ярмарка в субботу'));
  await composer.saveDraft(false);
  const posts = await account.garage();
  expect(posts.map(({ status }) => status)).toEqual(Array(3).fill('scheduled'));
  const root = posts.find(({ parent_id }) => !parent_id);
  expect(led()).toBe(root?.id);
  expect(await keptEdits()).toEqual([{ id: root?.id, changes: { text: 'Ярмарка в субботу' } }]);
});

test.each([
  ['was refused is offered again, in the editor of its post', { status: 422 }, true],
  ['never reached the service is offered again too', { lost: 'request' as const }, true],
  ['may have been made is not offered again', { status: 504 }, false],
])('a series that %s', async (_, failure, isOffered) => {
  const { composer, host, led } = await open();
  composer.text.edit('Ярмарка');
  const day = `${new Date().getFullYear() + 1}`.slice(2);
  const scheduleText = `01.03.${day}-03.03.${day} в 10:00`;
  composer.change({ scheduleEnabled: true, scheduleText, replacePrevious: true });
  await account.fault({ path: '/garage/schedule', ...failure });
  // Nobody answers the looks after the try either.
  if (!isOffered) host.api.getFresh = () => Promise.reject(lost);
  await fastForward(composer.saveDraft(false));
  const [post] = await account.garage();
  const kept = await readDrafts(personalDraftStore());
  const changes = { replace_previous: true };
  expect(kept).toMatchObject(isOffered ? [{ id: post?.id, series: scheduleText, changes }] : []);
  expect(led()).toBe(isOffered ? post?.id : 'back');
});

test('the days of a series wait in the editor when a correction of their post is refused', async () => {
  const { composer, host } = await open();
  composer.text.edit('Ярмарка');
  const series = '01.03.30-03.03.30 в 10:00';
  composer.change({ scheduleEnabled: true, scheduleText: series });
  host.createPost = unheard;
  await composer.saveDraft(false);
  composer.text.edit('Ярмарка в субботу');
  await account.fault({ method: 'PATCH', path: '/garage/*', status: 422 });
  await composer.saveDraft(false);
  const kept = await readDrafts(personalDraftStore());
  expect(kept).toMatchObject([{ series, changes: { text: 'Ярмарка в субботу' } }]);
});

/** A team whose garage holds so many posts that the last of them are on another page. */
async function joinTeam(oldTexts: string[]) {
  const garage = oldTexts.map((post_text) => ({ post_text, target_group: String(TOWN) }));
  const owner = await testAccount(service.url, { data: { ...connectedAccount(), garage } });
  const team = await testTeam(owner, account, TOWN);
  return { owner, scope: toScope(team), shared: team.garage };
}

test("a post for a team goes into the team's garage, once, and its drafts stay apart", async () => {
  const { scope, shared } = await joinTeam([]);
  const { composer, led } = await open(undefined, scope);
  composer.text.edit('Ярмарка');
  composer.change({ timerEnabled: true, dateStr: '2099-05-03', timeStr: '12:00' });
  await composer.saveDraft(true);
  composer.close();
  expect((await open()).composer.text.read()).toBe('');

  const again = await open(undefined, scope);
  expect(again.composer.text.read()).toBe('Ярмарка');
  await account.fault({ method: 'POST', path: '/shared-garage/*/items', lost: 'reply' });
  await again.composer.saveDraft(false);
  expect([led(), again.led()]).toEqual([undefined, 'back']);
  const { items } = await account.request<{ items: GarageItem[] }>('GET', `${shared}/items`);
  expect(items).toMatchObject([{ post_text: 'Ярмарка', status: 'scheduled' }]);
  expect(await account.garage()).toEqual([]);
});

test.each(['request', 'reply'] as const)(
  'a team gets one post though the %s is lost, also beside an older one with the same text',
  async (lostPart) => {
    const others = Array.from({ length: 50 }, (_, index) => `Пост ${index}`);
    const { owner, scope } = await joinTeam([...others, 'Ярмарка']);
    const { composer, host, led } = await open(undefined, scope);
    composer.text.edit('Ярмарка');
    await account.fault({ method: 'POST', path: '/shared-garage/*/items', lost: lostPart });
    const { create } = host.api;
    host.api.create = async (body) => {
      // The older post moves up to the first page.
      const items = await owner.garage();
      await owner.request('DELETE', `/garage/${items[0]?.id}`);
      return create(body);
    };
    await composer.saveDraft(false);
    expect(led()).toBe(lostPart === 'reply' ? 'back' : undefined);

    if (lostPart === 'request') {
      expect(composer.text.read()).toBe('Ярмарка');
      composer.close();
      await composer.media.flush();
      const next = await open(undefined, scope);
      expect(next.composer.text.read()).toBe('Ярмарка');
      await next.composer.saveDraft(false);
      expect(next.led()).toBe('back');
    }
    const { total } = await owner.request<{ total: number }>('GET', '/garage');
    expect(total).toBe(51 - 1 + 1);
  },
);

test('a draft from before the app knew of the team goes there without its series, which nobody could switch off, and names nobody', async () => {
  const own = await open();
  own.composer.text.edit('Ярмарка');
  own.composer.change({ scheduleEnabled: true });
  own.composer.changeOptions({ signed: true });
  own.composer.close();
  await own.composer.media.flush();
  const { scope } = await joinTeam([]);
  const { composer, host } = await open(undefined, scope);
  composer.setHost({ ...host, hasOwnGroups: false });
  await composer.open();
  expect(composer.text.read()).toBe('Ярмарка');
  expect(composer.store.getState().draft).toMatchObject({
    scheduleEnabled: false,
    editorOptions: { signed: false },
  });
});

test('who has lost one team, and has no garage of his own, can take his text from there to another team', async () => {
  const { scope } = await joinTeam([]);
  const { composer, host } = await open(undefined, scope);
  composer.setHost({ ...host, hasOwnGroups: false });
  const left = { ...newDraft(), id: 'left', text: 'Ярмарка', media: { uploads: [] } };
  await saveDraftBackup({ ...left, targetGroup: null, fromTeam: 'lost' }, personalDraftStore());
  const offers: Toast[] = [];
  onToast((toast) => offers.push(toast));
  await composer.open();
  expect(composer.text.read()).toBe('');
  offers[0]?.action?.onPress();
  await waitFor(() => expect(composer.text.read()).toBe('Ярмарка'));
});

test('a draft stays with its community, and keeps its poll, when the account turns to another', async () => {
  const { composer, host } = await open();
  const [town, kitchen] = host.groups.map(({ group_id }) => group_id);
  const turned = { ...host, activeGroupId: kitchen ?? null };
  composer.adaptToTarget();
  composer.text.edit('Печём с утра');
  composer.change({ attachments: [{ type: 'poll', vk_ref: 'poll-1_2' }, { type: 'photo' }] });
  composer.close();
  await composer.media.flush();

  const next = createComposer(personalDraftStore());
  next.setHost(turned);
  next.adaptToTarget();
  await next.open();
  expect(toasts).toEqual([`Черновик восстановлен: ${host.groups[0]?.display_name}`]);
  composer.setHost(turned);
  composer.adaptToTarget();
  for (const { store } of [composer, next]) {
    expect(store.getState().targetGroup).toBe(town);
    expect(store.getState().draft.attachments).toHaveLength(2);
  }

  next.chooseGroup(kitchen ?? '');
  next.adaptToTarget();
  expect(next.store.getState().draft.attachments).toEqual([{ type: 'photo' }]);
  expect(toasts).toContain('Опрос откреплён — создан в прежней группе');
});

test('a post from elsewhere is planned for its own community and time, whatever is active by now', async () => {
  const at = new Date(Date.now() + 86_400_000);
  at.setSeconds(0, 0);
  const time = { scheduleEnabled: true, scheduledAt: at.toISOString() };
  const { composer } = await open({ text: 'Ярмарка', groupId: String(KITCHEN), ...time });
  await composer.saveDraft(false);
  const [post] = await account.garage();
  expect(post?.target_group).toBe(String(KITCHEN));
  expect(Math.abs(Date.parse(post?.scheduled_at ?? '') - at.getTime())).toBeLessThan(2000);
});

test('the photo of a published story doesn’t come back with the next new post, a text does', async () => {
  const photo = { type: 'photo' as const, url: 'https://vk.ru/pie.jpg' };
  for (const text of ['', 'Ярмарка']) {
    const { composer } = await open();
    composer.text.edit(text);
    composer.change({ attachments: [photo] });
    expect(await composer.publishStory()).toBe(true);
    composer.close();
    const next = (await open()).composer;
    expect(next.text.read()).toBe(text);
    expect(next.store.getState().draft.attachments).toEqual(text ? [photo] : []);
  }
});
