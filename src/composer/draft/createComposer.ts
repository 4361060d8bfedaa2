import { isSameCommunity } from '@/core/community/communityIds';
import { toast } from '@/core/toast';
import type { DraftStore } from '@/drafts/draftStore';
import { isUnfinished, type MediaDraft } from '@/drafts/media/unfinishedMedia';
import type { UndoStep } from '@/drafts/stepBack';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import type { PostStory } from '@/post/story/storyDraft';
import { composerOptions, isSet, type OptionKey, withoutOption } from '../options/composerOptions';
import { recoverDrafts } from '../recovery/recoverDrafts';
import { createDraftSaver } from '../save/createDraftSaver';
import { type EditorOptions, hasPost } from './composerDraft';
import { createOpenDraft, type OpenDraft } from './createOpenDraft';
import { createStoryByHand } from './createStoryByHand';

export type Composer = ReturnType<typeof createComposer>;

/** The composers that are on screen or still saving: their drafts must not be restored in another one. */
const storesInUse = new Set<OpenDraft['store']>();
const isInUse = (draftId: string) =>
  [...storesInUse].some((store) => store.getState().id === draftId);

type MediaPart = 'media' | 'commentMedia';

/** The state of a new post, from its first letter until it is saved or published. */
export function createComposer(draftStore: DraftStore, handed?: CreativityDraft) {
  const open = createOpenDraft(draftStore, handed);
  const { store, text, autosave, host, change, hasWork } = open;
  const { checkRequest, saveDraft } = createDraftSaver(open);
  const storyByHand = createStoryByHand(open);
  /** Where uploads are running. */
  const uploading = new Set<MediaPart>();

  function release() {
    if (!open.isOpen() && !store.getState().task) storesInUse.delete(store);
  }
  store.subscribe(release);

  /** The user has added nothing to what another screen or app has passed on. */
  function isUntouched(): boolean {
    const { handed, draft, media } = store.getState();
    const count = draft.attachments.length + media.uploads.length;
    return handed !== undefined && handed.text === text.read() && handed.media >= count;
  }

  const createMediaDraft = (part: MediaPart): MediaDraft => ({
    read: () => store.getState()[part],
    save: (unfinished) => store.setState({ [part]: unfinished }),
    flush: open.flush,
    prepareLateSave() {
      const { id } = store.getState();
      return (unfinished) => {
        const isLeft = store.getState().id === id && !open.isOpen() && open.isBegun();
        if (!isLeft) return false;
        if (autosave.isLatest(id)) store.setState({ [part]: unfinished });
        // Saved from here, the draft would lose the words that were written since.
        else toast.info('Файлы не попали в черновик: выберите их ещё раз');
        return autosave.isLatest(id);
      };
    },
  });

  return {
    store,
    text,
    media: createMediaDraft('media'),
    commentMedia: createMediaDraft('commentMedia'),
    stepBack: {
      read: () => store.getState().stepBack,
      save: (stepBack?: UndoStep) => store.setState({ stepBack }),
    },
    change,
    adaptToTarget: open.adaptToTarget,
    hasWork: () => hasWork(),
    /** Options alone need no question before the composer is left: they stay as a draft. */
    hasPost: () => hasWork(hasPost),
    /** Whether the post is lost when the composer is left; otherwise it stays as a draft. */
    isLostOnLeave: () => isUntouched() || !open.isBegun(),
    saveDraft,
    publishStory: storyByHand.publish,
    getRunningStory: storyByHand.running,

    changeStory: (story: Partial<PostStory>) =>
      change(({ editorOptions, ...draft }) => ({
        ...draft,
        editorOptions: { ...editorOptions, story: { ...editorOptions.story, ...story } },
      })),

    changeOptions: (options: Partial<EditorOptions>) =>
      change((draft) => ({ ...draft, editorOptions: { ...draft.editorOptions, ...options } })),

    /** Resets an option that the user has hidden. */
    removeOption(key: OptionKey) {
      const { draft, commentMedia } = store.getState();
      const hasMedia = key === 'auto_comment' && isUnfinished(commentMedia);
      if (!isSet(draft, key) && !hasMedia) return;
      change(withoutOption(draft, key));
      if (hasMedia) store.setState({ commentMedia: { uploads: [] } });
      const { cleared } = composerOptions[key];
      if (cleared) toast.info(cleared);
    },

    /** Saving is disabled while uploads run. */
    setUploading(part: MediaPart, isRunning: boolean) {
      if (isRunning) uploading.add(part);
      else uploading.delete(part);
      store.setState({ isUploading: uploading.size > 0 });
    },

    setHost: open.setHost,

    /** Restores a draft from the device, unless the user has begun to write meanwhile. */
    async open() {
      open.setOpen(true);
      storesInUse.add(store);
      await recoverDrafts(open, handed, { isInUse, checkRequest });
    },

    close() {
      open.setOpen(false);
      release();
      if (autosave.isDiscarded()) open.resetDraft();
      void open.flush();
    },

    /** The user has agreed to leave. His own work stays on the device; a draft that he hasn't touched goes. */
    discard() {
      if (isUntouched()) autosave.discard();
      // There may be other drafts, but the question has promised that "+" restores this one.
      else autosave.markNewest();
    },

    /** Also switches the active community, unless the draft was begun for another one. */
    chooseGroup(id: string) {
      const { targetGroup } = store.getState();
      const { activeGroupId, isElsewhere, setActiveGroupId } = host();
      const isForActive = !targetGroup || isSameCommunity(targetGroup, activeGroupId);
      if (isForActive && !isElsewhere(activeGroupId ?? '')) setActiveGroupId(id);
      store.setState({ targetGroup: id });
    },
  };
}
