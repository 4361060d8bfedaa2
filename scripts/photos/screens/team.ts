/*
 * Photographs the team as an editor sees it, from the list to leaving it. `editor` continues the
 * path of `team`, and `returnOffline` comes after it, when the state has already loaded once.
 */
import type { Page } from '@playwright/test';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { down, fail, type Screen } from '../Screen';

const team = ['Ещё', 'Команда'];
const editor = [...team, 'Рецепты'];

/** Leaves the app and comes back without a connection. */
const returnOffline = async (page: Page) => {
  // The failure must be set before the event, which is what makes the app ask for the state again.
  await fail('GET', '/team/state')(page);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
};

export const teamScreens: Screen[] = [
  { name: 'team', steps: team },
  { name: 'team-end', steps: [...team, down] },
  { name: 'team-none', data: connectedAccount(), steps: team },
  { name: 'team-editor', steps: editor },
  { name: 'team-history', steps: [...editor, 'История командной работы'] },
  { name: 'team-leave', steps: [...editor, 'Выйти из команды'] },
  { name: 'team-hidden', steps: [...editor, returnOffline, 'Назад'] },
];
