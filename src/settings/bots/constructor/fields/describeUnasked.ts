import type { BotScenario, BotStep } from '@/records/bot/botScenario';

/** Warns at a question with buttons that not everybody gets to the questions below it. */
export function describeUnasked({ steps }: BotScenario, step: BotStep): string | undefined {
  const options = step.options ?? [];
  const ends = options.filter(({ then }) => then !== 'next');
  if (ends.length === 0 || steps.at(-1)?.id === step.id) return undefined;
  return ends.length === options.length && !step.optional
    ? 'Вопросы ниже не зададутся: варианты к ним не ведут'
    : 'Вопросы ниже зададутся не после всех вариантов';
}
