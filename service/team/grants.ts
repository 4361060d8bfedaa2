import { z } from 'zod';
import { refuse } from '../family';
import type { Workspace } from './workspaces';

/** What an editor may work with. */
export const Grants = z.object({
  community_ids: z.array(z.guid()).min(1, 'Выберите хотя бы одну группу'),
});

export function checkGrants(workspace: Workspace, ids: string[]) {
  if (!ids.every((id) => workspace.communities.some((community) => community.id === id))) {
    refuse(422, 'Одна из групп уже не подключена к команде');
  }
}
