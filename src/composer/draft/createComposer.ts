import type { QueryClient } from '@tanstack/react-query';
import { createStore } from 'zustand';
import type { GarageApi } from '@/garage/data/GarageApi';
import type { GarageScope } from '@/garage/data/scope/garageScope';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import {
  describeRemovedAttachments,
  stripGroupBoundAttachments,
} from '@/post/fields/groupBoundAttachments';
import { createDraftText } from '@/post/text/createDraftText';
import type { GarageItem } from '@/records/garage';
import type { Post, PostCreate } from '@/records/posts';
import type { GroupEntry } from '@/records/settings';
import { generateUuidv7 } from '@/records/stamps';
import { sanitizeText } from '@/ui/text/sanitizeText';
import { toast } from '@/ui/toast';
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
  type OpenRequest,
} from './draftBackups';
import type { SavedItem } from './saveRules';

export type Conflict = { title: string; revision?: number; closeAfterSave: boolean };

export type ComposerState = {
  draft: ComposerDraft;
  draftId: string;
  /** The draft's own community; without one it goes to the account's active community. */
  targetGroup: string | null;
  saved: SavedItem | null;
  scheduleCreated: boolean;
  openRequest?: OpenRequest;
  isUploading: boolean;
  /** Saving and sending, reading the saved item, settling a conflict: one at a time. */
  task: 'saving' | 'loading' | 'settling' | null;
  loadingError: string | null;
  conflict: Conflict | null;
};

export type Target = Pick<GroupEntry, 'group_id' | 'display_name'>;

/** What the screen around the composer offers; read anew at each step. */
export type ComposerHost = {
  scope: GarageScope;
  /** Without the right to publish, posts wait for somebody who has it. */
  canPublish: boolean;
  groups: readonly Target[];
  activeGroupId: string | null;
  setActiveGroupId: (id: string) => void;
  ordEnabled: boolean;
  api: Pick<GarageApi, 'list' | 'getFresh' | 'scheduleValidate' | 'schedule' | 'create' | 'patch'>;
  cache: QueryClient;
  createPost: (body: PostCreate) => Promise<Post>;
  /** Asks when uploads have failed; false when the user wants to stay. */
  confirmMedia: () => Promise<boolean>;
  /** None for a composer that is always there: it starts afresh instead. */
  onBack?: () => void;
  showGarage: () => void;
  /** Shows the saved item in an editor of its own, in place of the composer. */
  onCreated: (id: string, item?: GarageItem) => void;
};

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
