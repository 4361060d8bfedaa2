import { logFailure } from '@/core/errors/localLog';
import { createEvent } from '@/core/events/createEvent';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { toast } from '@/core/toast';
import type { PollForm } from '@/drafts/media/pollForm';
import { type MediaDraft, restoreFileUris, type UploadKind } from '@/drafts/media/unfinishedMedia';
import type { PickedFile } from '@/platform/files/pickedFile';
import { deleteStoredFile } from '@/platform/files/storedFile';
import { describeRemovedAttachments } from '@/post/group/groupBoundAttachments';
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { PostAttachment } from '@/records/posts/postFields';
import { createProductMaker } from '../product/createProductMaker';
import type { PostCommunity } from './CommunityApi';
import { copyPickedMedia } from './copyFile';
import { createUploadQueue } from './createUploadQueue';
import type { MediaApi } from './MediaApi';
import {
  countFreeSlots,
  createMediaState,
  FULL_TEXT,
  getAttachments,
  getUnfinished,
  isUploading,
  type MediaAction,
  type MediaPick,
  mediaReducer,
  pickProgress,
} from './mediaState';
import { outcomeNotice } from './outcomeNotice';

const UNREADABLE = 'Не удалось прочитать фото. Выберите его ещё раз';

/** The current props of the `MediaEditor`. */
export type MediaHost = {
  api: MediaApi;
  disabled: boolean;
  /** Left out where the post can't have polls and goods. */
  community?: PostCommunity;
  /** Stores unfinished uploads. Without it they end when the editor closes. */
  draft?: MediaDraft;
  /** The maximum number of attachments. It can't change later. */
  max?: number;
  onChange: (attachments: PostAttachment[]) => void;
  onUploadingChange?: (isUploading: boolean) => void;
};

export type MediaUploads = ReturnType<typeof createMediaUploads>;

/** The attachments of a post and its uploads: state, effects, storage, polls and goods. */
export function createMediaUploads(attachments: PostAttachment[], firstHost: MediaHost) {
  const session = captureAccountSession();
  const changes = createEvent();
  let host = firstHost;
  /** Changed only by `dispatch`. */
  let state = createMediaState(attachments, firstHost.max);
  /** The list that the host has, then the newer ones passed to `onChange`. */
  let ownLists = [attachments];
  let isOpen = false;
  /** How many files are being read and products created. */
  let busy = 0;
  let reportedUploading = false;
  let savedJson = JSON.stringify({ uploads: [] });

  const saveLate = firstHost.draft?.prepareLateSave?.();

  const isCurrent = () => isOpen && isAccountSessionCurrent(session);

  function dispatch(action: MediaAction) {
    const before = getAttachments(state);
    state = mediaReducer(state, action);
    const after = getAttachments(state);
    const isSame = after.length === before.length && after.every((each, at) => each === before[at]);
    if (!isSame && action.type !== 'received') {
      ownLists.push(after);
      host.onChange(after);
    }
    applyEffects();
  }

  /**
   * Runs after every change: reports a finished pick, starts an upload, saves the draft, calls the listeners. The first
   * two change the state again.
   */
  function applyEffects() {
    const finished = state.picks.find((pick) => pickProgress(state, pick).isOver);
    if (finished) return reportPick(finished);
    queue.startNext();
    saveUnfinished();
    const isBusy = isOpen && !host.disabled && (busy > 0 || isUploading(state));
    if (isBusy !== reportedUploading) {
      reportedUploading = isBusy;
      host.onUploadingChange?.(isBusy);
    }
    changes.fire();
  }

  function reportPick(pick: MediaPick) {
    const notice = outcomeNotice(state, pick);
    if (notice) toast[notice.type](notice.message);
    dispatch({ type: 'reported', pick: pick.id });
  }

  /** When the post moves to another community: polls that are being created fail, but keep their text. */
  function cancelRunningPolls() {
    for (const { id, upload } of state.cards) {
      if (upload?.kind !== 'poll' || upload.status !== 'running') continue;
      queue.cancel(id);
      const error = describeRemovedAttachments([{ type: 'poll' }]) ?? '';
      dispatch({ type: 'failed', id, error, isReported: true });
      toast.info(error);
    }
  }

  function saveUnfinished() {
    if (!host.draft || !isCurrent()) return;
    const unfinished = getUnfinished(state);
    const json = JSON.stringify(unfinished);
    if (json === savedJson) return;
    savedJson = json;
    host.draft.save(unfinished);
  }

  /** Deletes a stored file, but first saves the draft, which must no longer refer to it. */
  function deleteCopy(id: string) {
    const secured = host.draft?.flush() ?? Promise.resolve();
    secured
      .then(() => deleteStoredFile(id))
      .catch((error) => logFailure('MediaEditor: copy stays', error));
  }

  /** Counts as uploading while the work runs, so that the post can't be saved without its result. */
  async function whileBusy<Result>(work: () => Promise<Result>): Promise<Result> {
    busy += 1;
    applyEffects();
    try {
      return await work();
    } finally {
      busy -= 1;
      applyEffects();
    }
  }

  const queue = createUploadQueue({
    getState: () => state,
    dispatch,
    getEditor: () => host,
    isCurrent,
    deleteCopy,
  });

  const product = createProductMaker({
    form: () => state.product,
    change: (form) => dispatch({ type: 'typed', forms: { product: form } }),
    community: () => host.community,
    isCurrent,
    flush: async () => host.draft?.flush(),
    deleteCopy,
  });

  return {
    getState: () => state,
    subscribe: changes.listen,
    dispatch,
    isCurrent,
    whileBusy,

    open() {
      isOpen = true;
      applyEffects();
    },

    close() {
      isOpen = false;
      queue.pause();
      if (!host.draft) {
        for (const { id, upload } of state.cards) if (upload) deleteCopy(id);
        for (const { id } of state.product?.photos ?? []) deleteCopy(id);
      }
    },

    /** The host's list has changed. If it came from here, newer changes may be on their way to it already. */
    receive(next: PostAttachment[]) {
      const at = ownLists.indexOf(next);
      ownLists = at < 0 ? [next] : ownLists.slice(at);
      if (at < 0) dispatch({ type: 'received', attachments: next });
    },

    /** Takes the current props. Uploads pause while the editor is disabled. */
    setHost(next: MediaHost) {
      const isToggled = next.disabled !== host.disabled;
      const before = host.community?.groupId;
      const isMoved = next.community?.groupId !== before;
      host = next;
      if (isMoved && before) cancelRunningPolls();
      if (!isToggled && !isMoved) return;
      if (next.disabled) queue.pause();
      else applyEffects();
      // The photos of a product belong to one community, so they are uploaded again.
      if (isMoved && next.community?.groupId) void product.uploadPhotos();
    },

    /** Resumes the unfinished uploads and forms of the draft. */
    async restore() {
      if (!host.draft) return;
      const { uploads, ...forms } = host.draft.read();
      if (uploads.length === 0 && Object.values(forms).every((form) => form === undefined)) return;
      const found = await restoreFileUris(uploads);
      if (forms.product) {
        forms.product = { ...forms.product, photos: await restoreFileUris(forms.product.photos) };
      }
      if (!isCurrent()) return;
      dispatch({ type: 'restored', uploads: found, forms });
      void product.uploadPhotos();
    },

    /** Adds the photo whose URL was typed; false if the URL is invalid or the post is full. */
    addAddress(): boolean {
      const url = state.address?.trim();
      if (!url) {
        dispatch({ type: 'typed', forms: { address: undefined } });
        return true;
      }
      if (countFreeSlots(state) === 0) toast.info(FULL_TEXT);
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
        // Some galleries ignore the limit: what can't fit anyway isn't copied.
        const fitting = picked.slice(0, state.max);
        const files = await Promise.all(fitting.map((file) => copyPickedMedia(kind, file)));
        const readable = files.filter((file) => file !== undefined);
        const unreadable = files.length - readable.length;
        const error = unreadable > 0 ? UNREADABLE : undefined;
        const pick = generateUuidv7();
        const skipped = picked.length - readable.length;
        const action = { type: 'picked', pick, kind, files: readable, skipped, error } as const;
        const next = mediaReducer(state, action);
        // Disabled: the post may have gone out while the gallery was open.
        if (!isCurrent() || host.disabled) {
          if (isCurrent()) toast.info('Выбранные файлы не добавлены');
          const isKept = isAccountSessionCurrent(session) && saveLate?.(getUnfinished(next));
          if (isKept) dispatch(action);
          else for (const { id } of readable) deleteCopy(id);
          return;
        }
        const result = next.picks.at(-1);
        if (result && result.skipped > unreadable) toast.info(FULL_TEXT);
        dispatch(action);
        for (const { id } of readable) {
          if (!state.cards.some((card) => card.id === id && card.upload)) deleteCopy(id);
        }
      }),

    /** Creates a poll; it is attached as soon as VK has it. */
    async addPoll(poll: PollForm) {
      dispatch({ type: 'pollAdded', id: generateUuidv7(), pick: generateUuidv7(), poll });
    },

    product,

    /** Creates the product from the open form and attaches it; false if the user has cancelled. */
    addProduct: (): Promise<boolean> =>
      whileBusy(async () => {
        const groupId = host.community?.groupId;
        const attachment = await product.make();
        if (!attachment || !isCurrent()) return false;
        product.clear();
        if (host.community?.groupId !== groupId) {
          toast.info(describeRemovedAttachments([attachment]) ?? '');
          return true;
        }
        dispatch({ type: 'added', id: generateUuidv7(), attachment });
        toast.success('Товар создан');
        return true;
      }),

    retry: (id: string) => dispatch({ type: 'retried', id, pick: generateUuidv7() }),

    remove(id: string) {
      queue.cancel(id);
      dispatch({ type: 'removed', id });
      deleteCopy(id);
    },
  };
}
