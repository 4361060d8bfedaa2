/*
 * Delivers the parser for an order that is already paid, acting as staff. Opening the delivery
 * form is part of open, and press confirms it. The account must then own one parser, named after
 * the order.
 */
import { expect } from '@playwright/test';
import type { Parser } from '@/records/parsers';
import type { Journey } from '../../Journey';
import { openOrderAsStaff, withOrder } from '../../orders';

/** Hands out the parser of a paid order. */
export const journey: Journey = {
  data: withOrder({ status: 'paid' }),
  open: async (user) => {
    await openOrderAsStaff(user);
    await user.press('Выдать парсер');
  },
  press: (user) => user.press('Подтвердить выдачу'),
  done: async (user) => user.heard('Парсер выдан') || user.heard(/уже изменился: «Выдан»/),
  truth: async ({ account }) => {
    const parsers = await account.request<Parser[]>('GET', '/parsers');
    expect(parsers.map(({ name }) => name)).toEqual(['Рынок']);
  },
};
