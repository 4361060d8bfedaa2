import { createStore } from 'zustand';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import {
  describeRemovedAttachments,
  stripGroupBoundAttachments,
} from '@/post/fields/groupBoundAttachments';
import { createDraftText } from '@/post/text/createDraftText';
import { generateUuidv7 } from '@/records/stamps';
import { sanitizeText } from '@/ui/text/sanitizeText';
import { toast } from '@/ui/toast';
import type { ComposerHost, ComposerState, Target } from './ComposerState';
import {
  type ComposerDraft,
  hasContent,
  newDraft,
  withHandedDraft,
  withHandedTime,
} from './composerDraft';
import { createDraftKeeper } from './createDraftKeeper';
import { createDraftSaver } from './createDraftSaver';
import {
  type CreativityDraftBackup,
  clearDraftBackup,
  type DraftPlace,
  loadDraftBackup,
} from './draftBackups';

export type Composer = ReturnType<typeof createComposer>;

const freshState = (): ComposerState => ({
  draft: newDraft(),
  draftId: generateUuidv7(),
  targetGroup: null,
  saved: null,
  scheduleCreated: false,
  isUploading: false,
  task: null,
  loadingError: null,
  conflict: null,
});

/** A draft being written, from its first letter until it is saved or sent, whichever screen shows it. */
export function createComposer(place: DraftPlace, handed?: CreativityDraft) {
  const { isCurrent } = place;
  const store = createStore(freshState);
  const text = createDraftText(sanitizeText(handed?.text), () => keeper.touch());
  let host: ComposerHost;
  /** The number of the opening that shows the draft. */
  let opening = 0;
  let openings = 0;
  let community: string | null = null;
  if (handed?.id) store.setState({ draftId: handed.id });
  if (handed) change((draft) => withHandedTime(withHandedDraft(draft, handed), handed));

  const keeper = createDraftKeeper(place, () => {
    const { draft, draftId, targetGroup, saved, scheduleCreated, openRequest, isUploading } =
      store.getState();
    return {
      isUploading,
      backup: {
        ...draft,
        text: text.read(),
        creationDraftId: draftId,
        savedGarageId: saved?.id,
        savedGarageRevision: saved?.revision,
        savedTargetGroup: targetGroup,
        scheduleCreated,
        openRequest,
      },
    };
  });
  store.subscribe(() => keeper.touch());

  function change(next: Partial<ComposerDraft> | ((draft: ComposerDraft) => ComposerDraft)) {
    store.setState(({ draft }) => ({
      draft: typeof next === 'function' ? next(draft) : { ...draft, ...next },
    }));
  }

  /** The community that the post is written for. */
  function target(): Target | null {
    return targetOf(store.getState().targetGroup, host);
  }

  function startAfresh() {
    text.load('');
    store.setState(freshState(), true);
    void keeper.settle();
  }

  /** Leaving would take away what the user sees. */
  const hasWork = () => {
    const { draft, isUploading } = store.getState();
    return isUploading || hasContent(text.read(), draft);
  };

  function restore({ text: keptText, ...backup }: CreativityDraftBackup) {
    const { savedGarageId: id, savedGarageRevision: revision } = backup;
    const keys = Object.keys(newDraft()) as (keyof ComposerDraft)[];
    text.load(sanitizeText(keptText));
    community = backup.savedTargetGroup;
    store.setState({
      draft: Object.fromEntries(keys.map((key) => [key, backup[key]])) as ComposerDraft,
      draftId: backup.creationDraftId,
      targetGroup: backup.savedTargetGroup,
      saved: id ? { id, revision } : null,
      scheduleCreated: backup.scheduleCreated,
      openRequest: backup.openRequest,
    });
    keeper.restored();
    toast.info('Черновик восстановлен');
    void saver.reload();
  }

  const saver = createDraftSaver({
    store,
    text,
    keeper,
    host: () => host,
    target,
    opening: () => opening,
    isCurrent,
    startAfresh,
  });

  const composer = {
    store,
    text,
    change,
    isCurrent,
    saveDraft: saver.saveDraft,
    reload: saver.reload,
    keepCreationConflict: saver.keepCreationConflict,
    viewCreationConflict: saver.viewCreationConflict,

    setHost(next: ComposerHost) {
      host = next;
    },

    open() {
      openings += 1;
      opening = openings;
    },

    /** Takes over what was left unsaved last, unless the user has begun to write meanwhile. */
    async restoreLast() {
      const backup = await loadDraftBackup(place);
      if (backup && opening && isCurrent() && !hasWork()) restore(backup);
    },

    close() {
      opening = 0;
      void keeper.write();
      if (store.getState().task === 'saving') leftSaving = { composer, key: place.key };
    },

    /** Writes the draft to the device now: the app may end at any moment. */
    secure: () => void keeper.write(),

    /** The user has agreed to lose the draft. One's own is offered again; a text from elsewhere would stand in its way. */
    giveUp() {
      if (handed?.text && !store.getState().saved) void keeper.settle();
    },

    discardBackup: () => clearDraftBackup(store.getState().draftId, place),

    hasWork,

    /** A draft from another screen comes only into an empty composer. */
    receive(draft: CreativityDraft) {
      if (hasWork() || store.getState().saved) return;
      text.load(sanitizeText(draft.text));
      change((own) => withHandedDraft(own, draft));
    },

    /** The account's choice, until the post has a place of its own. */
    chooseGroup(id: string) {
      if (store.getState().targetGroup) store.setState({ targetGroup: id });
      else host.setActiveGroupId(id);
    },

    /** Tells the community that the post is for; polls and goods of another one can't come along. */
    setCommunity(id: string) {
      const isMoved = community !== null && community !== id;
      community = id;
      if (!isMoved) return;
      const { kept, removed } = stripGroupBoundAttachments(store.getState().draft.attachments);
      const notice = describeRemovedAttachments(removed);
      if (!notice) return;
      change({ attachments: kept });
      toast.info(notice);
    },
  };
  return composer;
}

let leftSaving: { composer: Composer; key: string } | undefined;

/** A draft that is still being saved is opened again rather than a second time from its backup. */
export function openComposer(place: DraftPlace, handed?: CreativityDraft): Composer {
  const left = leftSaving?.key === place.key ? leftSaving.composer : undefined;
  if (handed || !left?.isCurrent() || !left.store.getState().task) {
    return createComposer(place, handed);
  }
  leftSaving = undefined;
  return left;
}

export function targetOf(
  pinned: string | null,
  { groups, activeGroupId }: Pick<ComposerHost, 'groups' | 'activeGroupId'>,
): Target | null {
  const entry = groups.find(({ group_id }) => group_id === (pinned ?? activeGroupId));
  return entry ?? (pinned ? { group_id: pinned, display_name: pinned } : null);
}
