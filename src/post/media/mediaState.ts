import type { PollForm } from '@/drafts/media/pollForm';
import {
  hasTyped,
  type MediaForms,
  type MediaSource,
  type UploadKind,
} from '@/drafts/media/unfinishedMedia';
import type { PickedFile } from '@/platform/files/pickedFile';
import type { PostAttachment } from '@/records/posts/postFields';

export const MAX_ATTACHMENTS = 10;
export const FULL_TEXT = `Максимум ${MAX_ATTACHMENTS} вложений`;

type UploadState = {
  status: 'waiting' | 'running' | 'failed';
  /** From 0 to 1. */
  progress: number;
  error?: string;
  /** The failure was announced elsewhere. */
  isTold?: boolean;
};

/** A picked file or a poll on its way to the service. */
export type MediaUpload = MediaSource & UploadState;

/** One place in the grid: an attachment of the post, or an upload that will become one. */
export type MediaCard = { id: string } & (
  | { attachment: PostAttachment; upload?: undefined }
  | { upload: MediaUpload; attachment?: undefined }
);

/** What was chosen at once and is told about at once. */
export type MediaPick = {
  id: string;
  kind: MediaSource['kind'];
  cardIds: string[];
  /** Files for which no place was free or that could not be read. */
  leftOut: number;
  error?: string;
};

export type MediaState = MediaForms & {
  /** How many attachments there can be. */
  max: number;
  cards: MediaCard[];
  picks: MediaPick[];
  /** What this editor has uploaded, by the digest of the file. */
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
      unreadable?: number;
      error?: string;
    }
  | { type: 'asked'; id: string; pick: string; poll: PollForm }
  | {
      type: 'restored';
      uploads: (MediaSource & { id: string; position: number })[];
      forms: MediaForms;
    }
  | { type: 'typed'; forms: MediaForms }
  | { type: 'added'; id: string; attachment: PostAttachment }
  | { type: 'started'; id: string }
  | { type: 'progressed'; id: string; progress: number }
  | { type: 'uploaded'; id: string; attachment: PostAttachment }
  | { type: 'failed'; id: string; error: string; isTold?: boolean }
  | { type: 'retried'; id: string; pick: string }
  | { type: 'paused' }
  | { type: 'removed'; id: string }
  | { type: 'told'; pick: string };

export function mediaStateOf(attachments: PostAttachment[], max = MAX_ATTACHMENTS): MediaState {
  return { max, cards: placeAttachments([], attachments), picks: [], uploaded: {} };
}

export function attachmentsOf({ cards }: MediaState): PostAttachment[] {
  return cards.flatMap(({ attachment }) => attachment ?? []);
}

export const freePlaces = ({ max, cards }: MediaState) => Math.max(0, max - cards.length);

/** How the user knows what is on its way. */
export const nameOf = (upload?: MediaUpload) =>
  upload?.kind === 'poll' ? upload.poll.question : upload?.file.name;

const isGoing = ({ upload }: MediaCard) => upload !== undefined && upload.status !== 'failed';

export const isUploading = ({ cards }: MediaState) => cards.some(isGoing);

export const failedUploads = ({ cards }: MediaState) =>
  cards.filter(({ upload }) => upload?.status === 'failed');

export const hasUnfinished = (state: MediaState) =>
  failedUploads(state).length > 0 || hasTyped(state);

const failedPoll = (state: MediaState) =>
  failedUploads(state).find(({ upload }) => upload?.kind === 'poll');

/** What was typed for the poll that could not be made. */
export function failedPollForm(state: MediaState): PollForm | undefined {
  const upload = failedPoll(state)?.upload;
  return upload?.kind === 'poll' ? upload.poll : undefined;
}

/** VK takes one poll and one product a post. */
export function hasPlaceFor(state: MediaState, type: 'poll' | 'market'): boolean {
  if (type === 'poll' && failedPoll(state)) return true;
  const isThere = state.cards.some((card) => (card.attachment?.type ?? card.upload?.kind) === type);
  return !isThere && freePlaces(state) > 0;
}

/** How far a pick has come; a card that the user removed counts no longer. */
export function pickProgress({ cards }: MediaState, { cardIds, leftOut }: MediaPick) {
  const own = cards.filter(({ id }) => cardIds.includes(id));
  return {
    loaded: own.filter(({ attachment }) => attachment).length,
    total: own.length + leftOut,
    isOver: !own.some(isGoing),
    failure: own.find(({ upload }) => upload?.status === 'failed')?.upload,
  };
}

export function mediaReducer(state: MediaState, action: MediaAction): MediaState {
  switch (action.type) {
    case 'received':
      return { ...state, cards: placeAttachments(state.cards, action.attachments) };
    case 'picked':
      return takePick(state, action);
    case 'restored': {
      const known = new Set(state.cards.map(({ id }) => id));
      const cards = [...state.cards];
      for (const { position, id, ...source } of action.uploads) {
        if (!known.has(id)) cards.splice(position, 0, { id, upload: newUpload(source) });
      }
      return { ...action.forms, ...state, cards };
    }
    case 'asked':
      return askForPoll(state, action);
    case 'typed':
      return { ...state, ...action.forms };
    case 'added':
      return {
        ...state,
        cards: [...state.cards, { id: action.id, attachment: action.attachment }],
      };
    case 'started':
      return changeUpload(state, action.id, { status: 'running', progress: 0, error: undefined });
    case 'progressed':
      return changeUpload(state, action.id, { progress: action.progress });
    case 'failed':
      return changeUpload(state, action.id, {
        status: 'failed',
        error: action.error,
        isTold: action.isTold,
      });
    case 'uploaded':
      return finishUpload(state, action.id, action.attachment);
    case 'retried':
      return retry(state, action.id, action.pick);
    case 'paused':
      return state.cards
        .filter(({ upload }) => upload?.status === 'running')
        .reduce((now, { id }) => changeUpload(now, id, { status: 'waiting', progress: 0 }), state);
    case 'removed':
      return { ...state, cards: state.cards.filter(({ id }) => id !== action.id) };
    case 'told':
      return { ...state, picks: state.picks.filter(({ id }) => id !== action.pick) };
  }
}

const newUpload = (source: MediaSource): MediaUpload => ({
  ...source,
  status: 'waiting',
  progress: 0,
});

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
  if (attachmentsOf(state).length >= state.max) {
    const error = FULL_TEXT;
    return { ...changeUpload(state, id, { status: 'failed', error }), uploaded };
  }
  const cards = state.cards.map((each) => (each === card ? { id, attachment } : each));
  return { ...state, cards, uploaded };
}

function retry(state: MediaState, id: string, pick: string): MediaState {
  const kind = state.cards.find((card) => card.id === id)?.upload?.kind;
  if (!kind) return state;
  const next = changeUpload(state, id, { status: 'waiting', progress: 0, error: undefined });
  if (state.picks.some(({ cardIds }) => cardIds.includes(id))) return next;
  return { ...next, picks: [...next.picks, { id: pick, kind, cardIds: [id], leftOut: 0 }] };
}

/** A poll written anew stands where the one that failed stood. */
function askForPoll(
  state: MediaState,
  { id, pick, poll }: Extract<MediaAction, { type: 'asked' }>,
): MediaState {
  const card: MediaCard = { id, upload: newUpload({ kind: 'poll', poll }) };
  const failed = failedPoll(state);
  const cards = failed
    ? state.cards.map((each) => (each === failed ? card : each))
    : [...state.cards, card];
  const told: MediaPick = { id: pick, kind: 'poll', cardIds: [id], leftOut: 0 };
  return { ...state, cards, poll: undefined, picks: [...state.picks, told] };
}

function takePick(
  state: MediaState,
  { pick, kind, files, unreadable = 0, error }: Extract<MediaAction, { type: 'picked' }>,
): MediaState {
  let next = state;
  let leftOut = unreadable;
  const cardIds = new Set<string>();
  for (const { id, ...file } of files) {
    const uploaded = file.digest ? state.uploaded[file.digest] : undefined;
    const standing = next.cards.find(({ attachment, upload }) =>
      upload
        ? file.digest !== undefined && upload.digest === file.digest
        : uploaded !== undefined && sameAttachment(attachment, uploaded),
    );
    if (standing) {
      cardIds.add(standing.id);
      // Choosing a photo again whose upload failed asks for another try.
      if (standing.upload?.status === 'failed') {
        next = changeUpload(next, standing.id, { status: 'waiting', error: undefined });
      }
    } else if (freePlaces(next) === 0) {
      leftOut += 1;
    } else {
      const card = uploaded
        ? { id, attachment: uploaded }
        : { id, upload: newUpload({ kind, ...file }) };
      next = { ...next, cards: [...next.cards, card] };
      cardIds.add(id);
    }
  }
  const told = { id: pick, kind, cardIds: [...cardIds], leftOut, error };
  return { ...next, picks: [...next.picks, told] };
}

const sameAttachment = (a: PostAttachment, b: PostAttachment) =>
  a === b || (a.type === b.type && a.url === b.url && a.vk_ref === b.vk_ref);

/** Takes over the owner's list; uploads stay behind the card that they stood behind. */
function placeAttachments(cards: MediaCard[], attachments: PostAttachment[]): MediaCard[] {
  const left = cards.filter(({ attachment }) => attachment);
  const ids = new Set(cards.map(({ id }) => id));
  const newId = () => {
    let number = ids.size;
    while (ids.has(`${number}`)) number += 1;
    ids.add(`${number}`);
    return `${number}`;
  };
  const placed: MediaCard[] = attachments.map((attachment) => {
    const same = (card: MediaCard) =>
      card.attachment !== undefined && sameAttachment(card.attachment, attachment);
    const at = left.findIndex(same);
    const id = at < 0 ? newId() : (left.splice(at, 1)[0] as MediaCard).id;
    return { id, attachment };
  });
  const isPlaced = (id: string) => placed.some((card) => card.id === id);
  const hadPlaced = cards.some(({ id }) => isPlaced(id));
  cards.forEach((card, index) => {
    if (!card.upload) return;
    const before = cards.slice(0, index).findLast(({ id }) => isPlaced(id));
    const end = hadPlaced ? 0 : placed.length;
    const at = before ? placed.findIndex(({ id }) => id === before.id) + 1 : end;
    placed.splice(at, 0, card);
  });
  return placed;
}
