import { createStore } from 'zustand';
import { toast } from '@/core/toast';
import { createAutosave } from '@/drafts/createAutosave';
import type { DraftStore } from '@/drafts/draftStore';
import { isUnfinished, type MediaDraft } from '@/drafts/media/unfinishedMedia';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import {
  describeRemovedAttachments,
  stripGroupBoundAttachments,
} from '@/post/group/groupBoundAttachments';
import type { PostStory } from '@/post/story/storyDraft';
import { createDraftText } from '@/post/textEditor/createDraftText';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { composerOptions, isSet, type OptionKey, withoutOption } from '../options/composerOptions';
import { type CreativityDraftBackup, loadDraftBackups } from '../recovery/draftBackups';
import { createDraftSaver, isBeingSaved } from '../save/createDraftSaver';
import type { ComposerHost, ComposerState, OpenDraft, Target } from './ComposerState';
import {
  type ComposerDraft,
  type EditorOptions,
  hasContent,
  newDraft,
  withFittingStory,
  withHandedDraft,
  withHandedTime,
} from './composerDraft';
import { createStoryByHand } from './createStoryByHand';

export type Composer = ReturnType<typeof createComposer>;

/** Those that a screen shows: what is written there is not left to be taken up elsewhere. */
const shown = new Set<OpenDraft['store']>();
const isShown = (draftId: string) => [...shown].some((store) => store.getState().id === draftId);

type MediaPart = 'media' | 'commentMedia';

const freshState = (): ComposerState => ({
  id: generateUuidv7(),
  draft: newDraft(),
  media: { uploads: [] },
  commentMedia: { uploads: [] },
  targetGroup: null,
  community: null,
  isUploading: false,
  task: null,
});

/** A new post being written, from its first letter until it is saved or sent. */
export function createComposer(place: DraftStore, handed?: CreativityDraft) {
  const store = createStore(freshState);
  const text = createDraftText(sanitizeText(handed?.text), () => keeper.saveSoon());
  let host: ComposerHost;
  let isOpen = false;
  /** The draft itself is still on the device. */
  let isWaiting = handed?.id !== undefined;
  /** The parts of the post whose media are on their way. */
  const uploading = new Set<MediaPart>();
  if (handed) {
    store.setState(({ draft }) => {
      const taken = withHandedTime(withHandedDraft(draft, handed), handed);
      return { draft: taken, handed: { text: text.read(), media: taken.attachments.length } };
    });
  }

  const keeper = createAutosave(place, (): CreativityDraftBackup | undefined => {
    const { draft, isUploading, task, ...kept } = store.getState();
    return hasWork() && !isWaiting ? { ...draft, ...kept, text: text.read() } : undefined;
  });
  store.subscribe(keeper.saveSoon);

  function change(next: Partial<ComposerDraft> | ((draft: ComposerDraft) => ComposerDraft)) {
    const before = store.getState().draft;
    const changed = typeof next === 'function' ? next(before) : { ...before, ...next };
    const [draft, notice] = withFittingStory(changed);
    store.setState({ draft });
    if (notice) toast.info(notice);
  }

  /** Leaving would take away what the user sees. */
  function hasWork(): boolean {
    const { draft, media, commentMedia, isUploading } = store.getState();
    const isOnItsWay = isUploading || isUnfinished(media) || isUnfinished(commentMedia);
    return isOnItsWay || hasContent(text.read(), draft);
  }

  /** Everything is as it came from elsewhere. */
  function isUntouched(): boolean {
    const { handed, draft, media } = store.getState();
    const count = draft.attachments.length + media.uploads.length;
    return handed !== undefined && handed.text === text.read() && handed.media >= count;
  }

  function startAfresh() {
    text.load('');
    store.setState({ ...freshState(), community: store.getState().community }, true);
  }

  function restore(backup: CreativityDraftBackup) {
    const { id, media, commentMedia = { uploads: [] }, targetGroup, request } = backup;
    const community = backup.community ?? targetGroup;
    const names = Object.keys(newDraft()) as (keyof ComposerDraft)[];
    const draft = Object.fromEntries(names.map((name) => [name, backup[name]])) as ComposerDraft;
    keeper.markRestored(backup);
    text.load(sanitizeText(backup.text));
    const kept = { id, draft, media, commentMedia, targetGroup, community, request };
    store.setState({ ...kept, handed: backup.handed });
    stayWith(community);
    followTarget();
  }

  /** What has been begun for a community stays there when the account turns to another. */
  function stayWith(id: string | null | undefined) {
    const isOwn = store.getState().targetGroup !== null;
    if (id && id !== host.activeGroupId && !isOwn) store.setState({ targetGroup: id });
  }

  const open: OpenDraft = {
    store,
    text,
    place,
    flush: keeper.flush,
    host: () => host,
    target: () => targetOf(store.getState().targetGroup, host),
    isOpen: () => isOpen,
    startAfresh,
  };
  const saver = createDraftSaver(open);
  const storyByHand = createStoryByHand(open);

  const keepingOf = (part: MediaPart): MediaDraft => ({
    read: () => store.getState()[part],
    save: (unfinished) => store.setState({ [part]: unfinished }),
    flush: keeper.flush,
  });

  /** Where the post goes may have changed; polls and goods of another community can't come along. */
  function followTarget() {
    const { community, draft } = store.getState();
    const id = open.target()?.group_id;
    if (!id || community === id) return;
    store.setState({ community: id });
    if (community === null) return;
    const { kept, removed } = stripGroupBoundAttachments(draft.attachments);
    const notice = describeRemovedAttachments(removed);
    if (!notice) return;
    change({ attachments: kept });
    toast.info(notice);
  }

  return {
    store,
    text,
    media: keepingOf('media'),
    commentMedia: keepingOf('commentMedia'),
    change,
    followTarget,
    hasWork,
    isUntouched,
    saveDraft: saver.saveDraft,
    publishStory: storyByHand.publish,
    storyUnderWay: storyByHand.underWay,

    changeStory: (story: Partial<PostStory>) =>
      change(({ editorOptions, ...draft }) => ({
        ...draft,
        editorOptions: { ...editorOptions, story: { ...editorOptions.story, ...story } },
      })),

    changeOptions: (options: Partial<EditorOptions>) =>
      change((draft) => ({ ...draft, editorOptions: { ...draft.editorOptions, ...options } })),

    /** Takes an option out of the post that the user no longer wants to see. */
    dropOption(key: OptionKey) {
      const { draft, commentMedia } = store.getState();
      const hasMedia = key === 'autoComment' && isUnfinished(commentMedia);
      if (!isSet(draft, key) && !hasMedia) return;
      change(withoutOption(draft, key));
      if (hasMedia) store.setState({ commentMedia: { uploads: [] } });
      toast.info(composerOptions[key].cleared);
    },

    /** A save waits for what is on its way. */
    setUploading(part: MediaPart, isGoing: boolean) {
      if (isGoing) uploading.add(part);
      else uploading.delete(part);
      store.setState({ isUploading: uploading.size > 0 });
    },

    setHost(next: ComposerHost) {
      const before = host?.activeGroupId;
      host = next;
      if (hasWork()) stayWith(before);
    },

    /** Takes over what waits on the device, unless the user has begun to write meanwhile. */
    async open() {
      isOpen = true;
      shown.add(store);
      if (handed && !handed.id) return;
      const left = (await loadDraftBackups(place)).filter(({ id }) =>
        handed ? id === handed.id : !isBeingSaved(id) && !isShown(id),
      );
      isWaiting = false;
      if (handed && text.read() !== sanitizeText(handed.text)) return;
      // One that turns out to be saved already gives way to the one before it.
      for (const backup of left.reverse()) {
        if (!isOpen || (!handed && hasWork())) return;
        restore(backup);
        if (!handed) toast.info('Черновик восстановлен');
        await saver.checkRequest();
        await keeper.flush();
      }
    },

    close() {
      isOpen = false;
      shown.delete(store);
      if (keeper.isDiscarded()) startAfresh();
      void keeper.flush();
    },

    /** Writes the draft to the device now: the app may end at any moment. */
    flush: keeper.flush,

    /** The user has agreed to leave: what he has written himself waits for him, the rest would stand in its way. */
    discard() {
      if (isUntouched()) keeper.discard();
      // Something shared meanwhile may wait too, and the user was told that "+" brings back this one.
      else keeper.markNewest();
    },

    /** The account's choice too, until the post has a place of its own. */
    chooseGroup(id: string) {
      if (!store.getState().targetGroup) host.setActiveGroupId(id);
      store.setState({ targetGroup: id });
    },
  };
}

/** Where the post goes; nowhere when its community is no longer connected. */
export const targetOf = (
  chosen: string | null,
  { groups, activeGroupId }: Pick<ComposerHost, 'groups' | 'activeGroupId'>,
): Target | null => groups.find(({ group_id }) => group_id === (chosen ?? activeGroupId)) ?? null;
