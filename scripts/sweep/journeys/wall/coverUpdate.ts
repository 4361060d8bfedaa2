import { expect } from '@playwright/test';
import { getCoverTexts, openCover } from '../../cover';
import type { Journey } from '../../Journey';
import { switchesCommunity } from '../../otherPhones';

/** Puts a text on the cover. */
export const journey: Journey = {
  open: async (user) => {
    await openCover(user);
    await user.write('Область 1: текст', 'Каток открыт');
  },
  press: (user) => user.press('Обновить обложку'),
  done: async (user) => user.heard(/^Обложка обновлена/),
  truth: async ({ account }) => expect(await getCoverTexts(account)).toEqual(['Каток открыт']),
  others: switchesCommunity,
};
