/*
 * Signs in with the account's email and password, and is done when the garage shows.
 */
import type { Journey } from '../../Journey';

export const journey: Journey = {
  startsSignedOut: true,
  open: async (user) => {
    await user.type('Email', user.account.email);
    await user.type('Пароль', user.account.password);
  },
  press: (user) => user.press('Войти'),
  done: (user) => user.sees('Гараж'),
  truth: (user) => user.findsTheApp(),
};
