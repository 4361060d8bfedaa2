import { setTimeout as sleep } from 'node:timers/promises';
import { isDeepStrictEqual } from 'node:util';
import type { Settings } from '@/records/settings/settings';
import { KITCHEN } from '../../service/demo/communities';
import type { Journey } from './Journey';

// What other phones of the same account do, for the `others` of journeys.

/** Whatever was begun for the community before must still go there. */
export const switchesCommunity: Journey['others'] = {
  'another phone switches the community': async (user) => {
    const { account, page } = user;
    await account.request('PUT', '/settings/active-group', { group_id: String(KITCHEN) });
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    for (let tries = 0; tries < 30 && !user.heard('Активная группа: Тёплая кухня'); tries++)
      await sleep(100);
  },
};

/** A slow line: the other phone has read the settings before this press, and saves them all right after it. */
export const savesOlderSettings: Journey['others'] = {
  'another phone saves its older settings': async ({ account }) => {
    async function read() {
      const settings = await account.request<Settings>('GET', '/settings');
      const { groups, vk_token, notify_posted } = settings;
      return { groups, vk_token, notify_posted };
    }
    const old = await read();
    for (let tries = 0; tries < 50 && isDeepStrictEqual(await read(), old); tries++)
      await sleep(100);
    await account.request('POST', '/settings', old);
  },
};
