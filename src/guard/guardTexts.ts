/*
 * Words the guard's settings and journal events as short Russian lines, and picks the ban term to
 * preselect for an event. The functions keep no state: each builds its text from optional parts
 * and drops those that are empty. The journal's card and its confirmations take their wording from
 * here.
 */
import type { BanTerm, CommentGuardConfig, GuardEvent, RuleAction } from '@/records/settings/guard';
import { pluralize } from '@/ui/format/formatNumber';
import { DEFAULT_BAN_TERM, termLabel } from './data/banTerms';

/**
 * Falsy parts vanish together with their separator, so callers can pass `condition && text`
 * directly.
 */
const join = (...parts: (string | null | undefined | false)[]) => parts.filter(Boolean).join(' · ');

/** What happens when a rule is broken, in one line. */
export function actionSummary({ reply, ban, ban_on_repeat }: RuleAction): string {
  const repeat = ban_on_repeat ? ' со 2-го раза' : '';
  // The repeat note is part of the ban's text, so `ban_on_repeat` shows nothing when `ban` is
  // null. A reply of spaces counts as none.
  const more = join(reply.trim() && 'ответить', ban && `блокировать ${termLabel(ban)}${repeat}`);
  return more ? join('удалить', more) : 'только удалить';
}

/** The state of a community's guard in one line. */
export function guardSubtitle(config: CommentGuardConfig | undefined, hasKey = true): string {
  // Being switched off comes before a missing key: a disabled guard is never reported as broken. A
  // config that hasn't loaded reads as switched off, too.
  if (!config?.enabled) return 'Выключен';
  if (!hasKey) return 'Не работает: нет ключа сообщества';
  const { observe, links_external, links_vk, stop_words = [], flood } = config;
  // Both kinds of links share one word. Three stop words and `flood` without links give "3
  // стоп-слова, флуд"; with no rules at all only the state remains.
  const rules = [
    (links_external || links_vk) && 'ссылки',
    stop_words.length > 0 && pluralize(stop_words.length, 'стоп-слово', 'стоп-слова', 'стоп-слов'),
    flood && 'флуд',
  ];
  return join(observe ? 'Наблюдение' : 'Включён', rules.filter(Boolean).join(', '));
}

/** The rule that a comment has broken. */
export function ruleLabel(rule: GuardEvent['rule'], matched: string | null): string {
  if (rule === 'stop_word') return matched ? `стоп-слово: ${matched}` : 'стоп-слово';
  const labels: Partial<Record<string, string>> = {
    link_external: 'ссылка на сайт',
    link_vk: 'ссылка ВКонтакте',
    flood: 'флуд',
    manual: 'вручную',
  };
  // A rule without a label gives an empty string, which the card leaves out of its subtitle.
  return labels[rule] ?? '';
}

/**
 * A name that is null or only spaces falls back to the id: 5 becomes "id5".
 */
export const getAuthorName = ({ from_name, from_id }: GuardEvent) =>
  from_name?.trim() || `id${from_id}`;

/** What the guard or an administrator has done with a comment. */
export function actionLabel(event: GuardEvent): string {
  const { action, error, ban_term, reply_comment_id, reply_error } = event;
  const term = termLabel(ban_term);
  const reply = reply_comment_id !== null && 'ответ отправлен';
  switch (action) {
    case 'pending':
      return 'в обработке';
    case 'restored':
      return join('восстановлен', error, reply_error);
    case 'observed':
      return join('удалил бы', term && `заблокировал бы ${term}`);
    case 'deleted':
      return join('удалён', error, reply, reply_error);
    case 'deleted_banned':
      // Without a term the template ends in a space, which `trim` removes before the other parts
      // are joined.
      return join(`удалён, автор заблокирован ${term}`.trim(), error, reply, reply_error);
    case 'failed':
      return `Не удалось удалить: ${error ?? 'неизвестная ошибка'}`;
    case 'skipped':
      return `пропущен: ${error ?? 'не подошёл под правила'}`;
    default:
      return '';
  }
}

/**
 * The question warns of each side effect that applies: a reply that will go, a ban that will be
 * lifted.
 */
export function restoreAlertText({ reply_comment_id, action }: GuardEvent): string {
  return [
    'Вернуть комментарий?',
    reply_comment_id !== null && 'Ответ модератора удалится.',
    action === 'deleted_banned' && 'Блокировка автора снимется полностью.',
  ]
    .filter(Boolean)
    .join(' ');
}

/** The preselected term for a ban of the comment's author: that of the rule he broke. */
export function defaultTermFor(
  config: CommentGuardConfig | undefined,
  rule: GuardEvent['rule'],
): BanTerm {
  const actions: Partial<Record<string, RuleAction>> = {
    stop_word: config?.stop_words_action,
    link_external: config?.links_action,
    link_vk: config?.links_action,
    flood: config?.flood_action,
  };
  // The default serves when the config isn't loaded, when the rule has no action of its own, such
  // as `manual`, and when the rule's action doesn't ban.
  return actions[rule]?.ban ?? DEFAULT_BAN_TERM;
}
