import { loadFirstEditorCommunity } from '@/team/data/editorWorkspaces';
import { toTeamGarageId } from './garageScope';
import { getGarageChoiceKey, storeGarageChoice } from './storedGarageChoice';

/** Lets the garage open with a team's first community. Throws with the reason when the user can't edit there. */
export async function prepareEditorEntry(workspaceId: string): Promise<void> {
  const key = getGarageChoiceKey();
  const { id } = await loadFirstEditorCommunity(workspaceId);
  await storeGarageChoice(key, toTeamGarageId(workspaceId, id));
}
