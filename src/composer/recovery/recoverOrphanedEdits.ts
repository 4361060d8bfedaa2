import { clientErrorStatus } from '@/core/api/writeOutcome';
import { toast } from '@/core/toast';
import { type DraftStore, deleteDraft, readDrafts, replaceDraft } from '@/drafts/draftStore';
import { hasOwnContent, isUnsavedEdits, type UnsavedEdits } from '@/editor/session/unsavedEdits';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import { ContentGoneError, sharedGarageApiLease } from '@/garage/data/team/withSharedGarageErrors';
import { omitApplied, withEdits } from '@/garage/data/writes/garagePatch';
import { runSerially } from '@/platform/store/runSerially';
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { GarageItem } from '@/records/posts/garage';
import { decodeUrlsForEditing } from '@/ui/format/decodeUrlsInText';
import { newDraft, toEditorOptions } from '../draft/composerDraft';
import type { CreativityDraftBackup } from './draftBackups';

/**
 * Edits that are still on the device although their post was published or deleted meanwhile become the
 * draft of a new post, which the user can open with `onOpen`.
 */
export const recoverOrphanedEdits = (
  draftStore: DraftStore,
  api: Pick<GarageApi, 'getFresh'>,
  onOpen: () => void,
) => runSerially(`${draftStore.key} rescue`, () => recover(draftStore, api, onOpen));

async function recover(
  draftStore: DraftStore,
  api: Pick<GarageApi, 'getFresh'>,
  onOpen: () => void,
) {
  for (const edits of (await readDrafts(draftStore)).filter(isUnsavedEdits)) {
    if (!hasOwnContent(edits)) continue;
    const what = await api.getFresh(edits.id).then(
      (post) => post.status === 'sent' && (isIncluded(post, edits) ? SAVED : LEFT_OUT),
      (error) =>
        (clientErrorStatus(error) === 404 || error instanceof ContentGoneError) &&
        'Пост с вашими правками удалили',
    );
    if (what === SAVED) await deleteDraft(draftStore, edits.id);
    if (!what || what === SAVED) continue;
    await replaceDraft(draftStore, edits.id, {
      ...toDraft(edits),
      // A team's garage has only one community.
      ...(sharedGarageApiLease(api) && { targetGroup: null }),
    });
    toast.info(`${what}. Они сохранены`, { label: 'Открыть', onPress: onOpen }, 10_000);
  }
}

const SAVED = 'saved';
const LEFT_OUT = 'Пост вышел без ваших последних правок';

/** The edits were saved after all, but the app was killed before the reply. */
const isIncluded = (post: GarageItem, { changes, media }: UnsavedEdits) =>
  !hasOwnContent({ changes: omitApplied(changes, post), media });

function toDraft({ base, changes, media }: UnsavedEdits): CreativityDraftBackup {
  const post = withEdits(base, changes);
  return {
    ...newDraft(),
    id: generateUuidv7(),
    text: changes.text ?? decodeUrlsForEditing(post.post_text),
    attachments: post.post_attachments,
    targetGroup: post.target_group,
    sourceUrl: post.source_url,
    authorName: post.source_group_name,
    includeSource: post.include_source,
    editorOptions: toEditorOptions(post),
    media,
  };
}
