import type { CommentGuardConfig, GuardEvent } from '@/records/settings/guard';
import { TOWN } from '../../service/demo/communities';
import { connectedAccount, connectedGroups } from '../../service/demo/connectedAccount';
import { FIRST_PERSON } from '../../service/demo/people';
import type { TestAccount } from '../../service/testing/testAccount';
import { asked } from './accountContent';
import type { User } from './User';

const base = `/vk/comment-guard/${TOWN}`;
const MARINA = FIRST_PERSON + 2;

/** An account whose active community has a moderator, and a reader's comment under its newest post. */
export const guardedTown = (more = {}) => ({
  ...connectedAccount({
    groups: connectedGroups().map((group) => ({ ...group, comment_guard: { enabled: true } })),
  }),
  vk: asked('Купите слона').vk,
  ...more,
});

/** Marina's comment was removed, and she was banned with it. */
export const removedComment = {
  bans: [{ group_id: TOWN, owner_id: MARINA, date: 1, end_date: 0, reason: 0, comment: '' }],
  guardEvents: [
    {
      group_id: String(TOWN),
      comment_id: 9,
      object_id: 1,
      from_id: MARINA,
      from_name: 'Марина Ковалёва',
      text: 'Когда ярмарка?',
      action: 'deleted_banned',
    },
  ],
};

/** Opens the community's page in the settings. */
export async function openTownCard(user: User) {
  await user.press('Ещё');
  await user.press('Сообщества VK');
  await user.press(
    user.page.getByRole('button', { name: 'Город у моря' }).filter({ hasText: 'id ' }),
  );
}

export async function openGuard(user: User, tab: string) {
  await openTownCard(user);
  await user.press('Модератор');
  await user.press(tab);
}

const load = <T>(account: TestAccount, part: string) =>
  account.request<T>('GET', `${base}/${part}`);

export const getRules = async (account: TestAccount) =>
  (await load<{ config: CommentGuardConfig }>(account, 'config')).config;

export const saveRules = (account: TestAccount, config: CommentGuardConfig) =>
  account.request('PUT', `${base}/config`, config);

/** Who is banned, by number from the first person that VK knows. */
export const getBanned = async (account: TestAccount) =>
  (await load<{ items: { owner_id: number }[] }>(account, 'banned')).items.map(
    ({ owner_id }) => owner_id - FIRST_PERSON,
  );

export const getJournal = async (account: TestAccount) =>
  (await load<{ items: GuardEvent[] }>(account, 'events')).items.map(({ action }) => action);
