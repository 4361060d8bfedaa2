import { botTemplates } from '../bots/botTemplates';
import { TOWN } from './communities';
import { demoPeople } from './people';

/** The bot of the town's community, in use for months. */
export const demoBot = () => ({
  version: 2 as const,
  rev: 12,
  greeting:
    'Здравствуйте! Это «Город у моря». Выберите, с чем вы к нам, или просто напишите — ответим.',
  scenarios: botTemplates()
    .filter(({ template }) => ['ad', 'news', 'faq'].includes(template))
    .map((button) => ({
      ...button,
      enabled: true,
      price: button.template === 'ad' ? '1500 ₽' : null,
    })),
});

const outcomes = [
  { kind: 'draft', label: 'Черновик в Гараже', steps: ['Реклама', 'Что рекламируем', 'Материалы'] },
  { kind: 'other', label: 'Получил ответ', steps: ['Частые вопросы', 'Когда вы работаете?'] },
  { kind: 'abandoned', label: 'Не закончил', steps: ['Реклама', 'Что рекламируем'] },
  { kind: 'lead', label: 'Заявка у вас в сообщениях', steps: ['Предложить новость', 'Материалы'] },
  { kind: 'operator', label: 'Ответил администратор', steps: ['Реклама'] },
  { kind: 'in_progress', label: 'Ещё отвечает', steps: ['Предложить новость'] },
] as const;

/** The last conversations with a bot, the newest first; one person has no name. */
function demoBotDialogs(count: number) {
  const people = demoPeople();
  return Array.from({ length: count }, (_, index) => {
    const { id, first_name, last_name } = people[(index + 1) % people.length] as (typeof people)[0];
    const { steps, ...outcome } = outcomes[(index + 5) % outcomes.length] as (typeof outcomes)[0];
    const at = (minutes: number) =>
      new Date(Date.now() - (index * 211 + 15 - minutes) * 60_000).toISOString();
    return {
      peer_id: id,
      name: index === 7 ? null : `${first_name} ${last_name}`,
      started_at: at(0),
      last_at: at(steps.length),
      steps: steps.map((label, step) => ({ at: at(step), label })),
      outcome,
    };
  });
}

export const demoBotJournal = () => ({ [TOWN]: demoBotDialogs(50) });
