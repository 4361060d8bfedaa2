import type { BotScenario, BotStep } from '@/records/bot/botScenario';

/** Warns at a question with buttons that not everybody gets to the questions below it. */
export function describeUnasked({ steps }: BotScenario, step: BotStep): string | undefined {
  const options = step.options ?? [];
  const ends = options.filter(({ then }) => then !== 'next');
  if (ends.length === 0 || steps.at(-1)?.id === step.id) return undefined;
  return ends.length === options.length && !step.optional
    ? 'Вопросы ниже никто не увидит: ни один вариант к ним не ведёт'
    : 'Вопросы ниже увидят не все: есть варианты, которые к ним не ведут';
}
