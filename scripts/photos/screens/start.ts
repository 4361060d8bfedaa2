/*
 * Photographs the way in and the first tab as different accounts find it: signed out, new, young,
 * without a key or blocked. Screens with `signedOut` begin at the sign-in form, and an empty
 * `steps` means that the opening screen itself is the picture. `links` fills in posts to place,
 * after which a screen may press the button for all of them.
 */
import type { Page } from '@playwright/test';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { down, goOffline, pause, type Screen, type } from '../Screen';
import { keyless } from './connect';

/**
 * The minus marks the owner as a community. `home-links-dead` appends digits to the post's number,
 * so 2 becomes 200001.
 */
const POST_OF_VK = `https://vk.com/wall-${TOWN}_2`;

const links =
  (...texts: string[]) =>
  async (page: Page) => {
    // `last()` is looked up anew in each round. This relies on an empty field appearing below the
    // filled one; otherwise a text would replace the one before it.
    for (const text of texts)
      await page.getByPlaceholder('Ссылка на пост VK или Telegram').last().fill(text);
  };

/**
 * Taken when the module loads, so the account is as old as the run.
 */
const youngAccount = connectedAccount({ created_at: new Date().toISOString() });

const blocked = connectedAccount({
  vk_token_invalid_at: new Date().toISOString(),
  vk_token_invalid_reason: 'blocked',
});

export const startScreens: Screen[] = [
  { name: 'signin', steps: [], signedOut: true },
  { name: 'signin-register', steps: ['Зарегистрироваться'], signedOut: true },
  { name: 'signin-reset', steps: ['Забыли пароль?'], signedOut: true },
  {
    name: 'signin-reset-code',
    steps: [
      ...['Забыли пароль?', type('Email', 'anna@example.com'), 'Отправить код'],
      ...[type('Код из письма', '111111'), type('Новый пароль', 'новый пароль')],
      'Сменить пароль',
    ],
    signedOut: true,
  },
  { name: 'start', steps: [] },
  { name: 'home-links', steps: [links(POST_OF_VK, 'https://t.me/gorod/12', 'просто слова'), down] },
  {
    name: 'home-links-dead',
    steps: [links(`${POST_OF_VK}00001`, `${POST_OF_VK}00002`), 'Разместить все (2)', pause],
  },
  {
    name: 'home-links-offline',
    steps: [
      links(POST_OF_VK, `https://vk.com/wall-${TOWN}_3`),
      ...[goOffline, 'Разместить все (2)', pause],
    ],
  },
  { name: 'home-new', data: {}, steps: [] },
  { name: 'home-first', data: youngAccount, steps: [] },
  { name: 'home-keyless', data: keyless, steps: [links(POST_OF_VK)] },
  { name: 'home-blocked', data: blocked, steps: [] },
];
