/*
 * Deletes the account after its password is typed, then proves it by trying to sign in again.
 */
import { expect } from '@playwright/test';
import type { Journey } from '../../Journey';

export const journey: Journey = {
  endsAccount: true,
  open: async (user) => {
    await user.press('Ещё');
    await user.press(/^Аккаунт/);
    await user.press('Удалить аккаунт');
    await user.type('Пароль от RAZUDE', user.account.password);
  },
  press: (user) => user.press('Удалить навсегда'),
  done: async (user) => user.heard('Аккаунт удалён'),
  truth: async ({ page, account: { email, password } }) => {
    // Goes to the service directly with the same email and password, so the answer doesn't depend
    // on the app's own screens.
    const reply = await page.request.post('/api/v1/auth/login', { data: { email, password } });
    expect(reply.status(), 'a new sign-in').toBe(401);
  },
};
