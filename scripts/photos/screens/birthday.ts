import type { Page } from '@playwright/test';
import { TOWN } from '../../../service/demo/communities';
import { connectedGroups } from '../../../service/demo/connectedAccount';
import { down, row, type Screen, scrollTo, townCard } from '../Screen';

const greetings = ['Ещё', 'Сообщества VK', townCard, row('Поздравления с днём рождения')];

const openPost = (page: Page) =>
  page
    .getByRole('button', { name: /именинник/ })
    .first()
    .click();

const writeText = (page: Page) =>
  page.getByRole('textbox', { name: 'Текст', exact: true }).fill('С праздником!');

/** Signed in here, but not to VK. */
const withoutLogin = { settings: { groups: connectedGroups(), active_group_id: String(TOWN) } };

export const birthdayScreens: Screen[] = [
  { name: 'birthday', steps: greetings },
  { name: 'birthday-changed', steps: [...greetings, 'Раз в месяц'] },
  { name: 'birthday-text', steps: [...greetings, scrollTo('КАРТИНКА')] },
  { name: 'birthday-journal', steps: [...greetings, down] },
  { name: 'birthday-post', steps: [...greetings, down, openPost] },
  { name: 'birthday-leave', steps: [...greetings, writeText, 'Назад'] },
  { name: 'birthday-new', data: withoutLogin, steps: greetings },
  { name: 'birthday-sideways', landscape: true, steps: greetings },
];
