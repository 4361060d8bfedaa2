/*
 * Turns on birthday greetings for one community and gives them a text, then reads the stored
 * config back through the same path that the screen's rival device writes to. The rival changes
 * just the posting time, so both edits have to survive side by side.
 */
import { expect } from '@playwright/test';
import type { BirthdayConfigRead } from '@/records/settings/birthday';
import { TOWN } from '../../../../service/demo/communities';
import type { TestAccount } from '../../../../service/testing/testAccount';
import { openTownCard } from '../../guarded';
import type { Journey } from '../../Journey';

const path = `/vk/birthday/${TOWN}/config`;

const load = async (account: TestAccount) =>
  (await account.request<BirthdayConfigRead>('GET', path)).config;

/** Switches a community's birthday greetings on, with a text of their own. */
export const journey: Journey = {
  open: async (user) => {
    await openTownCard(user);
    await user.press('Поздравления с днём рождения');
    await user.write('Текст', 'С праздником, соседи!');
    const isOn = user.page.getByRole('switch', { name: 'Поздравления с днём рождения' });
    // A press flips the switch, so it is pressed only while off; if it is on already, another
    // press would turn the greetings off.
    if (!(await isOn.isChecked())) await user.press(isOn);
  },
  press: (user) => user.press('Сохранить'),
  done: async (user) => user.heard('Сохранено'),
  truth: async ({ account }) => {
    const config = await load(account);
    expect(config).toMatchObject({ enabled: true, text: 'С праздником, соседи!' });
    // Either time is right: 18:30 if the other device has written, 09:00 if it hasn't.
    expect(['09:00', '18:30']).toContain(config.post_time);
  },
  others: {
    'another device changes their time': async ({ account }) =>
      account.request('PUT', path, { ...(await load(account)), post_time: '18:30' }),
  },
};
