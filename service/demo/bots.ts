/*
 * Builds the demo community's bot and a journal of its past conversations. The bot takes three of
 * the ready templates and switches them on, with a price for the advertising one. The journal
 * walks back in time from a dialogue still in progress, picking a person and an outcome for each
 * entry by a generator seeded with its index.
 */
import { botTemplates } from '../bots/botTemplates';
import { seededRandom } from '../pictures/random';
import { TOWN } from './communities';
import { daytime } from './daytime';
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
  { kind: 'draft', label: 'Черновик в Гараже', steps: ['Предложить новость', 'Материалы'] },
  { kind: 'other', label: 'Получил ответ', steps: ['Частые вопросы', 'Когда вы работаете?'] },
  { kind: 'other', label: 'Получил ответ', steps: ['Частые вопросы', 'Как с вами связаться?'] },
  { kind: 'abandoned', label: 'Не закончил', steps: ['Реклама', 'Что рекламируем'] },
  { kind: 'abandoned', label: 'Не закончил', steps: ['Предложить новость'] },
  { kind: 'lead', label: 'Заявка у вас в сообщениях', steps: ['Предложить новость', 'Материалы'] },
  { kind: 'operator', label: 'Ответил администратор', steps: ['Реклама'] },
] as const;
const running = {
  kind: 'in_progress',
  label: 'Ещё отвечает',
  steps: ['Предложить новость'],
} as const;

/** The last conversations with a bot, the newest first; one person has no name. */
function demoBotDialogs(count: number) {
  // The first person is left out: connectedAccount takes that one's photo for the owner of the
  // demo account.
  const [, ...people] = demoPeople();
  let ago = 15;
  return Array.from({ length: count }, (_, index) => {
    const { between, pick } = seededRandom(`dialog${index}`);
    const { id, first_name, last_name } = pick(people);
    // The newest conversation is the one still running. The rest of the record, without `steps`,
    // becomes the outcome.
    const { steps, ...outcome } = index === 0 ? running : pick(outcomes);
    const began = ago;
    // Each conversation begins 40 to 600 minutes before the one above it, which keeps the list
    // sorted from the newest.
    ago += Math.round(between(40, 600));
    // Steps are a minute apart on the scale of `daytime`: with `began` at 15, three steps fall at
    // 15, 14 and 13, and `last_at` at 12.
    const at = (minutes: number) => new Date(daytime(began - minutes) * 1000).toISOString();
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
