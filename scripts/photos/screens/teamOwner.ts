/*
 * Photographs the team as its owner sees it: communities, members, invitations and history. `hub`
 * is the common beginning, and `communities`, `member` and `invite` each copy it and add their own
 * steps, so a change to `hub` reaches all of them.
 */
import type { Page } from '@playwright/test';
import { down, row, type Screen, type } from '../Screen';

/**
 * Finds the entry by a part of its text, so other words around it don't matter.
 */
const team = (page: Page) => page.getByText('Вы владелец').click();
const hub = ['Ещё', 'Команда', team];
const communities = [...hub, 'Сообщества команды'];
const member = [...hub, 'denis@example.com'];
/**
 * Stops before the invitation is sent: the address is typed and a community chosen.
 */
const invite = [
  ...hub,
  'Пригласить редактора',
  type('Почта коллеги в RAZUDE', 'marina@example.com'),
  'Тёплая кухня',
];

export const teamOwnerScreens: Screen[] = [
  { name: 'team-owner', steps: hub },
  { name: 'team-owner-end', steps: [...hub, down] },
  { name: 'team-owner-close', steps: [...hub, down, row('Закрыть команду')] },
  { name: 'team-owner-communities', steps: communities },
  { name: 'team-owner-connect', steps: [...communities, 'Приют «Добрая лапа»', down] },
  { name: 'team-owner-menu', steps: [...communities, 'Действия с группой «Город у моря»'] },
  { name: 'team-owner-invite', steps: invite },
  { name: 'team-owner-withdraw', steps: [...hub, 'irina@example.com'] },
  { name: 'team-owner-member', steps: member },
  { name: 'team-owner-remove', steps: [...member, 'Исключить из команды'] },
  { name: 'team-owner-history', steps: [...hub, 'История командной работы'] },
];
