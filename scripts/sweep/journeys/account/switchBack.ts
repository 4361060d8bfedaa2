import { expect } from '@playwright/test';
import type { Settings } from '@/records/settings/settings';
import type { Journey } from '../../Journey';
import type { User } from '../../User';

/** Presses a switch that saves at once, and thinks better of it before the service has answered. */
export const journey: Journey = {
  open: async (user) => {
    await user.press('Ещё');
    await user.press('Уведомления');
  },
  press: async (user) => {
    const save = user.page.getByRole('button', { name: 'Сохранить' });
    if (!(await isShownOn(user)) && (await save.isVisible())) return user.press(save);
    if (!(await isShownOn(user))) await user.press(posted(user));
    await user.press(posted(user));
  },
  done: async (user) => !(await isShownOn(user)) && !(await isStoredOn(user)),
  truth: async (user) => expect(await isStoredOn(user)).toBe(false),
};

const posted = (user: User, state = {}) =>
  user.page.getByRole('switch', { name: 'Размещённые', ...state });
/** Doesn't wait for the switch: the sign-in may be over. */
const isShownOn = (user: User) => posted(user, { checked: true }).isVisible();
const isStoredOn = async ({ account }: User) =>
  (await account.request<Settings>('GET', '/settings')).notify_posted;
