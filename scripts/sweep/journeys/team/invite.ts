/*
 * Sends an invitation for one community from the owner's team and reads the team's invitations
 * back.
 */
import { expect } from '@playwright/test';
import type { TeamInvitation } from '@/records/team';
import type { Journey } from '../../Journey';
import { createOwnTeam, getTeamList, openOwnTeam } from '../../openOwnTeam';

const email = 'marina@example.org';

/** Invites an editor to the owner's team. */
export const journey: Journey = {
  before: createOwnTeam,
  open: async (user) => {
    await openOwnTeam(user, 'Пригласить редактора');
    await user.write('Почта коллеги в RAZUDE', email);
    await user.tick('Город у моря');
  },
  press: (user) => user.press('Отправить приглашение'),
  done: (user) => user.sees('Ждём ответа'),
  truth: async ({ account }) => {
    const invitations = await getTeamList<TeamInvitation>(account, 'invitations');
    // Invitations in another state don't count. Comparing whole pairs of address and communities
    // catches both a second pending invitation and one that offers the wrong communities.
    const sent = invitations.filter(({ state }) => state === 'pending');
    expect(sent.map((each) => [each.email, each.community_names])).toEqual([
      [email, ['Город у моря']],
    ]);
  },
};
