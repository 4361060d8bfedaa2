import {
  type DraftStore,
  moveDrafts,
  readDrafts,
  type StoredDraft,
  storeDraft,
} from '@/drafts/draftStore';
import type { UnfinishedMedia } from '@/drafts/media/unfinishedMedia';
import type { UndoStep } from '@/drafts/stepBack';
import { isUnsavedEdits } from '@/editor/session/unsavedEdits';
import { personalDraftStore } from '@/garage/data/scopeDraftStore';
import type { LeftBehind } from '@/post/group/groupBoundAttachments';
import type { GarageUpdate } from '@/records/posts/garage';
import { toDatePart, toTimePart } from '@/ui/format/scheduleDates';
import { type ComposerDraft, newDraft, newEditorOptions } from '../draft/composerDraft';

export type SaveAttempt = {
  immediate: boolean;
  /** The post as it was sent, to find out what has been changed since. */
  sent: GarageUpdate;
};

/** The request that creates a post from the draft, until its outcome is known. */
export type PendingRequest = SaveAttempt & {
  /** The idempotency key: the service creates one post, from the attempt that arrives first. */
  id: string;
  /** Ids of the newest posts that a team's garage held before the first try, … */
  known?: readonly string[];
  /** … and when that was, by the service's clock: the others are older. */
  since?: number;
  /** Earlier attempts whose outcome is unknown, the oldest first. They can still arrive. */
  earlier?: readonly SaveAttempt[];
  /** Failed uploads that the user has agreed to leave out. */
  without?: readonly string[];
};

/** The draft of a new post as it is stored on the device. */
export type CreativityDraftBackup = StoredDraft &
  ComposerDraft & {
    text: string;
    /** The community chosen for this post; null means the active one. */
    targetGroup: string | null;
    commentMedia?: UnfinishedMedia;
    /** The community that the polls and goods in the draft belong to. */
    community?: string | null;
    /** Those that it had for other communities. */
    leftBehind?: LeftBehind;
    /** What "Вернуть" restores. */
    stepBack?: UndoStep;
    request?: PendingRequest;
    /** The link on the home tab from which the post was opened. */
    link?: string;
    /** The id of a team's community to which the access has ended: the text must not land in that of another team. */
    fromTeam?: string;
    /** The chosen time as a moment: in another time zone `dateStr` and `timeStr` mean another one. */
    moment?: string | null;
    /** What another screen or app has passed on. If the user adds nothing, the draft may be dropped. */
    handed?: { text: string; media: number };
  };

/** Fills in missing fields: the stored draft can be damaged, or come from an older version of the app. */
function readBackup(draft: StoredDraft): CreativityDraftBackup[] {
  const record = draft as Partial<CreativityDraftBackup> & StoredDraft;
  if (typeof record.text !== 'string') return [];
  return [
    {
      ...newDraft(),
      ...record,
      text: record.text,
      editorOptions: { ...newEditorOptions(), ...record.editorOptions },
      targetGroup: record.targetGroup ?? null,
      ...(record.moment && {
        dateStr: toDatePart(record.moment),
        timeStr: toTimePart(record.moment),
      }),
    },
  ];
}

/** The drafts of new posts in one garage, the newest last. */
export const loadDraftBackups = async (draftStore: DraftStore): Promise<CreativityDraftBackup[]> =>
  (await readDrafts(draftStore)).flatMap(readBackup);

export const saveDraftBackup = (backup: CreativityDraftBackup, draftStore: DraftStore) =>
  storeDraft(draftStore, backup);

/**
 * What an editor without communities of his own wrote before the app knew of his team can go nowhere else. Resolves with
 * a text that stays, because it was written for another team than `communityId`.
 */
export async function bringOwnDrafts(
  teamStore: DraftStore,
  communityId?: string,
): Promise<string | undefined> {
  let left: string | undefined;
  await moveDrafts(personalDraftStore(), teamStore, (draft) => {
    const [backup] = isUnsavedEdits(draft) ? [] : readBackup(draft);
    if (!backup || backup.request) return undefined;
    if (communityId && backup.fromTeam && backup.fromTeam !== communityId) {
      left = backup.text || left;
      return undefined;
    }
    return {
      ...backup,
      // The composer of a team's garage shows no series, so the user couldn't switch it off there.
      scheduleEnabled: false,
      // There it would name the owner of the team.
      editorOptions: { ...backup.editorOptions, signed: false },
      targetGroup: null,
      community: null,
      handed: undefined,
      fromTeam: undefined,
    };
  });
  return left;
}
