/*
 * Drives an edit session against an in-memory service that holds each request until the test says
 * how it ends. `openPost` builds the service and the session around one post, and `play` runs a
 * scripted list of steps on them and returns a snapshot of both sides. The table pairs such
 * scripts with the expected snapshot, so a new case of ordering or failure is usually a new row.
 * Tests that need a second session, a moved clock or the draft's inner store call `openPost`
 * directly. Steps start saves without awaiting them, because a save can settle only after a later
 * answer.
 */
import { AxiosError, AxiosHeaders, type InternalAxiosRequestConfig } from 'axios';
import * as Clipboard from 'expo-clipboard';
import { FOREIGN_REPLY_TEXT } from '@/core/errors/errorTexts';
import { onToast } from '@/core/toast';
import { readDrafts } from '@/drafts/draftStore';
import { applyGaragePatch } from '@/garage/data/writes/garagePatch';
import { toTimer } from '@/post/options/postTimer';
import { generateUuidv7, utcNow } from '@/records/idsAndTimes';
import { type GarageItem, GarageItemSchema, type GarageUpdate } from '@/records/posts/garage';
import type { PostAttachment } from '@/records/posts/postFields';
import { PAST_SCHEDULE_ERROR } from '@/ui/format/scheduleDates';
import { createEditSession } from './createEditSession';

/**
 * What the session tells when a failed request got no reply, the post could still be fetched, and
 * the patch is not purely one of story settings.
 */
const OFFLINE = 'Не удалось сохранить правки — нет связи';
/**
 * Serves twice: as the detail of the 409 reply and as the title expected on the open conflict, so
 * a row shows that the service's own words reach the user.
 */
const CONFLICT = 'Запись только что изменили';

/**
 * How the service treats a held request. 'ok' is no promise of success: a request that names an
 * outdated revision is still answered with a 409.
 */
type Answer =
  | 'ok'
  /** The request does not arrive. */
  | 'offline'
  /** It arrives, and the reply gets lost. */
  | 'lost'
  /** The phone sends it a second time by itself. */
  | 'twice'
  | 'refused'
  /** A sign-in page of the network replies instead of the service. */
  | 'page';

/**
 * One move of the user, of somebody else or of the service. 'type' and 'attach' alter only the
 * draft and send nothing, while 'change' and 'move' queue a write at once. They differ after a
 * failure: a failed 'change' goes along with the next save, a failed 'move' does not.
 */
type Step =
  | ['type', string]
  | ['attach', PostAttachment]
  | ['change', GarageUpdate]
  | ['move', string]
  | ['answer', ...Answer[]]
  /** Somebody else saves. */
  | ['other', GarageUpdate]
  /** The list brings the stored post. */
  | ['reload' | 'save' | 'keep' | 'view' | 'cancel' | 'leave']
  /** Somebody else deletes the post. */
  | ['delete'];

/**
 * The part of the snapshot that a row cares about. A key that is left out is not checked, but
 * `conflict: undefined` does demand that no conflict is open, and an array must match in length,
 * so `told: []` demands silence.
 */
type Outcome = {
  stored: Partial<GarageItem>;
  /** The revisions that the requests named. */
  named: number[];
  /**
   * The post as the editor shows it, which may be ahead of `stored`: behind an open conflict
   * `signed` can be true here and false there.
   */
  shown?: Partial<GarageItem>;
  text?: string;
  isUnsaved?: boolean;
  conflict?: string;
  told?: string[];
  /** Told, and no longer true. */
  takenBack?: string[];
  clipboard?: string;
  /** What the device holds. */
  kept?: object[];
};

/**
 * Builds an error that carries a response, which keeps the session from taking it for a lost
 * connection. `data` can be replaced to imitate a reply that lacks the service's usual `detail`,
 * such as an HTML page.
 */
function httpError(
  status: number,
  detail: string,
  headers: Record<string, string> = {},
  data: unknown = { detail },
) {
  const config = { headers: new AxiosHeaders() } as InternalAxiosRequestConfig;
  const response = { status, statusText: '', data, headers, config };
  return new AxiosError(detail, 'ERR_BAD_REQUEST', config, {}, response);
}

/**
 * `open` requires these two writes, but no test here publishes, so bare mocks are enough.
 */
const noPublication = { sendNow: jest.fn(), retry: jest.fn() };

/** One post on a service that answers when it is told to; the list may show a change before it is saved. */
function openPost(ahead: GarageUpdate = {}) {
  // The schema fills in what is not given here. The revision starts at 1, which is why the first
  // request in most rows names 1.
  const stamps = { id: generateUuidv7(), created_at: utcNow(), updated_at: utcNow() };
  const fields = { ...stamps, post_id: generateUuidv7(), post_text: 'А', target_group: '1' };
  let stored: GarageItem = GarageItemSchema.parse(fields);
  // Used for the session's accepted writes and for those of somebody else alike: both raise the
  // revision by one. A new object takes the place of the old, so a post handed out earlier keeps
  // its own revision.
  const store = (patch: GarageUpdate) => {
    stored = { ...applyGaragePatch(stored, patch, utcNow()), edit_rev: stored.edit_rev + 1 };
    return stored;
  };
  // Deleting affects only reading. The session learns of it when it next fetches the post, for
  // example on 'keep'.
  let isDeleted = false;
  const named: number[] = [];
  // One callback for each request that has been sent and not answered yet, oldest first.
  const waiting: ((answer: Answer) => void)[] = [];
  // With `ahead` the session starts from values that the service does not hold, as when a list
  // shows a change early.
  const session = createEditSession(applyGaragePatch(stored, ahead, utcNow()), place);
  const close = session.open({
    ...noPublication,
    // Reading works even while writes are answered 'offline' or 'lost'. So the queue can look
    // whether a change arrived, and the text about an unknown outcome does not come up.
    async getFresh() {
      if (isDeleted) throw httpError(404, 'Записи больше нет');
      return stored;
    },
    update: ({ patch, rev }) =>
      new Promise((resolve, reject) => {
        // Noted on sending, not on success, so refused and lost requests count in `named` too.
        named.push(rev);
        waiting.push((answer) => {
          if (answer === 'offline') return reject(new AxiosError('Network Error', 'ERR_NETWORK'));
          if (answer === 'refused') return reject(httpError(422, 'Слишком длинно'));
          if (answer === 'page') return reject(httpError(404, '', {}, '<html>Вход</html>'));
          // The first copy is stored and raises the revision, so the second one meets a conflict
          // with the user's own change. With revision 1 named, the post moves to 2 and the reply
          // is a 409 that names 2. The queue must then fetch the post and find its patch applied.
          const first = answer === 'twice' && store(patch);
          // Compared when the answer is given, not when the request was sent. A change sent with
          // revision 1 therefore conflicts if an 'other' step raises the post to 2 before 'ok'.
          // The three answers above return earlier, so they store nothing.
          if (first || rev !== stored.edit_rev) {
            const headers = {
              'x-team-error': 'version_conflict',
              'x-edit-rev': `${stored.edit_rev}`,
            };
            return reject(httpError(409, CONFLICT, headers));
          }
          // Stored before the answers part ways: 'lost' rejects with the same network error as
          // 'offline', but leaves the post changed and its revision raised.
          const saved = store(patch);
          if (answer === 'ok') resolve(saved);
          else reject(new AxiosError('Network Error', 'ERR_NETWORK'));
        });
      }),
  });
  const remove = () => {
    isDeleted = true;
  };
  // `getStored` is a function because `stored` is reassigned with each write; a plain value would
  // stay at the first version.
  return { session, close, store, remove, named, waiting, getStored: () => stored };
}

/**
 * Shared by all sessions of these tests, so a second session on the same post finds what the first
 * one left. Posts don't mix, as each has an id of its own.
 */
const place = { key: 'edits', isCurrent: () => true };

/**
 * A timer runs after the promise callbacks that are already due, so a chain of resolved promises
 * gets to its end. It is far too short for the 500 ms debounce of the story's settings.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve));

async function play(steps: Step[]) {
  const post = openPost();
  const { session, waiting } = post;
  const told: string[] = [];
  const takenBack: string[] = [];
  // The second callback hears of toasts that are dismissed, as the session does with a failure
  // once nothing is unsaved any more.
  onToast(
    ({ message }) => told.push(message),
    (message) => takenBack.push(message),
  );
  for (const [what, ...details] of steps) {
    // The tuples carry different types, and `never` fits the parameter of whichever branch runs.
    // 'answer' can carry several values and reads `details` itself.
    const [detail] = details as [never];
    if (what === 'type') session.store.getState().draft.text.edit(detail);
    if (what === 'attach') session.store.getState().draft.change({ attachments: [detail] });
    if (what === 'change') void session.change(detail);
    if (what === 'move') void session.changeWithoutRetry({ target_group: detail });
    if (what === 'other') post.store(detail);
    if (what === 'delete') post.remove();
    if (what === 'reload') session.receive(post.getStored());
    if (what === 'save') void session.save();
    if (what === 'keep') void session.keepOwn();
    if (what === 'view') void session.viewNewer();
    if (what === 'cancel') session.cancelConflict();
    // Closes the editor only. Writes already queued still go out and need their answers.
    if (what === 'leave') post.close();
    if (what === 'answer') {
      for (const answer of details as Answer[]) {
        await settle();
        // The queue sends a write only after the one before it has ended, so exactly one request
        // may be waiting. Two would mean that writes overtake each other, none that the expected
        // one was never sent.
        expect(waiting).toHaveLength(1);
        waiting.shift()?.(answer);
      }
    }
    await settle();
  }
  const { edit, draft } = session.store.getState();
  // A row must answer all that it causes to be sent, so a request too many fails here even if the
  // stored post looks right.
  expect(waiting).toHaveLength(0);
  return {
    stored: post.getStored(),
    named: post.named,
    shown: session.getItem(),
    text: draft.text.read(),
    isUnsaved: session.isUnsaved(),
    conflict: edit.conflict?.title,
    told,
    takenBack,
    clipboard: global.testDevice.clipboard,
    kept: (await readDrafts(place)).filter(({ id }) => id === post.getStored().id),
  };
}

const photo: PostAttachment = { type: 'photo', url: '/a.jpg' };
/**
 * Belongs to the community it was made in. The rows about a move expect it to be dropped there,
 * while the photo stays.
 */
const poll: PostAttachment = { type: 'poll', vk_ref: 'poll-1_2' };

/**
 * `named` tells most about a row. Three saves in a row give [1, 2, 3], since each takes the
 * revision that the one before it returned; a refused first one gives [1, 1, 2], as a failure
 * raises nothing. In the row with a second conflict, the save names 1 while the post is at 2.
 * Another change makes it 3, so the first 'keep' names 2 and conflicts again, and the second
 * 'keep' names 3 and goes offline.
 */
const table: [string, Step[], Outcome][] = [
  [
    'quick switches and a save behind them are no conflict of the user with himself',
    [
      ['type', 'Б'],
      ['change', { signed: true }],
      ['change', { close_comments: true }],
      ['save'],
      ['answer', 'ok', 'ok', 'ok'],
    ],
    {
      stored: { post_text: 'Б', signed: true, close_comments: true },
      named: [1, 2, 3],
      isUnsaved: false,
      told: [],
    },
  ],
  [
    'a switch pressed twice ends as it was pressed last, though the first press fails',
    [
      ['change', { signed: true }],
      ['change', { signed: false }],
      ['answer', 'offline', 'ok'],
    ],
    { stored: { signed: false }, named: [1, 1], isUnsaved: false, told: [OFFLINE] },
  ],
  [
    'a change that failed stays as chosen and goes along with the next save',
    [
      ['change', { signed: true }],
      ['change', { mute_notifications: true }],
      ['answer', 'refused', 'ok'],
      ['save'],
      ['answer', 'ok'],
    ],
    {
      stored: { signed: true, mute_notifications: true },
      named: [1, 1, 2],
      isUnsaved: false,
      told: ['Слишком длинно', 'Правки сохранены'],
      takenBack: ['Слишком длинно'],
    },
  ],
  [
    'settings of the story that do not arrive are named until they are saved',
    [
      ['change', { story_title: 'Б' }],
      ['answer', 'offline'],
      ['change', { story_title: 'БВ' }],
      ['answer', 'ok'],
    ],
    {
      stored: { story_title: 'БВ' },
      named: [1, 1],
      isUnsaved: false,
      told: ['Не удалось сохранить настройки истории'],
      takenBack: ['Не удалось сохранить настройки истории'],
    },
  ],
  [
    'a save without connection keeps the text, also through a reload of the list',
    [['type', 'Б'], ['save'], ['answer', 'offline'], ['reload']],
    { stored: { post_text: 'А' }, named: [1], text: 'Б', isUnsaved: true, told: [OFFLINE] },
  ],
  [
    'a post is not called deleted when a page of the network replies',
    [['type', 'Б'], ['save'], ['answer', 'page']],
    { stored: { post_text: 'А' }, named: [1], isUnsaved: true, told: [FOREIGN_REPLY_TEXT] },
  ],
  [
    'what was written after a refused save goes out, not what was refused',
    [['type', 'Б'], ['save'], ['answer', 'refused'], ['type', 'В'], ['save'], ['answer', 'ok']],
    { stored: { post_text: 'В' }, named: [1, 1], text: 'В', isUnsaved: false },
  ],
  [
    'a save whose reply was lost is looked for, and no conflict when the user saves again',
    [['type', 'Б'], ['save'], ['answer', 'lost'], ['type', 'В'], ['save'], ['answer', 'ok']],
    { stored: { post_text: 'В' }, named: [1, 2], text: 'В', isUnsaved: false, told: [] },
  ],
  [
    'what went out while it was edited is never changed: the words stay on the device',
    [['type', 'Б'], ['other', { status: 'sent' }], ['save'], ['answer', 'ok'], ['keep']],
    {
      stored: { post_text: 'А', status: 'sent' },
      named: [1],
      text: 'А',
      isUnsaved: false,
      conflict: undefined,
      kept: [{ changes: { text: 'Б' } }],
    },
  ],
  [
    'what the list tells to be out is not shown with words that it went out without',
    [['type', 'Б'], ['other', { status: 'sent' }], ['reload']],
    {
      stored: { post_text: 'А', status: 'sent' },
      named: [],
      text: 'А',
      isUnsaved: false,
      kept: [{ changes: { text: 'Б' } }],
    },
  ],
  [
    'a save that the phone has sent twice by itself is simply saved',
    [['type', 'Б'], ['save'], ['answer', 'twice'], ['change', { signed: true }], ['answer', 'ok']],
    { stored: { post_text: 'Б', signed: true }, named: [1, 2], isUnsaved: false, told: [] },
  ],
  [
    'what was typed during a save is still unsaved after it',
    [['type', 'Б'], ['save'], ['type', 'БВ'], ['answer', 'ok']],
    { stored: { post_text: 'Б' }, named: [1], text: 'БВ', isUnsaved: true },
  ],
  [
    'an edit that met a newer version waits for the choice, with all that followed it',
    [
      ['type', 'Б'],
      ['other', { text: 'Чужое' }],
      ['change', { signed: true }],
      ['save'],
      ['answer', 'ok'],
    ],
    {
      stored: { post_text: 'Чужое', signed: false },
      named: [1],
      shown: { post_text: 'Б', signed: true },
      text: 'Б',
      isUnsaved: true,
      conflict: CONFLICT,
    },
  ],
  [
    'own edits win where they touch the newer version, and nowhere else',
    [
      ['type', 'Б'],
      ['other', { text: 'Чужое', copyright: 'Чужой' }],
      ['save'],
      ['answer', 'ok'],
      ['keep'],
      ['answer', 'ok'],
    ],
    {
      stored: { post_text: 'Б', copyright: 'Чужой' },
      named: [1, 2],
      text: 'Б',
      isUnsaved: false,
      conflict: undefined,
    },
  ],
  [
    'own edits take no poll along to the community that somebody has moved the post to',
    [
      ['other', { target_group: '2' }],
      ['change', { attachments: [poll, photo] }],
      ['answer', 'ok'],
      ['keep'],
      ['answer', 'ok'],
    ],
    {
      stored: { target_group: '2', post_attachments: [photo] },
      named: [1, 2],
      shown: { post_attachments: [photo] },
      isUnsaved: false,
      told: ['Опрос откреплён — создан в прежней группе'],
    },
  ],
  [
    'nor does a poll that is not saved yet, when another edit meets the move',
    [
      ['attach', poll],
      ['other', { target_group: '2' }],
      ['change', { signed: true }],
      ['answer', 'ok'],
      ['keep'],
      ['answer', 'ok'],
    ],
    {
      stored: { target_group: '2', signed: true },
      named: [1, 2],
      isUnsaved: false,
      told: ['Опрос откреплён — создан в прежней группе'],
    },
  ],
  [
    'a second conflict and a lost connection leave the choice open',
    [
      ['type', 'Б'],
      ['other', { text: 'Чужое' }],
      ['save'],
      ['answer', 'ok'],
      ['other', { text: 'Ещё' }],
      ['keep'],
      ['answer', 'ok'],
      ['keep'],
      ['answer', 'offline'],
    ],
    {
      stored: { post_text: 'Ещё' },
      named: [1, 2, 3],
      text: 'Б',
      conflict: CONFLICT,
      told: [OFFLINE],
    },
  ],
  [
    'a post deleted behind the question ends it, and its text is in the clipboard',
    [['type', 'Б'], ['other', { text: 'Чужое' }], ['save'], ['answer', 'ok'], ['delete'], ['keep']],
    {
      stored: { post_text: 'Чужое' },
      named: [1],
      text: 'Б',
      isUnsaved: true,
      conflict: undefined,
      told: ['Пост удалили. Ваш текст скопирован: вставьте его в новый пост'],
      clipboard: 'Б',
    },
  ],
  [
    'the newer version takes the place of the edits, whose text is in the clipboard',
    [
      ['type', 'Б'],
      ['change', { signed: true }],
      ['other', { text: 'Чужое' }],
      ['answer', 'ok'],
      ['view'],
      ['type', 'Чужое и моё'],
      ['save'],
      ['answer', 'ok'],
    ],
    {
      stored: { post_text: 'Чужое и моё', signed: false },
      named: [1, 2],
      isUnsaved: false,
      told: ['Ваш текст скопирован'],
      clipboard: 'Б',
    },
  ],
  [
    'a field that was left for the choice does not ask about the edits once more',
    [
      ['type', 'Б'],
      ['other', { text: 'Чужое' }],
      ['save'],
      ['answer', 'ok'],
      ['change', { copyright: 'Мой' }],
      ['view'],
      ['answer', 'ok'],
    ],
    {
      stored: { post_text: 'Чужое', copyright: null },
      named: [1, 1],
      text: 'Чужое',
      isUnsaved: false,
      conflict: undefined,
    },
  ],
  [
    'an option changed again behind the question, and refused, is chosen as it was pressed last',
    [
      ['change', { signed: true }],
      ['other', { text: 'Чужое' }],
      ['answer', 'ok'],
      ['change', { signed: false }],
      ['answer', 'refused'],
      ['keep'],
      ['answer', 'ok'],
    ],
    { stored: { post_text: 'Чужое', signed: false }, named: [1, 1, 2], isUnsaved: false },
  ],
  [
    'a choice put off comes again with the next save',
    [
      ['type', 'Б'],
      ['other', { text: 'Чужое' }],
      ['save'],
      ['answer', 'ok'],
      ['cancel'],
      ['reload'],
      ['save'],
      ['answer', 'ok'],
    ],
    { stored: { post_text: 'Чужое' }, named: [1, 1], text: 'Б', conflict: CONFLICT },
  ],
  [
    'whoever has changed nothing sees the newer version and goes on from it',
    [['other', { text: 'Чужое' }], ['reload'], ['change', { signed: true }], ['answer', 'ok']],
    { stored: { post_text: 'Чужое', signed: true }, named: [2], text: 'Чужое', isUnsaved: false },
  ],
  [
    'whoever has typed keeps his text, and does not pass over the newer version',
    [['type', 'Б'], ['other', { text: 'Чужое' }], ['reload'], ['save'], ['answer', 'ok']],
    { stored: { post_text: 'Чужое' }, named: [1], text: 'Б', conflict: CONFLICT },
  ],
  [
    'a move to another community that failed is not made by a later save',
    [['move', '2'], ['answer', 'refused'], ['type', 'Б'], ['save'], ['answer', 'ok']],
    {
      stored: { post_text: 'Б', target_group: '1' },
      named: [1, 1],
      isUnsaved: false,
      told: ['Слишком длинно', 'Правки сохранены'],
      takenBack: [],
    },
  ],
  [
    'a move that met a newer version shows that version',
    [
      ['other', { text: 'Чужое' }],
      ['move', '2'],
      ['answer', 'ok'],
    ],
    { stored: { target_group: '1' }, named: [1], text: 'Чужое', isUnsaved: false },
  ],
  [
    'what was on its way when the editor closed is still sent, and a conflict told',
    [
      ['change', { signed: true }],
      ['change', { mute_notifications: true }],
      ['leave'],
      ['answer', 'ok'],
      ['other', { text: 'Чужое' }],
      ['answer', 'ok'],
    ],
    {
      stored: { signed: true, mute_notifications: false },
      named: [1, 2],
      told: ['Запись изменил другой человек — последние правки не сохранены'],
    },
  ],
];

test.each(table)('%s', async (_name, steps, expected) => {
  expect(await play(steps)).toMatchObject(expected);
});

test('edits whose text the clipboard refuses stay for the choice', async () => {
  // False stands for a clipboard that did not take the text. Dropping the edits after that would
  // lose the user's words, so the conflict has to stay open.
  const refusal = jest.spyOn(Clipboard, 'setStringAsync').mockResolvedValue(false);
  const outcome = await play([
    ['type', 'Б'],
    ['other', { text: 'Чужое' }],
    ['save'],
    ['answer', 'ok'],
    ['view'],
  ]);
  // Restored before the expectations, so that a failing one doesn't leave the mock to later tests.
  refusal.mockRestore();
  expect(outcome).toMatchObject({ text: 'Б', isUnsaved: true, conflict: CONFLICT });
  expect(outcome.told).toEqual(['Не удалось скопировать ваш текст. Правки остались в редакторе']);
});

test('a time that has passed since its save failed is not sent, nor keeps the text back', async () => {
  const { session, named, waiting, getStored } = openPost();
  const told: string[] = [];
  onToast(({ message }) => told.push(message));
  const { draft } = session.store.getState();
  const now = Date.now();
  const soon = new Date(now + 3_600_000).toISOString();
  draft.change({ timer: toTimer(soon) });
  draft.text.edit('Б');
  // The save can't be awaited before its request is answered, so it is started, answered and only
  // then awaited. `?.` covers a save that is stopped before it sends anything.
  const save = async (answer: Answer, maySchedule?: boolean) => {
    const saved = session.save(maySchedule);
    await settle();
    waiting.shift()?.(answer);
    await saved;
  };

  await save('offline');
  // The timer is one hour ahead and the clock jumps two, so the chosen time is now one hour past.
  const clock = jest.spyOn(Date, 'now').mockReturnValue(now + 7_200_000);
  await save('ok');
  expect(told).toEqual([OFFLINE, PAST_SCHEDULE_ERROR]);
  // Still one request: the second save ended at the check of the time, before it reached the
  // queue. This has to be checked before the third save, which does send.
  expect(named).toEqual([1]);

  // Whoever may no longer set a time.
  await save('ok', false);
  // Without the right to schedule, `save` removes the time from the changes. The check then has no
  // moment to object to, and the text gets through.
  expect(getStored()).toMatchObject({ post_text: 'Б', scheduled_at: null });
  clock.mockRestore();
});

test('edits outlive the end of the app, and meet what others have done since', async () => {
  const { session, store, getStored } = openPost();
  session.store.getState().draft.text.edit('Б');
  session.store.setState({ series: 'каждый день' });
  // Writes the edits to the device now instead of waiting for the autosave, as if the app ended
  // right after.
  session.media.flush();
  const newer = store({ signed: true, text: 'Чужое' });

  // Starts from the post at revision 2, while the draft on the device is based on revision 1.
  const next = createEditSession(getStored(), place);
  next.open({
    ...noPublication,
    getFresh: async () => newer,
    // No request may succeed here. The restored edits must name the revision they were based on
    // and get the 409; naming the newer one would mean writing over somebody else's text unasked,
    // which fails with a plain error and opens no conflict.
    update: ({ rev }) =>
      Promise.reject(
        rev === newer.edit_rev
          ? new Error('Чужое затёрто')
          : httpError(409, CONFLICT, { 'x-team-error': 'version_conflict' }),
      ),
  });
  await next.restore();
  expect(next.store.getState()).toMatchObject({ series: 'каждый день' });
  expect(next.store.getState().draft.text.read()).toBe('Б');
  await next.save();
  expect(next.store.getState().edit.conflict).toMatchObject({ patch: { text: 'Б' } });

  next.discard();
  // `discard` takes effect when an editor closes, so one is opened and closed at once. A third
  // session must then find nothing to restore.
  next.open({ ...noPublication, getFresh: async () => newer, update: async () => newer })();
  const last = createEditSession(getStored(), place);
  await last.restore();
  expect(last.isUnsaved()).toBe(false);
});

test('edits that a post did go out with are not called missing', async () => {
  const { session, store, getStored } = openPost();
  session.store.getState().draft.text.edit('Б');
  await session.media.flush();
  // Somebody publishes the post with the very text that the draft holds, so replacing the edits by
  // the published version loses nothing worth telling.
  store({ text: 'Б', status: 'sent' } as GarageUpdate);
  const told: string[] = [];
  onToast(({ message }) => told.push(message));
  await createEditSession(getStored(), place).restore();
  expect(told).toEqual([]);
});

test('a post opened while the list was ahead of the service follows when that change fails', () => {
  // The early value belongs to the state the session starts from and is no edit of the user, so
  // the stored post may replace it.
  const { session, getStored } = openPost({ copyright: 'Из списка' });
  session.receive(getStored());
  expect(session.getItem().copyright).toBeNull();
  expect(session.isUnsaved()).toBe(false);
});

describe('the story of a post', () => {
  const [first, second] = ['/a.jpg', '/b.jpg'].map((url) => ({ type: 'photo', url }) as const);
  const told: string[] = [];

  async function openStory() {
    const post = openPost();
    const { session } = post;
    // The array is shared by the tests of this block, so it is emptied in place.
    told.length = 0;
    onToast(({ message }) => told.push(message));
    // Waits before answering, so that the request has been sent, and again after it, so that the
    // reply has been taken in.
    const answer = async (answer: Answer = 'ok') => {
      await settle();
      post.waiting.shift()?.(answer);
      await settle();
    };
    const getDraft = () => session.store.getState().draft.store.getState();
    // `changeStory` only starts the debounce; `saveFields` cancels that timer and sends at once,
    // which spares the tests a real wait.
    const type = (story_title: string | null) => {
      session.changeStory({ ...getDraft().story, story_title });
      session.saveFields();
    };
    const story = { story_enabled: true, story_photo_url: '/b.jpg' };
    void session.change({ attachments: [first, second], ...story } as GarageUpdate);
    // Each test thus begins with an idle queue and a stored story that shows the second of two
    // photos.
    await answer();
    return { ...post, answer, type, getDraft };
  }

  test('shows no photo that the post has lost, and goes with the last one', async () => {
    const { session, answer, getStored } = await openStory();
    const { draft } = session.store.getState();
    // Removes the photo that the story shows while another remains: the link to it is cleared, but
    // the story stays enabled and no toast appears. The only notice comes when the last photo
    // goes.
    draft.change({ attachments: [first as never] });
    void session.save();
    await answer();
    expect(getStored()).toMatchObject({ story_photo_url: null, story_enabled: true });
    draft.change({ attachments: [] });
    void session.save();
    await answer();
    expect(getStored()).toMatchObject({ post_attachments: [], story_enabled: false });
    expect(told).toEqual(['История отключена: нет фото']);
  });

  test('keeps what is typed over the echo of older typing, and takes what another device sets', async () => {
    const { session, answer, type, getDraft, getStored, store } = await openStory();
    type('Ярмарка');
    // Typed while the request with the shorter title is still waiting. Its reply brings back
    // 'Ярмарка', which must not replace the longer title in the draft.
    session.changeStory({ ...getDraft().story, story_title: 'Ярмарка мёда' });
    await answer();
    expect(getDraft().story.story_title).toBe('Ярмарка мёда');
    session.saveFields();
    await answer();
    store({ story_title: 'Каток' });
    // By now the longer title is saved and nothing is unsaved, so the value of the other device
    // may enter the draft.
    session.receive(getStored());
    expect(getDraft().story.story_title).toBe('Каток');
  });

  test('a change taken back after its save has failed does not come back', async () => {
    const { session, answer, type, getStored } = await openStory();
    type('Ярмарка');
    await answer('offline');
    // The failed title is still kept for the next save at this point. Clearing the field has to
    // displace it, or the `save` below would merge it in and bring 'Ярмарка' back.
    type(null);
    await answer();
    void session.save();
    await answer();
    expect(getStored().story_title).toBeNull();
    expect(session.isUnsaved()).toBe(false);
  });
});
