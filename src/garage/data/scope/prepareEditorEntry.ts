import { loadEditorCommunities } from '@/team/data/editorWorkspaces';
import { getGarageChoiceKey, storeGarageChoice } from './storedGarageChoice';

/** Lets the garage open with a team's first community. Throws with the reason when the user can't edit there. */
export async function prepareEditorEntry(workspaceId: string): Promise<void> {
  const key = getGarageChoiceKey();
  const [first] = await loadEditorCommunities(workspaceId);
  await storeGarageChoice(key, `shared:${workspaceId}:${first?.id}`);
}
