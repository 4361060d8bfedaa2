/*
 * Hands the app a community's key as shared text, then gets it checked and saved. The account has
 * one community without a key. The same key goes into the shared address and the form field, and
 * is finally compared with the stored one.
 */
import { expect } from '@playwright/test';
import type { Settings } from '@/records/settings/settings';
import { TOWN } from '../../../../service/demo/communities';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import { communityKey } from '../../../../service/vk/demoKeys';
import type { Journey } from '../../Journey';
import { savesOlderSettings } from '../../otherPhones';

const key = communityKey(TOWN);

export const journey: Journey = {
  data: () =>
    connectedAccount({ groups: [{ group_id: String(TOWN), display_name: 'Город у моря' }] }),
  open: async (user) => {
    // The time makes the text unique: the app ignores an equal one, which Android may deliver twice.
    const text = `${Date.now()} https://oauth.vk.com/blank.html#access_token_${TOWN}=${key}&expires_in=0`;
    await user.share({ text });
    // The shared text comes first, and this answer clears the way to the community's own key form.
    await user.press('Не сейчас');
    await user.press('Получить ключ');
    await user.type('Ключ сообщества', key);
  },
  press: async (user) => {
    await user.press('Проверить ключ');
    // The save button may not be there to press. The failure is dropped, and the text looked for
    // in done decides whether the journey got through.
    await user.withTimeout(4000, () => user.press('Сохранить')).catch(() => {});
  },
  done: (user) => user.sees('Ключ получен'),
  truth: async ({ account }) => {
    const { groups } = await account.request<Settings>('GET', '/settings');
    // One community, so one key: a second entry would fail as well.
    expect(groups.map(({ community_token }) => community_token)).toEqual([key]);
  },
  others: savesOlderSettings,
};
