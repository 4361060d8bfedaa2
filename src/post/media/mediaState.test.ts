import type { PostAttachment } from '@/records/posts/postFields';
import {
  createMediaState,
  getAttachments,
  type MediaAction,
  type MediaState,
  mediaReducer,
  omitAttachments,
  pickProgress,
} from './mediaState';

const photo = (url: string): PostAttachment => ({ type: 'photo', url });
const file = (id: string, digest = id) => ({ id, digest, file: { uri: id } });
const pick = (...files: ReturnType<typeof file>[]): MediaAction => ({
  type: 'picked',
  pick: 'pick',
  kind: 'photo',
  files,
});
const uploaded = (id: string): MediaAction => ({ type: 'uploaded', id, attachment: photo(id) });
const run = (state: MediaState, ...actions: MediaAction[]) => actions.reduce(mediaReducer, state);
const look = ({ cards }: MediaState) =>
  cards.map(({ attachment, upload }) => attachment?.url ?? `${upload?.file?.uri}…`).join(' ');

const poll: PostAttachment = { type: 'poll', vk_ref: 'poll-1_2' };
const photos = (count: number) => Array.from({ length: count }, (_, at) => photo(`old${at}`));

test.each<[string, MediaState, MediaAction[], string]>([
  [
    'uploads that end out of order keep the order of choosing',
    createMediaState([]),
    [pick(file('a'), file('b'), file('c')), uploaded('c'), uploaded('a')],
    'a b… c',
  ],
  [
    'what the owner adds meanwhile stands behind, with the uploads in their places',
    createMediaState([photo('1')]),
    [pick(file('a')), { type: 'received', attachments: [photo('1'), photo('2')] }],
    '1 a… 2',
  ],
  [
    'a replaced list leaves the uploads alone',
    createMediaState([photo('1')]),
    [pick(file('a')), { type: 'received', attachments: [photo('9')] }],
    '9 a…',
  ],
  [
    'a removed upload does not come back with its answer',
    createMediaState([]),
    [pick(file('a'), file('b')), { type: 'removed', id: 'a' }, uploaded('a')],
    'b…',
  ],
  [
    'a photo chosen again that was removed needs no upload',
    createMediaState([]),
    [pick(file('a')), uploaded('a'), { type: 'removed', id: 'a' }, pick(file('b', 'a'))],
    'a',
  ],
  [
    'an interrupted upload comes back in its place, once',
    createMediaState([photo('1'), photo('2')]),
    [
      { type: 'restored', uploads: [{ ...file('a'), kind: 'photo', position: 1 }], forms: {} },
      { type: 'restored', uploads: [{ ...file('a'), kind: 'photo', position: 1 }], forms: {} },
    ],
    '1 a… 2',
  ],
])('%s', (_, state, actions, expected) => {
  expect(look(run(state, ...actions))).toBe(expected);
});

test.each<[string, MediaState, MediaAction, { loaded: number; total: number; cards: number }]>([
  [
    'the same photo twice in one pick counts once',
    createMediaState([]),
    pick(file('a'), file('b', 'a')),
    { loaded: 0, total: 1, cards: 1 },
  ],
  [
    'photos beyond the tenth place are left out but counted',
    createMediaState(photos(8)),
    pick(file('a'), file('b'), file('c')),
    { loaded: 0, total: 3, cards: 10 },
  ],
  [
    'a photo that stands there already counts as loaded',
    run(createMediaState([]), pick(file('a')), uploaded('a'), { type: 'reported', pick: 'pick' }),
    pick(file('b', 'a')),
    { loaded: 1, total: 1, cards: 1 },
  ],
])('%s', (_, before, action, { cards, ...progress }) => {
  const state = mediaReducer(before, action);
  expect(state.cards).toHaveLength(cards);
  expect(pickProgress(state, state.picks[0] as never)).toMatchObject(progress);
});

test('an upload that finds the post full waits for a free place', () => {
  const full = [...photos(9), poll];
  const state = run(
    createMediaState(photos(9)),
    pick(file('a')),
    { type: 'received', attachments: full },
    uploaded('a'),
  );
  expect(getAttachments(state)).toEqual(full);
  expect(state.cards.find(({ id }) => id === 'a')?.upload).toMatchObject({
    status: 'failed',
    error: 'Максимум 10 вложений',
  });
});

test('a poll that finds another one in the post waits until that is removed', () => {
  const form = { question: '?', answers: ['1', '2'], isAnonymous: true, isMultiple: false };
  const state = run(
    createMediaState([]),
    { type: 'pollAdded', id: 'a', pick: 'pick', poll: { ...form, lastDay: null } },
    { type: 'received', attachments: [poll] },
    { type: 'uploaded', id: 'a', attachment: { type: 'poll', vk_ref: 'poll-1_3' } },
  );
  expect(getAttachments(state)).toEqual([poll]);
  expect(state.cards.find(({ id }) => id === 'a')?.upload?.status).toBe('failed');
});

test('an attachment with another access key is the same one', () => {
  const withKey = (key: string) => ({ ...photo(key), vk_ref: `photo-1_2_${key}` });
  expect(omitAttachments([withKey('old'), poll], [withKey('new')])).toEqual([poll]);
});
