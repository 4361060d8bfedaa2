import { isCancel } from 'axios';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { toast } from '@/core/toast';
import type { PollForm } from '@/drafts/media/pollForm';
import { type MediaDraft, restoreFileUris, type UploadKind } from '@/drafts/media/unfinishedMedia';
import type { PickedFile } from '@/platform/files/pickedFile';
import { deleteStoredFile, hashFile } from '@/platform/files/storedFile';
import { describeRemovedAttachments } from '@/post/group/groupBoundAttachments';
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { PostAttachment } from '@/records/posts/postFields';
import { createProductMaker } from '../product/createProductMaker';
import type { PostCommunity } from './CommunityApi';
import { copyFile } from './copyFile';
import type { MediaApi } from './MediaApi';
import {
  attachmentsOf,
  FULL_TEXT,
  freePlaces,
  isUploading,
  type MediaAction,
  type MediaPick,
  type MediaUpload,
  mediaReducer,
  mediaStateOf,
  type NewUpload,
  pickProgress,
} from './mediaState';
import { outcomeNotice } from './outcomeNotice';
import { sendUpload } from './sendUpload';

const SIDE_BY_SIDE = 3;
const UNREADABLE = 'Не удалось прочитать фото. Выберите его ещё раз';

/** What the editor around the media wants at the moment. */
export type MediaOwner = {
  api: MediaApi;
  disabled: boolean;
  /** Without it the post gets no polls and goods. */
  community?: PostCommunity;
  /** Without it what is unfinished ends with the editor. */
  keeping?: MediaDraft;
  /** How many attachments there can be; it stays so. */
  max?: number;
  onChange: (attachments: PostAttachment[]) => void;
  onUploadingChange?: (isUploading: boolean) => void;
};

export type MediaUploads = ReturnType<typeof createMediaUploads>;

/** The attachments of one post and the uploads that are to join them. */
export function createMediaUploads(attachments: PostAttachment[], firstOwner: MediaOwner) {
  const session = captureAccountSession();
  const listeners = new Set<() => void>();
  const requests = new Map<string, AbortController>();
  let owner = firstOwner;
  /** Changed by `dispatch`; what follows within its `settle` changes it directly, which tells of all at once. */
  let state = mediaStateOf(attachments, firstOwner.max);
  /** The owner's list as last seen, then those handed out since. */
  let handed = [attachments];
  let isOpen = false;
  /** Files being read, products being made. */
  let busy = 0;
  let toldUploading = false;
  let keptAs = JSON.stringify({ uploads: [] });

  const isCurrent = () => isOpen && isAccountSessionCurrent(session);

  function dispatch(action: MediaAction) {
    const before = attachmentsOf(state);
    state = mediaReducer(state, action);
    const after = attachmentsOf(state);
    const isSame = after.length === before.length && after.every((each, at) => each === before[at]);
    if (!isSame && action.type !== 'received') {
      handed.push(after);
      owner.onChange(after);
    }
    settle();
  }

  /** Draws the consequences of a step: next uploads, the end of a pick, what the owner must know. */
  function settle() {
    for (const pick of state.picks) tellOutcome(pick);
    startWaiting();
    keepUnfinished();
    const isBusy = isOpen && !owner.disabled && (busy > 0 || isUploading(state));
    if (isBusy !== toldUploading) {
      toldUploading = isBusy;
      owner.onUploadingChange?.(isBusy);
    }
    for (const listener of listeners) listener();
  }

  function tellOutcome(pick: MediaPick) {
    if (!pickProgress(state, pick).isOver) return;
    const notice = outcomeNotice(state, pick);
    state = mediaReducer(state, { type: 'told', pick: pick.id });
    if (notice) toast[notice.type](notice.message);
  }

  function startWaiting() {
    if (!isCurrent() || owner.disabled) return;
    const waiting = state.cards.filter(
      ({ upload }) =>
        upload?.status === 'waiting' && (upload.kind !== 'poll' || owner.community?.groupId),
    );
    for (const { id, upload } of waiting.slice(0, SIDE_BY_SIDE - requests.size)) {
      if (upload && !requests.has(id)) void send(id, upload);
    }
  }

  async function send(id: string, upload: MediaUpload) {
    const request = new AbortController();
    const isWanted = () => !request.signal.aborted && isCurrent();
    requests.set(id, request);
    state = mediaReducer(state, { type: 'started', id });
    let outcome: MediaAction;
    try {
      const known = upload.digest ? state.uploaded[upload.digest] : undefined;
      const onProgress = (progress: number) => {
        if (isWanted()) dispatch({ type: 'progressed', id, progress });
      };
      const attachment = await (known ??
        sendUpload(owner, upload, { signal: request.signal, onProgress }));
      outcome = { type: 'uploaded', id, attachment };
    } catch (error) {
      if (isWanted()) console.warn(`MediaEditor: ${upload.kind} upload failed`, messageOf(error));
      outcome = isCancel(error)
        ? { type: 'failed', id, error: 'Загрузка прервана', isTold: true }
        : { type: 'failed', id, error: extractErrorMessage(error) };
    }
    if (requests.get(id) === request) requests.delete(id);
    if (!isWanted()) return;
    dispatch(outcome);
    if (!state.cards.some((card) => card.id === id && card.upload)) forget(id);
  }

  function stop(id: string) {
    requests.get(id)?.abort();
    requests.delete(id);
  }

  /** A poll that is being made for the former community can't come along; its text can. */
  function leaveCommunity() {
    for (const { id, upload } of state.cards) {
      if (upload?.kind !== 'poll' || upload.status !== 'running') continue;
      stop(id);
      const error = describeRemovedAttachments([{ type: 'poll' }]) ?? '';
      dispatch({ type: 'failed', id, error, isTold: true });
      toast.info(error);
    }
  }

  function stopAll() {
    for (const id of [...requests.keys()]) stop(id);
    state = mediaReducer(state, { type: 'paused' });
  }

  function keepUnfinished() {
    if (!owner.keeping || !isCurrent()) return;
    const uploads = state.cards.flatMap(({ id, upload }, position) => {
      if (!upload) return [];
      const { status, progress, error, isTold, ...source } = upload;
      return { id, position, ...source };
    });
    const { address, poll, product } = state;
    const unfinished = { uploads, address, poll, product };
    const asKept = JSON.stringify(unfinished);
    if (asKept === keptAs) return;
    keptAs = asKept;
    owner.keeping.save(unfinished);
  }

  /** Deletes the copy of a file, once the device holds the post that needs it no longer. */
  function forget(id: string) {
    const secured = owner.keeping?.flush() ?? Promise.resolve();
    secured
      .then(() => deleteStoredFile(id))
      .catch((error) => console.warn('MediaEditor: copy stays', messageOf(error)));
  }

  /** Until the end of the work a save would leave something behind. */
  async function whileBusy<Result>(work: () => Promise<Result>): Promise<Result> {
    busy += 1;
    settle();
    try {
      return await work();
    } finally {
      busy -= 1;
      settle();
    }
  }

  const product = createProductMaker({
    form: () => state.product,
    change: (form) => dispatch({ type: 'typed', forms: { product: form } }),
    community: () => owner.community,
    isCurrent,
    flush: async () => owner.keeping?.flush(),
    forget,
  });

  return {
    getState: () => state,
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    dispatch,
    isCurrent,

    open() {
      isOpen = true;
      settle();
    },

    close() {
      stopAll();
      if (!owner.keeping) {
        for (const { id, upload } of state.cards) if (upload) forget(id);
        for (const { id } of state.product?.photos ?? []) forget(id);
      }
      isOpen = false;
      settle();
    },

    /** Takes over the owner's list. One that came from here may arrive after a newer one has left. */
    receive(next: PostAttachment[]) {
      const at = handed.indexOf(next);
      handed = at < 0 ? [next] : handed.slice(at);
      if (at < 0) dispatch({ type: 'received', attachments: next });
    },

    /** Uploads wait while the owner allows no changes. */
    serve(next: MediaOwner) {
      const isToggled = next.disabled !== owner.disabled;
      const before = owner.community?.groupId;
      const isMoved = next.community?.groupId !== before;
      owner = next;
      if (isMoved && before) leaveCommunity();
      if (!isToggled && !isMoved) return;
      if (next.disabled) stopAll();
      settle();
      // VK keeps a product's photos for one community.
      if (isMoved && next.community?.groupId) void product.uploadPhotos();
    },

    /** Goes on with what the editor before has left unfinished. */
    async restore() {
      if (!owner.keeping) return;
      const { uploads, ...forms } = owner.keeping.read();
      if (uploads.length === 0 && Object.values(forms).every((form) => form === undefined)) return;
      const found = await restoreFileUris(uploads);
      if (forms.product) {
        forms.product = { ...forms.product, photos: await restoreFileUris(forms.product.photos) };
      }
      if (!isCurrent()) return;
      dispatch({ type: 'restored', uploads: found, forms });
      void product.uploadPhotos();
    },

    /** Adds the picture whose address was typed; false when it can't be. */
    addAddress(): boolean {
      const url = state.address?.trim();
      if (!url) {
        dispatch({ type: 'typed', forms: { address: undefined } });
        return true;
      }
      if (freePlaces(state) === 0) toast.info(FULL_TEXT);
      else if (!/^https?:\/\//.test(url)) {
        toast.error('URL должен начинаться с http:// или https://');
      } else {
        const attachment = { type: 'photo', url } as const;
        dispatch({ type: 'added', id: generateUuidv7(), attachment });
        dispatch({ type: 'typed', forms: { address: undefined } });
        return true;
      }
      return false;
    },

    pick: (kind: UploadKind, picked: PickedFile[]) =>
      whileBusy(async () => {
        const files = await Promise.all(picked.map((file) => takeFile(kind, file)));
        const readable = files.filter((file) => file !== undefined);
        if (!isCurrent()) {
          for (const { id } of readable) forget(id);
          return;
        }
        const unreadable = files.length - readable.length;
        const error = unreadable > 0 ? UNREADABLE : undefined;
        const pick = generateUuidv7();
        const action = { type: 'picked', pick, kind, files: readable, unreadable, error } as const;
        const { leftOut = 0 } = mediaReducer(state, action).picks.at(-1) ?? {};
        if (leftOut > unreadable) toast.info(FULL_TEXT);
        dispatch(action);
        for (const { id } of readable) {
          if (!state.cards.some((card) => card.id === id && card.upload)) forget(id);
        }
      }),

    /** Has a poll made; it joins the post as soon as VK has it. */
    async askForPoll(poll: PollForm) {
      dispatch({ type: 'asked', id: generateUuidv7(), pick: generateUuidv7(), poll });
    },

    product,

    /** Has the product made that is being written, and adds it; false when the user thinks better of it. */
    addProduct: (): Promise<boolean> =>
      whileBusy(async () => {
        const groupId = owner.community?.groupId;
        const attachment = await product.make();
        if (!attachment || !isCurrent()) return false;
        product.clear();
        if (owner.community?.groupId !== groupId) {
          toast.info(describeRemovedAttachments([attachment]) ?? '');
          return true;
        }
        dispatch({ type: 'added', id: generateUuidv7(), attachment });
        toast.success('Товар создан');
        return true;
      }),

    retry: (id: string) => dispatch({ type: 'retried', id, pick: generateUuidv7() }),

    remove(id: string) {
      stop(id);
      dispatch({ type: 'removed', id });
      forget(id);
    },
  };
}

const messageOf = (error: unknown) => (error as Error | undefined)?.message;

/** Only photos are compared, as reading a long video would take too long. */
async function takeFile(kind: UploadKind, picked: PickedFile): Promise<NewUpload | undefined> {
  const copy = await copyFile(picked);
  if (kind !== 'photo') return copy;
  const digest = await hashFile(copy.file.uri).catch(() => undefined);
  if (digest) return { ...copy, digest };
  console.warn('MediaEditor: photo read failed');
  await deleteStoredFile(copy.id).catch(() => {});
  return undefined;
}
