import { createStore } from 'zustand';
import { findCommunity, isSameCommunity } from '@/core/community/communityIds';
import { toast } from '@/core/toast';
import { createAutosave } from '@/drafts/createAutosave';
import type { DraftStore } from '@/drafts/draftStore';
import { isUnfinished } from '@/drafts/media/unfinishedMedia';
import { hasClearedText } from '@/drafts/stepBack';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { describeRemovedAttachments, moveAttachments } from '@/post/group/groupBoundAttachments';
import { scheduledAt } from '@/post/options/postTimer';
import { createDraftText } from '@/post/textEditor/createDraftText';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { sanitizeText } from '@/ui/format/sanitizeText';
import type { CreativityDraftBackup } from '../recovery/draftBackups';
import type { ComposerHost, ComposerState, Target } from './ComposerState';
import {
  applyInitialDraft,
  applyInitialTime,
  type ComposerDraft,
  hasContent,
  newDraft,
  withFittingStory,
} from './composerDraft';

export type OpenDraft = ReturnType<typeof createOpenDraft>;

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

/**
 * The draft of a new post: its state, its copy on the device, and the community that it belongs to. `handed` is what
 * another screen or app has passed on.
 */
export function createOpenDraft(draftStore: DraftStore, handed?: CreativityDraft) {
  const store = createStore(freshState);
  const text = createDraftText(sanitizeText(handed?.text), () => autosave.saveSoon());
  let host: ComposerHost;
  let isOpen = false;
  /** `handed` names a draft that has yet to be read from the device: autosave must not overwrite it. */
  let isStillOnDevice = handed?.id !== undefined;
  if (handed) {
    store.setState(({ draft }) => {
      const taken = applyInitialTime(applyInitialDraft(draft, handed), handed);
      const { link } = handed;
      return { draft: taken, link, handed: { text: text.read(), media: taken.attachments.length } };
    });
  }

  const autosave = createAutosave(draftStore, (): CreativityDraftBackup | undefined => {
    const { draft, isUploading, task, publishedPhotos, ...kept } = store.getState();
    const isCleared = !isBegun();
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

  function change(next: Partial<ComposerDraft> | ((draft: ComposerDraft) => ComposerDraft)) {
    const before = store.getState().draft;
    const changed = typeof next === 'function' ? next(before) : { ...before, ...next };
    const [draft, notice] = withFittingStory(changed);
    store.setState({ draft });
    if (notice) toast.info(notice);
  }

  /** Whether there is anything to lose. */
  const hasWork = (isFilled = hasContent) => store.getState().isUploading || isBegun(isFilled);

  /** Whether there is anything to store: photos that the gallery has yet to hand over are not. */
  function isBegun(isFilled = hasContent): boolean {
    const { draft, media, commentMedia, publishedPhotos = [] } = store.getState();
    const isOnItsWay = isUnfinished(media) || isUnfinished(commentMedia);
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

  /**
   * Called when the target may have changed: removes polls and goods, which belong to one community, and puts back those
   * that the draft has had for this one.
   */
  function adaptToTarget() {
    const { community, draft, leftBehind = [] } = store.getState();
    const id = target()?.group_id;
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

  const target = () => findTarget(store.getState().targetGroup, host);

  return {
    store,
    text,
    draftStore,
    autosave,
    /** Writes the draft to the device now. */
    flush: autosave.flush,
    host: () => host,
    setHost(next: ComposerHost) {
      const before = host ? host.activeGroupId : handed?.groupId;
      host = next;
      if (hasWork()) pinGroup(before);
    },
    target,
    isBegun,
    isOpen: () => isOpen,
    setOpen(next: boolean) {
      isOpen = next;
    },
    /** The draft that `handed` names has been read. */
    markRead() {
      isStillOnDevice = false;
    },
    change,
    hasWork,
    canComeBack,
    restore,
    resetDraft,
    adaptToTarget,
  };
}

/** The community that the post is for; null if it is no longer connected. */
export const findTarget = (
  chosen: string | null,
  { groups, activeGroupId }: Pick<ComposerHost, 'groups' | 'activeGroupId'>,
): Target | null => findCommunity(groups, chosen ?? activeGroupId) ?? null;
