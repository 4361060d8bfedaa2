/*
 * Checks the rules that judge a draft before it is sent and read the service's reply afterwards.
 * The reply cases start from one stored item with no publication and override single fields, so
 * each shows what one change does to the outcome. The draft cases put a value at the edge of what
 * is accepted and then step over it.
 */
import { newDraft } from '../draft/composerDraft';
import { draftProblem, publicationDelay, readSaveReply } from './saveRules';

/**
 * On its own this means stored but not published: one item, no post ids, no errors. The revision
 * is looked up by the item's id, hence the key "a".
 */
const reply = {
  garage_item_ids: ['a'],
  garage_item_revisions: { a: 3 },
  publish_errors: [],
  publish_warnings: [],
  vk_post_ids: [],
  stories: [],
};
/**
 * A failure without error or hint, for which the reader has to supply a text of its own.
 */
const story = { group_id: '1', ok: false, error: null, hint: null, code: null } as never;
const item = { id: 'a', revision: 3 };
/**
 * The humanized form of this error equals MAYBE_PUBLISHED_TEXT, which switches the message from a
 * plain refusal to "Возможно".
 */
const timedOut = 'HTTPSConnectionPool(host=api.vk.com): Read timed out';

// Each row holds a name, the changes to the reply, whether publishing was immediate, and the part
// of the outcome that matters.
test.each<[string, Partial<typeof reply>, boolean, object]>([
  ['saved', {}, false, { kind: 'saved', item }],
  ['nothing was made, so nothing is saved', { garage_item_ids: [] }, false, { kind: 'failed' }],
  ['published', { vk_post_ids: [7] as never }, true, { kind: 'published', storyFailure: '' }],
  [
    'VK refuses: the post waits in the garage',
    { publish_errors: ['Нет прав'] as never },
    true,
    { kind: 'refused', item, message: expect.stringMatching(/^Не ушло в VK: Нет прав/) },
  ],
  [
    'VK refuses without a word',
    { publish_errors: [''] as never },
    true,
    { kind: 'refused', item, message: expect.stringMatching(/^Не ушло в VK: неизвестная ошибка/) },
  ],
  [
    'VK gives no answer: the post may be out',
    { publish_errors: [timedOut] as never },
    true,
    {
      kind: 'refused',
      item,
      message: expect.stringMatching(/^Возможно, не ушло во ВКонтакте: .*мог выйти/),
    },
  ],
  [
    'VK refuses and nothing was made',
    { publish_errors: ['Нет прав'] as never, garage_item_ids: [] },
    true,
    { kind: 'failed', message: 'Не ушло в VK: Нет прав' },
  ],
  [
    'out in spite of an error; a story that failed without a word is told too',
    {
      publish_errors: ['Одна группа не приняла'] as never,
      vk_post_ids: [7] as never,
      stories: [story, { ...(story as object), error: 'Нет прав', hint: 'Войдите' }] as never,
    },
    true,
    { kind: 'published', storyFailure: 'Неизвестная ошибка\n\nНет прав\nВойдите' },
  ],
])('%s', (_name, changes, immediate, expected) => {
  // An empty `sent` stands for an ordinary post, neither an ad nor a story alone. Only the listed
  // fields are compared, so a row may leave out the message.
  expect(readSaveReply({ ...reply, ...changes }, { immediate, sent: {} })).toMatchObject(expected);
});

test('a refused story without a post is never told as published', () => {
  const stories = [{ ...(story as object), error: 'Нет прав' }] as never;
  const sent = { immediate: true, sent: { story_only: true } };
  // Without an item there is nothing to resend from the garage, so the kind is "failed" and the
  // reason goes into the message itself.
  expect(readSaveReply({ ...reply, stories, garage_item_ids: [] }, sent)).toEqual({
    kind: 'failed',
    message: 'История не вышла: Нет прав',
  });
  expect(readSaveReply({ ...reply, stories }, sent)).toMatchObject({ kind: 'refused', item });
  // Not everything went well, but the story is out.
  const noted = { stories: [{ ...(story as object), ok: true }], publish_errors: ['Без ссылки'] };
  // For a story alone, an entry with `ok` decides: the check of publish errors against post ids is
  // skipped, though `vk_post_ids` is empty here.
  expect(readSaveReply({ ...reply, ...(noted as object) }, sent)).toMatchObject({
    kind: 'published',
  });
  // VK may have published it, so a retry could send a second one.
  const silence = { publish_errors: [timedOut] as never, garage_item_ids: [] };
  // `stories` is empty in this reply, so the reason comes from the first publish error.
  expect(readSaveReply({ ...reply, ...silence }, sent)).toMatchObject({
    message: expect.stringMatching(/^Неизвестно, вышла ли история/),
  });
});

test('a source that the service would refuse is named', () => {
  // The part before the repeated letter has 20 characters, which makes 2048 in all and still
  // passes; one more letter makes 2049.
  const address = `https://example.com/${'а'.repeat(2028)}`;
  expect(draftProblem('Ярмарка', { ...newDraft(), sourceUrl: address })).toBeNull();
  expect(draftProblem('Ярмарка', { ...newDraft(), sourceUrl: `${address}а` })).toMatch(/адрес/);
  expect(draftProblem('Ярмарка', { ...newDraft(), sourceText: 'а'.repeat(513) })).toMatch(/строка/);
});

test('a text has to leave room for the line with its source', () => {
  // The text fits alone, as the case without a source shows. The line for this address and author
  // takes it 9 characters over, while the shorter line of the user's own fits.
  const draft = { ...newDraft(), sourceUrl: 'https://vk.com/wall-1_2', authorName: 'Город' };
  const text = 'а'.repeat(16_350);
  expect(draftProblem(text, draft)).toMatch(
    /вместе с источником слишком длинный: уберите 9 знаков/,
  );
  expect(draftProblem(text, { ...draft, sourceText: 'Из Города' })).toBeNull();
  expect(draftProblem(text, { ...draft, includeSource: false })).toBeNull();
});

test('a wrong address of a story’s button matters only where there are such buttons', () => {
  const draft = newDraft();
  const changes = { story_enabled: true, story_only: true, story_link_url: 'example.com' };
  const story = { ...draft.editorOptions.story, ...changes };
  const attachments = [{ type: 'photo' as const, url: 'https://example.com/fair.jpg' }];
  const editorOptions = { ...draft.editorOptions, story };
  // Null means that support for buttons is unknown, and the address is checked then as well; only
  // false lifts the check.
  const findProblem = (story_link_supported: boolean | null) =>
    draftProblem(
      'Ярмарка',
      { ...draft, attachments, editorOptions },
      { group_id: '1', display_name: 'Город', story_link_supported },
    );
  expect(findProblem(null)).toMatch(/^Кнопка истории/);
  expect(findProblem(false)).toBeNull();
});

test('a timer must lie ahead', () => {
  // Months count from zero, so this is 3 May, 12:00 local time. 13:30 is 90 minutes later, which
  // gives 5400 seconds.
  const now = new Date(2027, 4, 3, 12, 0).getTime();
  const at = (dateStr: string, timeStr: string, moment = now) =>
    publicationDelay({ timerEnabled: true, dateStr, timeStr }, moment);
  expect(at('2027-05-03', '13:30')).toBe(5400);
  // A second that has begun counts whole, or the post would go out a minute early.
  expect(at('2027-05-03', '13:30', now + 600)).toBe(5400);
  // The current minute leaves a delay of 0, which counts as past.
  expect(at('2027-05-03', '12:00')).toEqual({
    problem: 'Это время уже прошло. Выберите другое.',
  });
  // With the timer off the empty date isn't looked at, and 0 is no error.
  expect(publicationDelay({ timerEnabled: false, dateStr: '', timeStr: '' }, now)).toBe(0);
});
