/*
 * Renames a variable in the sensor tool and checks that its value stays. The account starts with a
 * single variable, "вода" with value 6, and the stored list is compared after the rename.
 */
import { expect } from '@playwright/test';
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { Variable } from '@/records/variables';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import type { Journey } from '../../Journey';
import { openTools } from '../../openTools';

export const journey: Journey = {
  data: () => ({
    ...connectedAccount(),
    variables: [{ id: generateUuidv7(), name: 'вода', source: 'narodmon', value: '6' }],
  }),
  open: async (user) => {
    await openTools(user);
    await user.press('Народмон');
    // The button's name holds the variable's current name in braces.
    await user.press('Переименовать {вода}');
    await user.type('Новое имя', 'море');
  },
  press: (user) => user.press('Переименовать'),
  done: async (user) => user.heard('Имя обновлено'),
  truth: async ({ account }) => {
    const variables = await account.request<Variable[]>('GET', '/variables');
    // The whole list is compared: a renamed copy beside the old variable would fail, and so would
    // a lost value.
    expect(variables.map(({ name, value }) => [name, value])).toEqual([['море', '6']]);
  },
};
