/*
 * Checks the Russian lines of guardTexts against tables of cases: the state of a guard, the
 * consequences of a rule and the outcome of an event. Configs and events go through their schemas
 * first, so a case names only the fields it is about and the rest take their defaults.
 */
import {
  type CommentGuardConfig,
  CommentGuardConfigSchema,
  GuardEventSchema,
} from '@/records/settings/guard';
import { actionLabel, actionSummary, guardSubtitle } from './guardTexts';

type Guard = Partial<Omit<CommentGuardConfig, 'stop_words'>> & { stop_words?: number };

// The expected lines also rest on the schema's defaults: links_external is on unless a case turns
// it off, which is why the third case mentions links without setting them.
test.each<[Guard, string]>([
  [{ enabled: false, flood: true }, 'Выключен'],
  [{ links_external: false }, 'Включён'],
  [{ flood: true, stop_words: 3 }, 'Включён · ссылки, 3 стоп-слова, флуд'],
  [{ links_external: false, observe: true, stop_words: 11 }, 'Наблюдение · 11 стоп-слов'],
])('the state of a guard: %j', ({ stop_words = 0, ...fields }, line) => {
  const words = Array.from({ length: stop_words }, (_, index) => ({ pattern: `слово ${index}` }));
  // The case's fields are spread last, so that the first one can override `enabled: true`.
  const config = CommentGuardConfigSchema.parse({ enabled: true, stop_words: words, ...fields });
  expect(guardSubtitle(config)).toBe(line);
  // A missing key matters only to an enabled guard; a disabled one keeps its line.
  const withoutKey = config.enabled ? 'Не работает: нет ключа сообщества' : line;
  expect(guardSubtitle(config, false)).toBe(withoutKey);
});

test.each([
  [{ reply: '  ', ban: null, ban_on_repeat: true }, 'только удалить'],
  [{ reply: '', ban: 'forever', ban_on_repeat: false }, 'удалить · блокировать навсегда'],
  [
    { reply: 'Нельзя', ban: 'week', ban_on_repeat: true },
    'удалить · ответить · блокировать на неделю со 2-го раза',
  ],
] as const)('what a broken rule leads to: %j', (action, line) => {
  expect(actionSummary(action)).toBe(line);
});

test.each([
  [{ action: 'observed' }, 'удалил бы'],
  [{ action: 'observed', ban_term: 'days3' }, 'удалил бы · заблокировал бы на 3 дня'],
  [
    { action: 'deleted_banned', error: 'без причины', reply_comment_id: 5 },
    'удалён, автор заблокирован · без причины · ответ отправлен',
  ],
  [{ action: 'failed' }, 'Не удалось удалить: неизвестная ошибка'],
])('what became of a comment: %j', (fields, line) => {
  const ids = { id: 'e', group_id: '1', comment_id: 1, object_id: 1, from_id: 1 };
  const told = { source: 'wall', rule: '', created_at: '' };
  expect(actionLabel(GuardEventSchema.parse({ ...ids, ...told, ...fields }))).toBe(line);
});
