/*
 * Turns on one notification and checks the stored value.
 */
import { expect } from '@playwright/test';
import type { Settings } from '@/records/settings/settings';
import type { Journey } from '../../Journey';
import { savesOlderSettings } from '../../otherPhones';

/** Presses a switch that saves at once. */
export const journey: Journey = {
  open: async (user) => {
    await user.press('Ещё');
    await user.press('Уведомления');
  },
  press: async (user) => {
    // Finds the switch only while it is off, so a repeated press can't turn it off again.
    const isOff = user.page.getByRole('switch', { name: 'Размещённые', checked: false });
    // If the switch wasn't saved, a button "Сохранить" appears.
    await user.press((await isOff.isVisible()) ? isOff : 'Сохранить');
  },
  // Asks the service, because the switch can show as on before it is saved.
  done: async ({ account }) => isOn(await account.request<Settings>('GET', '/settings')),
  truth: async ({ account }) =>
    expect(isOn(await account.request<Settings>('GET', '/settings'))).toBe(true),
  others: savesOlderSettings,
};

/**
 * Declared below its users, which works because they call it only after the module has loaded.
 */
const isOn = ({ notify_posted }: Settings) => notify_posted;
