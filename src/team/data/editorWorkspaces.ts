import { api } from '@/core/api/api';
import { listOf, validateReply } from '@/core/api/validateReply';
import { TeamCommunitySchema, TeamWorkspaceSchema } from '@/records/team';

// For the start of the app, before any screen has a client of the team API.

async function loadEditorWorkspaces() {
  const { data } = await api.get('/team/workspaces');
  return validateReply(data, listOf(TeamWorkspaceSchema)).filter(({ role }) => role === 'editor');
}

/** Whether the account edits for a team, and so needs no VK of its own. False when nobody can tell. */
export const hasEditorWorkspace = (): Promise<boolean> =>
  loadEditorWorkspaces().then(
    (workspaces) => workspaces.length > 0,
    () => false,
  );

/** The first community of a team that is open to this editor. Throws with a text for him when there is none. */
export async function loadFirstEditorCommunity(workspaceId: string) {
  if (!(await loadEditorWorkspaces()).some(({ id }) => id === workspaceId)) {
    throw new Error('Участие в команде не подтверждено. Обновите список команд.');
  }
  const { data } = await api.get(`/team/workspaces/${workspaceId}/communities`);
  const [first] = validateReply(data, listOf(TeamCommunitySchema));
  if (!first) {
    throw new Error(
      'В команде пока нет доступных сообществ. Попросите владельца предоставить доступ.',
    );
  }
  return first;
}
