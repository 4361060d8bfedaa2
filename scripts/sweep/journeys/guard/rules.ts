/*
 * Saves a stop word in the moderator's rules while another device may add its own. Truth reads the
 * rules back and accepts them with or without the rival's word.
 */
import { expect } from '@playwright/test';
import { getRules, guardedTown, openGuard, saveRules } from '../../guarded';
import type { Journey } from '../../Journey';

/** Saves the moderator's rules with a word that is still being typed. */
export const journey: Journey = {
  data: guardedTown,
  open: async (user) => {
    await openGuard(user, 'Правила');
    // A word that is already typed is not typed a second time.
    if (!user.hasTyped('казин*')) await user.type('Добавить стоп-слово', 'казин*');
  },
  press: (user) => user.press('Сохранить'),
  done: async (user) => user.heard('Сохранено'),
  truth: async ({ account }) => {
    const { stop_words } = await getRules(account);
    // The rival's word is dropped before comparing, so ['казин*', 'займ'] and ['казин*'] both
    // pass, while a doubled 'казин*' fails.
    const words = stop_words.map(({ pattern }) => pattern).filter((word) => word !== 'займ');
    expect(words).toEqual(['казин*']);
  },
  others: {
    'another device adds a word too': async ({ account }) => {
      const rules = await getRules(account);
      const stop_words = [...rules.stop_words, { pattern: 'займ', action: null }];
      await saveRules(account, { ...rules, stop_words });
    },
  },
};
