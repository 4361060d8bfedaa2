/*
 * Saves an API key for the sensor service and checks that the devices chosen earlier are still
 * stored.
 */
import { expect } from '@playwright/test';
import type { Settings } from '@/records/settings/settings';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import type { Journey } from '../../Journey';
import { openTools } from '../../openTools';

export const journey: Journey = {
  // The device is there beforehand, so the check can tell whether saving the key disturbs it.
  data: () => connectedAccount({ narodmon_device_ids: [12345] }),
  open: async (user) => {
    await openTools(user);
    await user.press('Народмон');
    await user.write('API-ключ', 'aB3dE5fG7hJ9k');
  },
  press: (user) => user.press('Сохранить ключ'),
  done: async (user) => user.heard('API-ключ сохранён'),
  truth: async ({ account }) => {
    const { narodmon_api_key, narodmon_device_ids } = await account.request<Settings>(
      'GET',
      '/settings',
    );
    // Key and devices are compared together: a save that stored the key but emptied the list would
    // fail.
    expect([narodmon_api_key, narodmon_device_ids]).toEqual(['aB3dE5fG7hJ9k', [12345]]);
  },
};
