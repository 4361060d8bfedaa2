/*
 * Signs out on every device, then checks that a token issued earlier has stopped working.
 */
import { expect } from '@playwright/test';
import type { Journey } from '../../Journey';

export const journey: Journey = {
  open: async (user) => {
    await user.press('Ещё');
    await user.press(/^Аккаунт/);
  },
  press: async (user) => {
    await user.press('Выйти на всех устройствах');
    await user.press('Выйти везде');
  },
  done: async (user) => user.heard('Вы вышли на всех устройствах'),
  truth: async ({ page, account }) => {
    // Sends the token itself, because the app leaving its screens wouldn't show that the service
    // refuses it.
    const headers = { Authorization: `Bearer ${account.accessToken}` };
    const reply = await page.request.get('/api/v1/auth/me', { headers });
    expect(reply.status(), 'the first sign-in').toBe(401);
  },
};
