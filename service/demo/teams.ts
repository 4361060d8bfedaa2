import { generateUuidv7 } from '@/records/idsAndTimes';
import { addItem } from '../garage/garageItems';
import { getWorkspaces, newMembership, record, type Workspace } from '../team/workspaces';
import type { Account, World } from '../world';
import { COAST, KITCHEN, RECIPES, TOWN } from './communities';

const DAY = 24 * 60 * 60 * 1000;

const newTeam = (owner: Account, name: string, communities: [number, string][]): Workspace => ({
  id: generateUuidv7(),
  name,
  editors_ads: false,
  owner,
  communities: communities.map(([vk_group_id, title]) => ({
    id: generateUuidv7(),
    vk_group_id,
    name: title,
  })),
  members: [newMembership(owner, 'owner', [])],
  invitations: [],
  audit: [],
});

const invite = (team: Workspace, email: string) =>
  team.invitations.push({
    id: generateUuidv7(),
    workspace_id: team.id,
    workspace_name: team.name,
    community_ids: team.communities.map(({ id }) => id),
    community_names: team.communities.map(({ name }) => name),
    state: 'pending',
    expires_at: new Date(Date.now() + 7 * DAY).toISOString(),
    email,
  });

/**
 * A team of the account's own, with an editor and one more invited. Another owner has two: the account edits for one,
 * and is invited to the other.
 */
export function demoTeams(world: World, account: Account, editor: Account, host: Account) {
  account.emailVerified = true;
  const own = newTeam(account, 'Редакция', [
    [KITCHEN, 'Тёплая кухня'],
    [TOWN, 'Город у моря'],
  ]);
  const [kitchen] = own.communities;
  record(own, account, 'workspace.created');
  for (const community of own.communities) {
    record(own, account, 'community.connected', { community });
  }
  if (kitchen) own.members.push(newMembership(editor, 'editor', [kitchen.id]));
  record(own, account, 'invitation.created', { object_label: editor.email });
  record(own, editor, 'invitation.accepted');
  invite(own, 'irina@example.com');
  record(own, account, 'invitation.created', { object_label: 'irina@example.com' });

  const recipes = newTeam(host, 'Рецепты', [[RECIPES, 'Рецепты без спешки']]);
  const [shared] = recipes.communities;
  if (shared) recipes.members.push(newMembership(account, 'editor', [shared.id]));
  record(recipes, host, 'invitation.created', { object_label: account.email });
  record(recipes, account, 'invitation.accepted');
  for (const post_text of [
    'Хлеб на закваске: пять дней до первого каравая',
    'Что варить, когда лень варить?',
  ]) {
    addItem(host, { post_text, target_group: String(RECIPES) });
  }

  const other = newTeam(host, 'Побережье', [[COAST, 'Побережье сегодня']]);
  record(other, host, 'workspace.created');
  invite(other, account.email);
  getWorkspaces(world).push(own, recipes, other);
}
