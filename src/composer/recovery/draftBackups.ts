import { type DraftStore, readDrafts, type StoredDraft, storeDraft } from '@/drafts/draftStore';
import type { UnfinishedMedia } from '@/drafts/media/unfinishedMedia';
import type { GarageUpdate } from '@/records/posts/garage';
import { type ComposerDraft, newDraft, newEditorOptions } from '../draft/composerDraft';
import { pickOrdDraftFields } from '../draft/ordDraftFields';

export type Try = {
  immediate: boolean;
  /** The post as it was sent: what differs by now has been written since. */
  sent: GarageUpdate;
};

/** A request that is to make a post of the draft, until its outcome is known. */
export type OpenRequest = Try & {
  /** The service makes one post of it, however often it is sent: of the try that reaches it first. */
  id: string;
  /** Ids of the posts that a team's garage held before the first try. */
  known?: readonly string[];
  /** Tries that nobody has heard of again, the oldest first. They can arrive late. */
  earlier?: readonly Try[];
  /** Uploads that had failed, and that the user let the post go without. */
  without?: readonly string[];
};

/** An unsaved new post as the device keeps it. Its id tells it apart from its first letter to its save. */
export type CreativityDraftBackup = StoredDraft &
  ComposerDraft & {
    text: string;
    /** The community chosen for this post; without one it goes to the account's active community. */
    targetGroup: string | null;
    commentMedia?: UnfinishedMedia;
    /** The community that polls and goods in it were made in. */
    community?: string | null;
    request?: OpenRequest;
    /** What came from elsewhere; unless the user adds to it, it is not his to lose. */
    handed?: { text: string; media: number };
  };

/** What is stored can be damaged, or come from an older version of the app. */
function readBackup(work: StoredDraft): CreativityDraftBackup[] {
  const record = work as Partial<CreativityDraftBackup> & StoredDraft;
  if (typeof record.text !== 'string') return [];
  return [
    {
      ...newDraft(),
      ...record,
      text: record.text,
      isAd: record.isAd === true,
      ordFields: pickOrdDraftFields(record.ordFields ?? {}),
      editorOptions: { ...newEditorOptions(), ...record.editorOptions },
      targetGroup: record.targetGroup ?? null,
    },
  ];
}

/** The drafts left in one garage, the newest last. */
export const loadDraftBackups = async (place: DraftStore): Promise<CreativityDraftBackup[]> =>
  (await readDrafts(place)).flatMap(readBackup);

export const saveDraftBackup = (backup: CreativityDraftBackup, place: DraftStore): Promise<void> =>
  storeDraft(place, backup);
