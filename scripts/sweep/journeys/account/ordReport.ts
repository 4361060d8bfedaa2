/*
 * Corrects the amount in a waiting advertising report and submits it. The account starts with one
 * ready report, and the check counts how often the service has passed it on.
 */
import { expect } from '@playwright/test';
import type { OrdReport } from '@/records/ord';
import { connectedAccount } from '../../../../service/demo/connectedAccount';
import type { Journey } from '../../Journey';

/**
 * The amount starts at 1500, so the 2000 expected in truth can only come from the form.
 */
export const waitingReport: Partial<OrdReport> = {
  status: 'ready',
  item_preview: 'Посуда со скидкой',
  advertiser_name: 'ИП Громов',
  date_end_fact: '2026-01-20',
  act_number: '204',
  amount: '1500',
};

/**
 * The service's reply also carries a count of submissions.
 */
type Stored = OrdReport & { submissions: number };

export const journey: Journey = {
  data: () => ({ ...connectedAccount({ ord_enabled: true }), ordReports: [waitingReport] }),
  open: async (user) => {
    await user.press('Ещё');
    await user.press(/^ОРД-отчёты/);
    await user.press(/^Посуда со скидкой/);
    await user.write('Сумма, ₽', '2000');
  },
  press: (user) => user.press('Подать сейчас'),
  // Either message will do: a repeated press can meet a report that is already submitted.
  done: async (user) =>
    user.heard('Данные отчёта отправлены в Яндекс ОРД') || user.heard('Отчёт уже подан'),
  truth: async ({ account }) => {
    const reports = await account.request<Stored[]>('GET', '/ord/reports');
    // One report, the new amount, one submission. Submitting twice would give ['2000', 2].
    expect(reports.map(({ amount, submissions }) => [amount, submissions])).toEqual([['2000', 1]]);
  },
};
