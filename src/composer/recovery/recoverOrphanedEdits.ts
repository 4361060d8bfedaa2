import { clientErrorStatus } from '@/core/api/writeOutcome';
import { type DraftStore, deleteDraft, readDrafts, replaceDraft } from '@/drafts/draftStore';
import { hasOwnContent, isUnsavedEdits, type UnsavedEdits } from '@/editor/session/unsavedEdits';
import type { GarageApi } from '@/garage/data/api/GarageApi';
import { ContentGoneError, sharedGarageApiLease } from '@/garage/data/team/withSharedGarageErrors';
import { omitApplied, withEdits } from '@/garage/data/writes/garagePatch';
import { runSerially } from '@/platform/store/runSerially';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { decodeUrlsForEditing } from '@/ui/format/decodeUrlsInText';
import { newDraft, toEditorOptions } from '../draft/composerDraft';
import type { CreativityDraftBackup } from './draftBackups';
import { tellRecovered } from './tellRecovered';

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
  const notices: string[] = [];
  for (const edits of (await readDrafts(draftStore)).filter(isUnsavedEdits)) {
    const { id, media } = edits;
    const post = await api.getFresh(id).catch((error) => (isGone(error) ? null : undefined));
    if (post === undefined || (post && post.status !== 'sent')) continue;
    // The app may have been killed before the reply to a save.
    const changes = post ? omitApplied(edits.changes, post) : edits.changes;
    // Other options are of no use without their post.
    if (!hasOwnContent({ changes, media }) && !changes.auto_comment_text) {
      await deleteDraft(draftStore, id);
      continue;
    }
    await replaceDraft(draftStore, id, {
      ...toDraft(edits),
      // A team's garage has only one community.
      ...(sharedGarageApiLease(api) && { targetGroup: null }),
    });
    notices.push(`${post ? 'Пост уже вышел' : 'Пост удалили'}, ваши правки стали черновиком`);
  }
  tellRecovered(notices, onOpen);
}

const isGone = (error: unknown) =>
  clientErrorStatus(error) === 404 || error instanceof ContentGoneError;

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
