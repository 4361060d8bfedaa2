/*
 * Restores the earlier cover of an account that starts with a designed one.
 */
import { expect } from '@playwright/test';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import { demoCover } from '../../../../service/demo/cover';
import { getCoverTexts, openCover } from '../../cover';
import type { Journey } from '../../Journey';

/** Brings back the cover from before the design. */
export const journey: Journey = {
  data: () => ({ ...connectedAccount(), cover: demoCover() }),
  open: openCover,
  press: async (user) => {
    await user.press('Восстановить');
    // The confirmation has the same label as the button that opens it.
    await user.press('Восстановить');
  },
  done: async (user) => user.heard(/^Обложка восстановлена/),
  // With the design undone, no texts may be left on the cover.
  truth: async ({ account }) => expect(await getCoverTexts(account)).toEqual([]),
};
