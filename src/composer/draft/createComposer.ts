import { createStore } from 'zustand';
import { findCommunity, isSameCommunity } from '@/core/community/communityIds';
import { toast } from '@/core/toast';
import { createAutosave } from '@/drafts/createAutosave';
import { type DraftStore, deleteDraft } from '@/drafts/draftStore';
import { isUnfinished, type MediaDraft } from '@/drafts/media/unfinishedMedia';
import { hasClearedText, type UndoStep } from '@/drafts/stepBack';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { describeRemovedAttachments, moveAttachments } from '@/post/group/groupBoundAttachments';
import { scheduledAt } from '@/post/options/postTimer';
import type { PostStory } from '@/post/story/storyDraft';
import { createDraftText } from '@/post/textEditor/createDraftText';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { quoteText } from '@/text/quoteText';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { composerOptions, isSet, type OptionKey, withoutOption } from '../options/composerOptions';
import {
  bringOwnDrafts,
  type CreativityDraftBackup,
  loadDraftBackups,
} from '../recovery/draftBackups';
import { createDraftSaver } from '../save/createDraftSaver';
import type { ComposerHost, ComposerState, OpenDraft, Target } from './ComposerState';
import {
  applyInitialDraft,
  applyInitialTime,
  type ComposerDraft,
  type EditorOptions,
  hasContent,
  hasPost,
  newDraft,
  withFittingStory,
} from './composerDraft';
import { createStoryByHand } from './createStoryByHand';

export type Composer = ReturnType<typeof createComposer>;

/** The composers that are on screen or still saving: their drafts must not be restored in another one. */
const storesInUse = new Set<OpenDraft['store']>();
const isInUse = (draftId: string) =>
  [...storesInUse].some((store) => store.getState().id === draftId);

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

/** The state of a new post, from its first letter until it is saved or published. */
export function createComposer(draftStore: DraftStore, handed?: CreativityDraft) {
  const store = createStore(freshState);
  const text = createDraftText(sanitizeText(handed?.text), () => autosave.saveSoon());
  let host: ComposerHost;
  let isOpen = false;
  /** `handed` names a draft that `open` has yet to read from the device: autosave must not overwrite it. */
  let isStillOnDevice = handed?.id !== undefined;
  /** Where uploads are running. */
  const uploading = new Set<MediaPart>();
  if (handed) {
    store.setState(({ draft }) => {
      const taken = applyInitialTime(applyInitialDraft(draft, handed), handed);
      const { link } = handed;
      return { draft: taken, link, handed: { text: text.read(), media: taken.attachments.length } };
    });
  }

  const autosave = createAutosave(draftStore, (): CreativityDraftBackup | undefined => {
    const { draft, isUploading, task, publishedPhotos, ...kept } = store.getState();
    const isCleared = !hasWork();
    if (isStillOnDevice || (isCleared && !canComeBack())) return undefined;
    // The next post must not get the options and polls of one that was given up, nor use up its link.
    const fields = isCleared ? newDraft() : draft;
    const link = isCleared ? undefined : kept.link;
    const isGivenUp = isCleared && hasClearedText(kept.stepBack);
    const leftBehind = isGivenUp ? undefined : kept.leftBehind;
    const moment = scheduledAt({ ...fields, timerEnabled: true });
    return { ...fields, ...kept, link, leftBehind, text: text.read(), moment, isCleared };
  });
  store.subscribe(autosave.saveSoon);

  function release() {
    if (!isOpen && !store.getState().task) storesInUse.delete(store);
  }
  store.subscribe(release);

  function change(next: Partial<ComposerDraft> | ((draft: ComposerDraft) => ComposerDraft)) {
    const before = store.getState().draft;
    const changed = typeof next === 'function' ? next(before) : { ...before, ...next };
    const [draft, notice] = withFittingStory(changed);
    store.setState({ draft });
    if (notice) toast.info(notice);
  }

  /** Whether there is anything to lose. */
  function hasWork(isFilled = hasContent): boolean {
    const { draft, media, commentMedia, isUploading, publishedPhotos = [] } = store.getState();
    const isOnItsWay = isUploading || isUnfinished(media) || isUnfinished(commentMedia);
    const attachments = draft.attachments.filter(({ url = '' }) => !publishedPhotos.includes(url));
    return isOnItsWay || isFilled(text.read(), { ...draft, attachments });
  }

  /** Whether the user's own text, which was cleared, or a poll that was left behind can come back into an empty draft. */
  function canComeBack(): boolean {
    const { request, handed, leftBehind = [], stepBack } = store.getState();
    const { text: cleared = '', attachments = [] } = stepBack?.to ?? {};
    const isOwn = cleared.trim() !== '' && cleared !== handed?.text;
    // With a request, that post may exist already.
    return !request && (isOwn || attachments.length + leftBehind.length > 0);
  }

  /** The user has added nothing to what another screen or app has passed on. */
  function isUntouched(): boolean {
    const { handed, draft, media } = store.getState();
    const count = draft.attachments.length + media.uploads.length;
    return handed !== undefined && handed.text === text.read() && handed.media >= count;
  }

  function resetDraft() {
    text.edit('');
    store.setState({ ...freshState(), community: store.getState().community }, true);
  }

  function restore(backup: CreativityDraftBackup) {
    const { id, media, commentMedia = { uploads: [] }, targetGroup, leftBehind } = backup;
    const { request, link, handed: given, fromTeam, stepBack } = backup;
    const community = backup.community ?? targetGroup ?? handed?.groupId ?? null;
    const names = Object.keys(newDraft()) as (keyof ComposerDraft)[];
    const draft = Object.fromEntries(names.map((name) => [name, backup[name]])) as ComposerDraft;
    autosave.markRestored(backup);
    text.edit(sanitizeText(backup.text));
    const post = { id, draft, media, commentMedia, targetGroup, community, leftBehind };
    store.setState({ ...post, request, link, handed: given, fromTeam, stepBack });
    pinGroup(community);
    adaptToTarget();
  }

  /** A draft stays with the community that it was begun for when the active one changes. */
  function pinGroup(id: string | null | undefined) {
    const isOwn = store.getState().targetGroup !== null;
    if (id && !isSameCommunity(id, host.activeGroupId) && !isOwn)
      store.setState({ targetGroup: id });
  }

  async function restoreStored() {
    const left = (await loadDraftBackups(draftStore)).filter(({ id }) =>
      handed ? id === handed.id : !isInUse(id),
    );
    isStillOnDevice = false;
    if (handed && text.read() !== sanitizeText(handed.text)) return;
    // One that was cleared never takes a new post to another community.
    const isHere = ({ community }: CreativityDraftBackup) =>
      !community || isSameCommunity(community, host.activeGroupId);
    const cleared = left.filter((backup) => backup.isCleared && isHere(backup)).reverse();
    // Only the latest comes back, after all others.
    for (const { id } of cleared.slice(1)) void deleteDraft(draftStore, id);
    const drafts = [
      ...left.filter(({ isCleared }) => !isCleared).reverse(),
      ...cleared.slice(0, 1),
    ];
    // If a restored draft turns out to be saved already, the one before it is next.
    for (const backup of drafts) {
      const isBegun = hasWork() || (backup.isCleared && canComeBack());
      if (!isOpen || (!handed && isBegun)) return;
      restore(backup);
      if (!handed && !backup.isCleared) tellRestored();
      await saver.checkRequest();
      await autosave.flush();
    }
  }

  /** Written for a team that the user has lost. He has no garage of his own in which he would find it. */
  function offerText(left: string) {
    const take = async () => {
      await bringOwnDrafts(draftStore);
      if (!isOpen || hasWork()) toast.info('Текст ждёт под кнопкой «+»');
      else await restoreStored();
    };
    const message = `Остался ваш текст из другой команды: ${quoteText(left)}`;
    toast.info(message, { label: 'Взять сюда', onPress: () => void take() }, 6000);
  }

  /** Names the community of a draft that wasn't begun for the active one. */
  function tellRestored() {
    const target = open.target();
    const isElsewhere = target && target.group_id !== host.activeGroupId;
    toast.info(`Черновик восстановлен${isElsewhere ? `: ${target.display_name}` : ''}`);
  }

  const open: OpenDraft = {
    store,
    text,
    draftStore,
    flush: autosave.flush,
    host: () => host,
    target: () => findTarget(store.getState().targetGroup, host),
    isOpen: () => isOpen,
    resetDraft,
  };
  const saver = createDraftSaver(open);
  const storyByHand = createStoryByHand(open);

  const createMediaDraft = (part: MediaPart): MediaDraft => ({
    read: () => store.getState()[part],
    save: (unfinished) => store.setState({ [part]: unfinished }),
    flush: autosave.flush,
  });

  /**
   * Called when the target may have changed: removes polls and goods, which belong to one community, and puts back those
   * that the draft has had for this one.
   */
  function adaptToTarget() {
    const { community, draft, leftBehind = [] } = store.getState();
    const id = open.target()?.group_id;
    if (!id || community === id) return;
    store.setState({ community: id });
    if (community === null || isSameCommunity(community, id)) return;
    const moved = moveAttachments(draft.attachments, leftBehind, community, id);
    if (moved.removed.length + moved.returned.length === 0) return;
    store.setState({ leftBehind: moved.leftBehind });
    change({ attachments: [...moved.kept, ...moved.returned] });
    const notice = describeRemovedAttachments(moved.removed);
    if (notice) toast.info(notice);
  }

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
    adaptToTarget,
    hasWork: () => hasWork(),
    /** Options alone need no question before the composer is left: they stay as a draft. */
    hasPost: () => hasWork(hasPost),
    isUntouched,
    saveDraft: saver.saveDraft,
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

    setHost(next: ComposerHost) {
      const before = host ? host.activeGroupId : handed?.groupId;
      host = next;
      if (hasWork()) pinGroup(before);
    },

    /** Restores a draft from the device, unless the user has begun to write meanwhile. */
    async open() {
      isOpen = true;
      storesInUse.add(store);
      if (handed && !handed.id) return;
      if (host.scope.kind === 'shared' && !host.hasOwnGroups) {
        const left = await bringOwnDrafts(draftStore, host.scope.communityId);
        if (left) offerText(left);
      }
      await restoreStored();
    },

    close() {
      isOpen = false;
      release();
      if (autosave.isDiscarded()) resetDraft();
      void autosave.flush();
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
      const { activeGroupId, isElsewhere } = host;
      const isForActive = !targetGroup || isSameCommunity(targetGroup, activeGroupId);
      if (isForActive && !isElsewhere(activeGroupId ?? '')) host.setActiveGroupId(id);
      store.setState({ targetGroup: id });
    },
  };
}

/** The community that the post is for; null if it is no longer connected. */
export const findTarget = (
  chosen: string | null,
  { groups, activeGroupId }: Pick<ComposerHost, 'groups' | 'activeGroupId'>,
): Target | null => findCommunity(groups, chosen ?? activeGroupId) ?? null;
