import { accountStorageKey, captureAccountSession } from '@/core/session/accountSession';
import { setDeviceItem } from '@/platform/store/deviceStore';
import { loadEditorCommunities } from '@/team/data/editorWorkspaces';

/** Lets the garage open with a team's first community. Throws with the reason when the user can't edit there. */
export async function prepareEditorEntry(workspaceId: string): Promise<void> {
  const session = captureAccountSession();
  const [first] = await loadEditorCommunities(workspaceId);
  const key = accountStorageKey('@garage_scope', session.id);
  await setDeviceItem(key, `shared:${workspaceId}:${first?.id}`);
}
