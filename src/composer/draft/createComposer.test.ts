import { getSessionCache } from '@/core/cache/sessionCache';
import { captureAccountSession } from '@/core/session/accountSession';
import { personalGarageApi } from '@/garage/data/personalGarageApi';
import { PERSONAL_SCOPE, type SharedScope, scopeKey } from '@/garage/data/scope/garageScope';
import { captureSharedGarageLease } from '@/garage/data/shared/sharedGarageAccess';
import { sharedGarageApi } from '@/garage/data/shared/sharedGarageApi';
import { PUBLISH_UNKNOWN_TEXT, publishPost } from '@/garage/data/writes/publishPost';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import type { GarageItem } from '@/records/garage';
import { signInTestAccount } from '@/testing/testSignIn';
import { onToast } from '@/ui/toast';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { type RunningService, startService } from '../../../service/startService';
import { type TestAccount, testAccount } from '../../../service/testAccount';
import { testTeam } from '../../../service/testTeam';
import type { ComposerHost } from './ComposerState';
import { type Composer, createComposer, openComposer } from './createComposer';
import { personalDrafts, sharedDrafts } from './draftBackups';

let service: RunningService;
let account: TestAccount;
const toasts: string[] = [];

beforeAll(async () => {
  service = await startService();
});
afterAll(() => service.close());
beforeEach(async () => {
  account = await signInTestAccount(service.url, { data: connectedAccount() });
  toasts.length = 0;
  onToast(({ message }) => toasts.push(message));
});

type Visit = { composer: Composer; left: () => boolean; host: ComposerHost };

/** What a screen does when it opens the composer. */
async function open(handed?: CreativityDraft, team?: SharedScope): Promise<Visit> {
  const { queryClient } = getSessionCache();
  const session = captureAccountSession();
  const { groups } = await account.request<{ groups: ComposerHost['groups'] }>('GET', '/settings');
  const place = team
    ? sharedDrafts(captureSharedGarageLease(scopeKey(team), session))
    : personalDrafts(session);
  const composer = openComposer(place, handed);
  let isLeft = false;
  const host: ComposerHost = {
    scope: team ?? PERSONAL_SCOPE,
    canPublish: true,
    groups,
    activeGroupId: groups[0]?.group_id ?? null,
    setActiveGroupId: () => {},
    ordEnabled: false,
    api: team ? sharedGarageApi(team) : personalGarageApi(queryClient),
    cache: queryClient,
    createPost: (body) => publishPost(body),
    confirmMedia: async () => true,
    onBack: () => {
      isLeft = true;
      composer.close();
    },
    showGarage: () => {},
    onCreated: () => {},
  };
  composer.setHost(host);
  composer.open();
  if (!handed) await composer.restoreLast();
  return { composer, host, left: () => isLeft };
}

const garage = async () => (await account.request<{ items: GarageItem[] }>('GET', '/garage')).items;
const texts = async () => (await garage()).map(({ post_text }) => post_text);
const idle = async (composer: Composer) => {
  while (composer.store.getState().task) await new Promise((resolve) => setTimeout(resolve, 5));
};
const wallPosts = async () => (await garage()).filter(({ vk_post_id }) => vk_post_id);

test('what is written while a save runs stays, and the next save changes the same post', async () => {
  const { composer, left } = await open();
  composer.text.edit('Ярмарка');
  await account.fault({ path: '/posts', replyDelay: 50 });
  const saving = composer.saveDraft(false);
  setTimeout(() => composer.text.edit('Ярмарка в субботу'), 20);
  await saving;
  expect(left()).toBe(false);
  expect(await texts()).toEqual(['Ярмарка']);

  await composer.saveDraft(false);
  expect(left()).toBe(true);
  expect(await texts()).toEqual(['Ярмарка в субботу']);
  expect((await open()).composer.text.read()).toBe('');
});

test('a draft that is left during its save is neither lost nor made twice', async () => {
  const first = await open();
  first.composer.text.edit('Ярмарка');
  await account.fault({ path: '/posts', replyDelay: 50 });
  const saving = first.composer.saveDraft(false);
  first.composer.close();

  const again = await open();
  expect(again.composer.text.read()).toBe('Ярмарка');
  await again.composer.saveDraft(false);
  await saving;
  expect(await texts()).toEqual(['Ярмарка']);
  expect(again.left()).toBe(false);
  expect(again.composer.text.read()).toBe('');
  expect((await open()).composer.text.read()).toBe('');
});

test('after the end of the app in the middle of sending, the post is out once', async () => {
  const { composer, host } = await open();
  composer.text.edit('Ярмарка');
  // The reply reaches an app that is no longer there.
  host.createPost = async (body) => {
    await publishPost(body);
    return new Promise(() => {});
  };
  void composer.saveDraft(true);
  while ((await wallPosts()).length === 0);

  const next = createComposer(personalDrafts(captureAccountSession()));
  next.setHost({ ...host, createPost: publishPost });
  next.open();
  await next.restoreLast();
  await idle(next);
  expect(next.text.read()).toBe('');
  expect(toasts).toContain('Новость отправлена в VK');
  expect(await wallPosts()).toHaveLength(1);
});

test('a try that was never heard of again is not followed by a second post', async () => {
  const unheard = async (body: Parameters<ComposerHost['createPost']>[0]) => {
    await publishPost(body);
    throw new Error(PUBLISH_UNKNOWN_TEXT);
  };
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

  const saved = await open();
  saved.composer.text.edit('Концерт');
  saved.host.createPost = unheard;
  await saved.composer.saveDraft(false);
  saved.composer.text.edit('Концерт в субботу');
  saved.host.createPost = publishPost;
  await saved.composer.saveDraft(false);
  expect((await texts()).sort()).toEqual(['Концерт в субботу', 'Ярмарка']);
  expect(saved.left()).toBe(true);
});

test('an unsaved draft outlives another that was handed over meanwhile, with all its options', async () => {
  const first = await open();
  first.composer.text.edit('Мой черновик');
  first.composer.change((draft) => ({
    ...draft,
    timerEnabled: true,
    timeStr: '21:00',
    editorOptions: { ...draft.editorOptions, copyright: 'example.com', photoLayout: 'carousel' },
  }));
  const { draft } = first.composer.store.getState();
  first.composer.close();

  const handed = await open({ text: 'Со стены', attachments: ['https://example.com/a.jpg'] });
  handed.composer.text.edit('Со стены, с моими словами');
  handed.composer.secure();
  await handed.composer.saveDraft(false);
  expect(await texts()).toEqual(['Со стены, с моими словами']);

  const unwanted = await open({ text: 'Из ленты' });
  unwanted.composer.text.edit('Из ленты, но нет');
  unwanted.composer.secure();
  unwanted.composer.giveUp();
  unwanted.composer.close();

  const { composer } = await open();
  expect(composer.text.read()).toBe('Мой черновик');
  expect(composer.store.getState().draft).toEqual(draft);
  composer.receive({ text: 'Чужое' });
  expect(composer.text.read()).toBe('Мой черновик');
});

test('a newer version elsewhere is a choice in which neither is lost', async () => {
  const { composer, left } = await open();
  composer.text.edit('Ярмарка');
  await composer.saveDraft(false, false);
  const [{ id }] = (await garage()) as [GarageItem];
  const changeElsewhere = (text: string) => account.request('PATCH', `/garage/${id}`, { text });

  await changeElsewhere('Правка Марии');
  composer.text.edit('Моя правка');
  await composer.saveDraft(false);
  expect(composer.store.getState().conflict?.title).toBe('Запись только что изменили');
  await composer.keepCreationConflict();
  expect(left()).toBe(true);
  expect(await texts()).toEqual(['Моя правка']);
});

test('nobody is asked to choose between a version of his own and itself', async () => {
  const { composer, left } = await open();
  composer.text.edit('Ярмарка');
  await composer.saveDraft(false, false);
  composer.text.edit('Моя правка');
  await account.fault({ method: 'PATCH', path: '/garage/*', lost: 'reply' });
  await composer.saveDraft(false);
  expect(left()).toBe(true);
  expect(composer.store.getState().conflict).toBeNull();
});

test('a saved post that was deleted elsewhere does not take the draft along', async () => {
  const { composer } = await open();
  composer.text.edit('Ярмарка');
  await composer.saveDraft(false, false);
  const [{ id }] = (await garage()) as [GarageItem];
  await account.request('DELETE', `/garage/${id}?hard=true`);
  composer.text.edit('Ярмарка отменяется');
  await composer.saveDraft(false);
  await composer.saveDraft(false);
  expect(await texts()).toEqual(['Ярмарка отменяется']);
});

test('a schedule that the service does not understand keeps the post and is tried again', async () => {
  const { composer, left } = await open();
  composer.text.edit('Ярмарка');
  composer.change({ scheduleEnabled: true, scheduleText: 'когда-нибудь' });
  await composer.saveDraft(false);
  expect(left()).toBe(false);
  expect(await texts()).toEqual(['Ярмарка']);

  const day = `${new Date().getFullYear() + 1}`.slice(2);
  composer.change({ scheduleText: `01.03.${day}-03.03.${day} в 10:00` });
  await composer.saveDraft(false);
  expect(toasts.at(-1)).toBe('Новость в гараже + 3 по расписанию');
  expect(left()).toBe(true);
});

test('a series whose reply is lost is not made again, and keeps its dates through the next save', async () => {
  const { composer, left } = await open();
  composer.text.edit('Ярмарка');
  const day = `${new Date().getFullYear() + 1}`.slice(2);
  composer.change({ scheduleEnabled: true, scheduleText: `01.03.${day}-03.03.${day} в 10:00` });
  await account.fault({ path: '/garage/schedule', status: 504, acts: true, replyDelay: 50 });
  const saving = composer.saveDraft(false);
  while ((await garage()).length < 3);
  composer.text.edit('Ярмарка в субботу');
  await saving;
  await composer.saveDraft(false);
  expect(left()).toBe(true);
  expect((await garage()).map(({ status }) => status)).toEqual(Array(3).fill('scheduled'));
});

test("a post for a team goes into the team's garage, and the next save changes it there", async () => {
  const owner = await testAccount(service.url, { data: connectedAccount() });
  const { workspace, community, garage: shared } = await testTeam(owner, account, TOWN);
  const team: SharedScope = {
    kind: 'shared',
    workspaceId: workspace.id,
    communityId: community.id,
    vkGroupId: String(TOWN),
    name: 'Город у моря',
    adsAllowed: false,
  };
  const { composer, left } = await open(undefined, team);
  composer.text.edit('Ярмарка');
  composer.change({ timerEnabled: true, dateStr: '2099-05-03', timeStr: '12:00' });
  await composer.saveDraft(true);
  await account.fault({ path: '/shared-garage/*/items', lost: 'reply' });
  await composer.saveDraft(false, false);
  composer.text.edit('Ярмарка в субботу');
  composer.close();
  expect((await open()).composer.text.read()).toBe('');

  const again = await open(undefined, team);
  await idle(again.composer);
  expect(again.composer.text.read()).toBe('Ярмарка в субботу');
  await again.composer.saveDraft(false);
  expect(left()).toBe(false);
  expect(again.left()).toBe(true);
  const { items } = await account.request<{ items: GarageItem[] }>('GET', `${shared}/items`);
  expect(items).toMatchObject([{ post_text: 'Ярмарка в субботу', status: 'scheduled' }]);
  expect(await garage()).toEqual([]);
});
