import type { PickedFile } from '@/platform/pickedFile';
import type { PostAttachment } from '@/records/postFields';

export const MAX_ATTACHMENTS = 10;
export const FULL_TEXT = `Максимум ${MAX_ATTACHMENTS} вложений`;

export type UploadKind = 'photo' | 'video' | 'doc';

/** A picked file on its way to the service. */
export type MediaUpload = {
  kind: UploadKind;
  file: PickedFile;
  /** Tells equal photos apart from different ones. */
  digest?: string;
  status: 'waiting' | 'running' | 'failed';
  /** From 0 to 1. */
  progress: number;
  error?: string;
  /** The failure was announced elsewhere. */
  isTold?: boolean;
};

/** One place in the grid: an attachment of the post, or an upload that will become one. */
export type MediaCard = { id: string } & (
  | { attachment: PostAttachment; upload?: undefined }
  | { upload: MediaUpload; attachment?: undefined }
);

/** What was chosen at once and is told about at once. */
export type MediaPick = {
  id: string;
  kind: UploadKind;
  cardIds: string[];
  /** Files for which no place was free or that could not be read. */
  leftOut: number;
  error?: string;
};

export type MediaState = {
  cards: MediaCard[];
  picks: MediaPick[];
  /** What this editor has uploaded, by the digest of the file. */
  uploaded: Readonly<Record<string, PostAttachment>>;
  /** Of a picture that is to be added, as far as it is typed; missing while nobody adds one. */
  address?: string;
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
  | {
      type: 'restored';
      uploads: (NewUpload & { kind: UploadKind; place: number })[];
      address?: string;
    }
  | { type: 'addressed'; address?: string }
  | { type: 'added'; id: string; attachment: PostAttachment }
  | { type: 'started'; id: string }
  | { type: 'progressed'; id: string; progress: number }
  | { type: 'uploaded'; id: string; attachment: PostAttachment }
  | { type: 'failed'; id: string; error: string; isTold?: boolean }
  | { type: 'retried'; id: string; pick: string }
  | { type: 'paused' }
  | { type: 'removed'; id: string }
  | { type: 'told'; pick: string };

export function mediaStateOf(attachments: PostAttachment[]): MediaState {
  return { cards: placeAttachments([], attachments), picks: [], uploaded: {} };
}

export function attachmentsOf({ cards }: MediaState): PostAttachment[] {
  return cards.flatMap(({ attachment }) => attachment ?? []);
}

export const freePlaces = ({ cards }: MediaState) => Math.max(0, MAX_ATTACHMENTS - cards.length);

const isGoing = ({ upload }: MediaCard) => upload !== undefined && upload.status !== 'failed';

export const isUploading = ({ cards }: MediaState) => cards.some(isGoing);

export const failedUploads = ({ cards }: MediaState) =>
  cards.filter(({ upload }) => upload?.status === 'failed');

export const hasUnfinished = (state: MediaState) =>
  failedUploads(state).length > 0 || Boolean(state.address?.trim());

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
      for (const { place, kind, id, ...file } of action.uploads) {
        if (!known.has(id)) cards.splice(place, 0, { id, upload: newUpload(kind, file) });
      }
      return { ...state, cards, address: state.address ?? action.address };
    }
    case 'addressed':
      return { ...state, address: action.address };
    case 'added':
      return {
        ...state,
        address: undefined,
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

const newUpload = (kind: UploadKind, file: Omit<NewUpload, 'id'>): MediaUpload => ({
  kind,
  ...file,
  status: 'waiting',
  progress: 0,
});

function changeUpload(state: MediaState, id: string, change: Partial<MediaUpload>): MediaState {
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
  if (attachmentsOf(state).length >= MAX_ATTACHMENTS) {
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
      const card = uploaded ? { id, attachment: uploaded } : { id, upload: newUpload(kind, file) };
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
