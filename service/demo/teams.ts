/*
 * Sets up three teams around one account: its own, one where it is an editor, and one that has
 * only invited it. demoTeams builds each team in full, with members, audit records and posts, and
 * adds all three to the world at the end. correctRecipe then plays a later edit by the other
 * owner, so it needs demoTeams to have run before.
 */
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
import { hoursBefore } from './daytime';
import { onDay, photo } from './garage';

/**
 * In milliseconds, for use with Date.now(); the ages given to hoursBefore are in hours instead.
 */
const DAY = 24 * 60 * 60 * 1000;

/**
 * Each community gets an id of its own beside its VK id; memberships and invitations refer to the
 * former. The owner is a member from the start, with an empty list of communities, while editors
 * are given explicit ids.
 */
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

/**
 * Covers all communities of the team and runs out after seven days. It writes no audit record; a
 * caller that wants one calls `record` as well.
 */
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
 * A function rather than a constant, so the dates are worked out when the team is made. The two
 * posts with `created_at` and no status are as old as the account's own records in demoTeams: 6
 * and 1.2 days.
 */
const recipePosts = () => [
  {
    post_text: 'Суп из того, что осталось: четыре проверенных сочетания',
    post_attachments: [photo('soup', 4)],
    status: 'sent' as const,
    scheduled_at: onDay(-1, 18),
    sent_to: ['Рецепты без спешки'],
  },
  {
    post_text: 'Керамические ножи «Грань»: минус 20\u00a0% по промокоду ТЕСТО',
    status: 'scheduled' as const,
    scheduled_at: onDay(3, 12),
    is_ad: true,
  },
  { post_text: 'Что варить, когда лень варить?', created_at: hoursBefore(6 * 24) },
  {
    post_text: 'Шарлотка без весов: стакан, ещё стакан и яблоки',
    post_attachments: [photo('pie', 2)],
    status: 'scheduled' as const,
    scheduled_at: onDay(1, 10),
  },
  {
    post_text: 'Хлеб на закваске: пять дней до первого каравая',
    post_attachments: [photo('pie', 5)],
    created_at: hoursBefore(1.2 * 24),
  },
];

/** The owner of the team that the account edits for corrects one of its posts. */
export function correctRecipe(world: World, account: Account) {
  // In the team of its own the account has the role `owner`, so this search passes over it.
  const team = findMemberships(world, account).find(({ member }) => member.role === 'editor');
  if (!team) return;
  const { workspace } = team;
  // Finds the bread post of recipePosts by its first word; rewording that opening there means
  // changing it here.
  const post = getGarageItems(workspace.owner).find(({ post_text }) =>
    post_text?.startsWith('Хлеб'),
  );
  // Also ends the function when no post was found. recipePosts sets no status on this post, so it
  // has to be pending by the time of the call.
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
  // Follows the order of the list above: swap the two communities there and the editor gets the
  // wrong one.
  const [kitchen, town] = own.communities;
  // Turns days into the hours that hoursBefore takes, so fractions work: 39.9 days is 2.4 hours
  // after 40.
  const at = (days: number) => ({ created_at: hoursBefore(days * 24) });
  record(own, account, 'workspace.created', at(40));
  for (const community of own.communities) {
    record(own, account, 'community.connected', { community, ...at(39.9) });
  }
  if (kitchen) own.members.push(newMembership(editor, 'editor', [kitchen.id]));
  record(own, account, 'invitation.created', { object_label: editor.email, ...at(39.8) });
  record(own, editor, 'invitation.accepted', at(39.5));
  // Each round is one post's life: created, edited 2.4 hours later, and sent for publishing 14.4
  // hours after creation. For 31.2 that gives 31.2, 31.1 and 30.6 days ago, so rounds don't
  // overlap.
  for (const days of [31.2, 24.7, 17.4, 9.1, 4.5]) {
    record(own, editor, 'content.create', { community: kitchen, ...at(days) });
    record(own, editor, 'content.update', { community: kitchen, ...at(days - 0.1) });
    record(own, account, 'content.publish_requested', { community: kitchen, ...at(days - 0.6) });
  }
  record(own, account, 'content.create', { community: town, ...at(1.3) });
  invite(own, 'irina@example.com');
  record(own, account, 'invitation.created', { object_label: 'irina@example.com' });

  const recipes = newTeam(host, 'Рецепты', [[RECIPES, 'Рецепты без спешки']]);
  const [shared] = recipes.communities;
  if (shared) recipes.members.push(newMembership(account, 'editor', [shared.id]));
  record(recipes, host, 'invitation.created', { object_label: account.email, ...at(20) });
  record(recipes, account, 'invitation.accepted', at(19.6));
  // Owner and account take turns, from the oldest to the newest, which keeps the records in order
  // of time.
  for (const [days, actor] of [
    [12, host],
    [6, account],
    [2.5, host],
    [1.2, account],
  ] as const) {
    record(recipes, actor, 'content.create', { community: shared, ...at(days) });
  }
  record(recipes, host, 'content.publish_requested', { community: shared, ...at(1) });
  // The owner's posts and the account's own, the oldest first.
  for (const post of recipePosts()) addItem(host, { ...post, target_group: String(RECIPES) });

  const other = newTeam(host, 'Побережье', [[COAST, 'Побережье сегодня']]);
  record(other, host, 'workspace.created');
  invite(other, account.email);
  // The teams join the world only here, after their members and invitations are complete.
  getWorkspaces(world).push(own, recipes, other);
}
