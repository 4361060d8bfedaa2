import { generateUuidv7 } from '@/records/idsAndTimes';
import { addItem, getGarageItems, updateItem } from '../garage/garageItems';
import {
  findMemberships,
  getWorkspaces,
  newMembership,
  record,
  type Workspace,
} from '../team/workspaces';
import type { Account, World } from '../world';
import { COAST, KITCHEN, RECIPES, TOWN } from './communities';
import { onDay, photo } from './garage';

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

const recipePosts = () => [
  {
    post_text: 'Суп из того, что осталось: четыре проверенных сочетания',
    post_attachments: [photo('soup', 4)],
    status: 'sent' as const,
    scheduled_at: onDay(-1, 18),
    sent_to: ['Рецепты без спешки'],
  },
  {
    post_text: 'Керамические ножи «Грань»: минус 20 % по промокоду ТЕСТО',
    status: 'scheduled' as const,
    scheduled_at: onDay(3, 12),
    is_ad: true,
  },
  { post_text: 'Что варить, когда лень варить?' },
  {
    post_text: 'Шарлотка без весов: стакан, ещё стакан и яблоки',
    post_attachments: [photo('pie', 2)],
    status: 'scheduled' as const,
    scheduled_at: onDay(1, 10),
  },
  {
    post_text: 'Хлеб на закваске: пять дней до первого каравая',
    post_attachments: [photo('pie', 5)],
  },
];

/** The owner of the team that the account edits for corrects one of its posts. */
export function correctRecipe(world: World, account: Account) {
  const team = findMemberships(world, account).find(({ member }) => member.role === 'editor');
  if (!team) return;
  const { workspace } = team;
  const post = getGarageItems(workspace.owner).find(({ post_text }) =>
    post_text?.startsWith('Хлеб'),
  );
  if (post?.status !== 'pending') return;
  updateItem(workspace.owner, post, {
    text: 'Хлеб на закваске: шесть дней до первого каравая.\n\nДень первый: мука, вода и терпение.',
  });
  record(workspace, workspace.owner, 'content.update', { object_id: post.id });
}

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
  // The owner's posts and the account's own, the oldest first.
  for (const post of recipePosts()) addItem(host, { ...post, target_group: String(RECIPES) });

  const other = newTeam(host, 'Побережье', [[COAST, 'Побережье сегодня']]);
  record(other, host, 'workspace.created');
  invite(other, account.email);
  getWorkspaces(world).push(own, recipes, other);
}
