import { CanceledError } from 'axios';
import { loadFirstEditorCommunity } from '@/team/data/editorWorkspaces';
import { toTeamGarageId } from './garageScope';
import { getGarageChoiceKey, storeGarageChoice } from './storedGarageChoice';

/**
 * Lets the garage open with a team's first community. Throws with the reason when the user can't edit there, and a
 * `CanceledError` when `isWanted` is false by the time that this is known.
 */
export async function prepareEditorEntry(
  workspaceId: string,
  isWanted: () => boolean,
): Promise<void> {
  const key = getGarageChoiceKey();
  const { id } = await loadFirstEditorCommunity(workspaceId);
  if (!isWanted()) throw new CanceledError('Editor entry cancelled');
  await storeGarageChoice(key, toTeamGarageId(workspaceId, id));
}
