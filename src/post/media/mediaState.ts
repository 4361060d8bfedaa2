import type { PollForm } from '@/drafts/media/pollForm';
import {
  hasTyped,
  type MediaForms,
  type MediaSource,
  type UnfinishedMedia,
  type UploadKind,
} from '@/drafts/media/unfinishedMedia';
import type { PickedFile } from '@/platform/files/pickedFile';
import type { PostAttachment } from '@/records/posts/postFields';
import { removeAccessKey } from '@/vk/wallAttachments';

export const MAX_ATTACHMENTS = 10;
export const FULL_TEXT = `Максимум ${MAX_ATTACHMENTS} вложений`;

type UploadState = {
  status: 'waiting' | 'running' | 'failed';
  /** From 0 to 1; undefined while the service can't be reached. */
  progress: number | undefined;
  error?: string;
  /** The error has been shown, or needs no toast. */
  isReported?: boolean;
};

/** A file that is being uploaded, or a poll that is being created. */
export type MediaUpload = MediaSource & UploadState;

/** A cell of the grid: an attachment of the post, or an upload that will become one. */
export type MediaCard = { id: string } & (
  | { attachment: PostAttachment; upload?: undefined }
  | { upload: MediaUpload; attachment?: undefined }
);

/** Files that were picked together; their outcome is reported in one toast. */
export type MediaPick = {
  id: string;
  kind: MediaSource['kind'];
  cardIds: string[];
  /** How many files did not fit or could not be read. */
  skipped: number;
  error?: string;
};

export type MediaState = MediaForms & {
  /** The maximum number of attachments. */
  max: number;
  cards: MediaCard[];
  picks: MediaPick[];
  /** Cache of this editor's uploads by the file's digest, to upload each photo once. */
  uploaded: Readonly<Record<string, PostAttachment>>;
};

export type NewUpload = { id: string; file: PickedFile; digest?: string };

export type MediaAction =
  | { type: 'received'; attachments: PostAttachment[] }
  | {
      type: 'picked';
      pick: string;
      kind: UploadKind;
      files: NewUpload[];
      /** How many of the picked files are not among `files`. */
      skipped?: number;
      error?: string;
    }
  | { type: 'pollAdded'; id: string; pick: string; poll: PollForm }
  | {
      type: 'restored';
      uploads: (MediaSource & { id: string; position: number })[];
      forms: MediaForms;
    }
  | { type: 'typed'; forms: MediaForms }
  | { type: 'added'; id: string; attachment: PostAttachment }
  | { type: 'progressed'; id: string; progress: number | undefined }
  | { type: 'uploaded'; id: string; attachment: PostAttachment }
  | { type: 'failed'; id: string; error: string; isReported?: boolean }
  | { type: 'retried'; id: string; pick: string }
  | { type: 'paused' }
  | { type: 'removed'; id: string }
  | { type: 'reported'; pick: string };

export function createMediaState(attachments: PostAttachment[], max = MAX_ATTACHMENTS): MediaState {
  return { max, cards: mergeAttachments([], attachments), picks: [], uploaded: {} };
}

export function getAttachments({ cards }: MediaState): PostAttachment[] {
  return cards.flatMap(({ attachment }) => attachment ?? []);
}

export const countFreeSlots = ({ max, cards }: MediaState) => Math.max(0, max - cards.length);

/** A name for the user: the question of a poll, or the file's name. */
export const getUploadName = (upload?: MediaUpload) =>
  upload?.kind === 'poll' ? upload.poll.question : upload?.file.name;

const isPending = ({ upload }: MediaCard) => upload !== undefined && upload.status !== 'failed';

export const isUploading = ({ cards }: MediaState) => cards.some(isPending);

export const failedUploads = ({ cards }: MediaState) =>
  cards.filter(({ upload }) => upload?.status === 'failed');

export const hasUnfinished = (state: MediaState) =>
  failedUploads(state).length > 0 || hasTyped(state);

/** What the draft of the post has to store beside its attachments. */
export function getUnfinished({ cards, address, poll, product }: MediaState): UnfinishedMedia {
  const uploads = cards.flatMap(({ id, upload }, position) => {
    if (!upload) return [];
    const { status, progress, error, isReported, ...source } = upload;
    return { id, position, ...source };
  });
  return { uploads, address, poll, product };
}

const failedPoll = (state: MediaState) =>
  failedUploads(state).find(({ upload }) => upload?.kind === 'poll');

/** The form of the poll that could not be created. */
export function failedPollForm(state: MediaState): PollForm | undefined {
  const upload = failedPoll(state)?.upload;
  return upload?.kind === 'poll' ? upload.poll : undefined;
}

const hasPoll = (state: MediaState) => getAttachments(state).some(({ type }) => type === 'poll');

/** VK allows one poll and one product in a post. */
export function hasSlotFor(state: MediaState, type: 'poll' | 'market'): boolean {
  if (type === 'poll' && failedPoll(state)) return !hasPoll(state);
  const isThere = state.cards.some((card) => (card.attachment?.type ?? card.upload?.kind) === type);
  return !isThere && countFreeSlots(state) > 0;
}

/** The progress of a pick. Cards that the user has removed don't count. */
export function pickProgress({ cards }: MediaState, { cardIds, skipped }: MediaPick) {
  const own = cards.filter(({ id }) => cardIds.includes(id));
  return {
    loaded: own.filter(({ attachment }) => attachment).length,
    total: own.length + skipped,
    isOver: !own.some(isPending),
    failure: own.find(({ upload }) => upload?.status === 'failed')?.upload,
  };
}

export function mediaReducer(state: MediaState, action: MediaAction): MediaState {
  switch (action.type) {
    case 'received':
      return { ...state, cards: mergeAttachments(state.cards, action.attachments) };
    case 'picked':
      return addPick(state, action);
    case 'restored': {
      const known = new Set(state.cards.map(({ id }) => id));
      const cards = [...state.cards];
      for (const { position, id, ...source } of action.uploads) {
        if (!known.has(id)) cards.splice(position, 0, { id, upload: newUpload(source) });
      }
      return { ...action.forms, ...state, cards };
    }
    case 'pollAdded':
      return addPoll(state, action);
    case 'typed':
      return { ...state, ...action.forms };
    case 'added':
      return {
        ...state,
        cards: [...state.cards, { id: action.id, attachment: action.attachment }],
      };
    case 'progressed':
      return changeUpload(state, action.id, { status: 'running', progress: action.progress });
    case 'failed':
      return changeUpload(state, action.id, {
        status: 'failed',
        error: action.error,
        isReported: action.isReported,
      });
    case 'uploaded':
      return finishUpload(state, action.id, action.attachment);
    case 'retried':
      return retry(state, action.id, action.pick);
    case 'paused':
      return state.cards
        .filter(({ upload }) => upload?.status === 'running')
        .reduce((now, { id }) => changeUpload(now, id, WAITING), state);
    case 'removed':
      return { ...state, cards: state.cards.filter(({ id }) => id !== action.id) };
    case 'reported':
      return { ...state, picks: state.picks.filter(({ id }) => id !== action.pick) };
  }
}

const WAITING: UploadState = { status: 'waiting', progress: 0, error: undefined };

const newUpload = (source: MediaSource): MediaUpload => ({ ...source, ...WAITING });

function changeUpload(state: MediaState, id: string, change: Partial<UploadState>): MediaState {
  const cards = state.cards.map((card) =>
    card.id === id && card.upload ? { ...card, upload: { ...card.upload, ...change } } : card,
  );
  return { ...state, cards };
}

function finishUpload(state: MediaState, id: string, attachment: PostAttachment): MediaState {
  const card = state.cards.find((each) => each.id === id);
  if (!card?.upload) return state;
  const { digest } = card.upload;
  const uploaded = digest ? { ...state.uploaded, [digest]: attachment } : state.uploaded;
  const isSecondPoll = attachment.type === 'poll' && hasPoll(state);
  if (getAttachments(state).length >= state.max || isSecondPoll) {
    const error = isSecondPoll ? 'В посте уже есть опрос' : FULL_TEXT;
    return { ...changeUpload(state, id, { status: 'failed', error }), uploaded };
  }
  const cards = state.cards.map((each) => (each === card ? { id, attachment } : each));
  return { ...state, cards, uploaded };
}

/** Repeats the upload with this id, and with it all other files that have failed. */
function retry(state: MediaState, id: string, pick: string): MediaState {
  const failed = failedUploads(state);
  const kind = failed.find((card) => card.id === id)?.upload?.kind;
  if (!kind) return state;
  const retried = failed.filter((card) => card.id === id || card.upload?.kind !== 'poll');
  const next = retried.reduce((now, card) => changeUpload(now, card.id, WAITING), state);
  const cardIds = retried
    .map((card) => card.id)
    .filter((each) => !state.picks.some((open) => open.cardIds.includes(each)));
  if (cardIds.length === 0) return next;
  return { ...next, picks: [...next.picks, { id: pick, kind, cardIds, skipped: 0 }] };
}

/** A corrected poll replaces the card of the failed one. */
function addPoll(
  state: MediaState,
  { id, pick, poll }: Extract<MediaAction, { type: 'pollAdded' }>,
): MediaState {
  const card: MediaCard = { id, upload: newUpload({ kind: 'poll', poll }) };
  const failed = failedPoll(state);
  const cards = failed
    ? state.cards.map((each) => (each === failed ? card : each))
    : [...state.cards, card];
  const newPick: MediaPick = { id: pick, kind: 'poll', cardIds: [id], skipped: 0 };
  return { ...state, cards, poll: undefined, picks: [...state.picks, newPick] };
}

function addPick(
  state: MediaState,
  { pick, kind, files, skipped = 0, error }: Extract<MediaAction, { type: 'picked' }>,
): MediaState {
  let next = state;
  const cardIds = new Set<string>();
  for (const { id, ...file } of files) {
    const uploaded = file.digest ? state.uploaded[file.digest] : undefined;
    const existing = next.cards.find(({ attachment, upload }) =>
      upload
        ? file.digest !== undefined && upload.digest === file.digest
        : uploaded !== undefined && sameAttachment(attachment, uploaded),
    );
    if (existing) {
      cardIds.add(existing.id);
      // Picking a photo again whose upload has failed retries it.
      if (existing.upload?.status === 'failed') next = changeUpload(next, existing.id, WAITING);
    } else if (countFreeSlots(next) === 0) {
      skipped += 1;
    } else {
      const card = uploaded
        ? { id, attachment: uploaded }
        : { id, upload: newUpload({ kind, ...file }) };
      next = { ...next, cards: [...next.cards, card] };
      cardIds.add(id);
    }
  }
  const newPick = { id: pick, kind, cardIds: [...cardIds], skipped, error };
  return { ...next, picks: [...next.picks, newPick] };
}

const getReference = ({ vk_ref }: PostAttachment) => vk_ref && removeAccessKey(vk_ref);

/** VK gives its pictures a new address and access key from time to time, but keeps the rest of their references. */
const sameAttachment = (a: PostAttachment, b: PostAttachment) =>
  a === b ||
  (a.type === b.type && getReference(a) === getReference(b) && (!!a.vk_ref || a.url === b.url));

/** The attachments of a list that the others don't have. */
export const omitAttachments = (list: PostAttachment[], ...others: PostAttachment[][]) =>
  list.filter((each) => !others.flat().some((other) => sameAttachment(each, other)));

/** Merges the host's list with the running uploads, which stay after the same attachment as before. */
function mergeAttachments(cards: MediaCard[], attachments: PostAttachment[]): MediaCard[] {
  const left = new Set(cards);
  const ids = new Set(cards.map(({ id }) => id));
  const newId = () => {
    let number = ids.size;
    while (ids.has(`${number}`)) number += 1;
    ids.add(`${number}`);
    return `${number}`;
  };
  const merged: MediaCard[] = attachments.map((attachment) => {
    const known = [...left].find(
      (card) => card.attachment && sameAttachment(card.attachment, attachment),
    );
    if (known) left.delete(known);
    return { id: known?.id ?? newId(), attachment };
  });
  const findPlace = ({ id }: MediaCard) => merged.findIndex((card) => card.id === id);
  // Uploads that stood first stay first. If the whole list was replaced, they go behind it.
  let place = cards.some((card) => findPlace(card) >= 0) ? 0 : merged.length;
  for (const card of cards) {
    if (card.upload) merged.splice(place++, 0, card);
    else if (findPlace(card) >= 0) place = findPlace(card) + 1;
  }
  return merged;
}
