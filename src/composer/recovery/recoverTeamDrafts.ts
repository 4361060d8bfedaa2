import { toast } from '@/core/toast';
import type { StoredDraft } from '@/drafts/draftStore';
import { readDrafts } from '@/drafts/draftStore';
import { isUnsavedEdits } from '@/editor/session/unsavedEdits';
import { personalDraftStore } from '@/garage/data/scopeDraftStore';
import type { SharedGarageEvent } from '@/garage/data/team/sharedGarageAccess';
import { teamDraftStore } from '@/garage/data/team/sharedGarageDraftStorage';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { newDraft } from '../draft/composerDraft';
import { saveDraftBackup } from './draftBackups';

/**
 * When access to a team's garage ends, what the user has written there and not saved becomes drafts of his own
 * garage: new posts, and changed texts of stored ones.
 */
export async function recoverTeamDrafts(event: SharedGarageEvent): Promise<void> {
  const { type, lease, ownText, ownId } = event;
  if (type !== 'revoke' && type !== 'fallback') return;
  // Read first: right after this event the team's drafts are deleted, in the same queue.
  const left = await readDrafts({ ...teamDraftStore(lease), isCurrent: () => true });
  const texts = new Map(left.map((draft) => [draft.id, readOwnText(draft)]));
  // The open editor may hold more than autosave has stored so far.
  if (ownText && ownId) texts.set(ownId, ownText);
  const own = [...texts].filter(([, text]) => text.trim() !== '');
  const fromTeam = lease.scopeKey.split(':').at(-1);
  for (const [, text] of own) {
    const kept = { text, targetGroup: null, media: { uploads: [] }, fromTeam };
    await saveDraftBackup({ ...newDraft(), ...kept, id: generateUuidv7() }, personalDraftStore());
  }
  // The text of the open editor has a notice of its own.
  if (own.some(([id]) => id !== ownId || !ownText)) toast.info(LEFT_TEXT, undefined, 6000);
}

const LEFT_TEXT =
  'Доступ к группе команды закрыт. Ваши тексты оттуда ждут в вашем Гараже под кнопкой «+»';

function readOwnText(draft: StoredDraft): string {
  if (isUnsavedEdits(draft)) return draft.changes.text ?? '';
  const { text } = draft as { text?: unknown };
  return typeof text === 'string' ? text : '';
}
