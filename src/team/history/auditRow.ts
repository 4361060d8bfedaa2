/*
 * Turns an audit event into the two texts of a history row. The codes of action and result are
 * looked up in two maps, and a code missing there gets a general text instead of showing raw.
 */
import type { TeamAuditEvent } from '@/records/team';

/**
 * The keys lack the content. prefix, which auditRow strips first; prefixes such as workspace.
 * belong to the key. A Map has no inherited keys, so an action named constructor is simply not
 * found.
 */
const AUDIT_ACTION_LABELS = new Map([
  ['create', 'Новый черновик'],
  ['update', 'Правка записи'],
  ['transfer', 'Запись перенесена в команду'],
  ['publish_requested', 'Отправка на публикацию'],
  ['edit_requested', 'Правка вышедшего поста'],
  ['delete_requested', 'Удаление поста из ВКонтакте'],
  ['pause', 'Пауза'],
  ['resume', 'Снято с паузы'],
  ['delete', 'В корзину'],
  ['restore', 'Возврат из корзины'],
  ['new_instance', 'Копия для новой публикации'],
  ['media_upload', 'Добавлено вложение'],
  ['sending', 'Отправка во ВКонтакте'],
  ['publication_result', 'Итог публикации'],
  ['workspace.created', 'Команда создана'],
  ['workspace.renamed', 'Команда переименована'],
  ['workspace.closed', 'Команда закрыта'],
  ['community.connected', 'Группа подключена'],
  ['community.reconnected', 'Доступ к ВК восстановлен'],
  ['community.disconnected', 'Группа отключена'],
  ['invitation.created', 'Отправлено приглашение'],
  ['invitation.accepted', 'Приглашение принято'],
  ['invitation.declined', 'Приглашение отклонено'],
  ['invitation.revoked', 'Приглашение отозвано'],
  ['membership.revoked', 'Исключение из команды'],
  ['membership.grants_changed', 'Изменён доступ к группам'],
  ['membership.left', 'Выход из команды'],
  ['member.revoked', 'Исключение из команды'],
  ['member.grants_changed', 'Изменён доступ к группам'],
]);

/**
 * Shared by outcome_unknown and the fallback, so both read the same.
 */
const UNKNOWN_RESULT = 'результат неизвестен';

const AUDIT_RESULT_LABELS = new Map([
  ['ok', 'готово'],
  ['sent', 'опубликовано'],
  ['deleted', 'удалено'],
  ['failed', 'не получилось'],
  ['cancelled', 'отменено'],
  ['outcome_unknown', UNKNOWN_RESULT],
  ['sending', 'идёт отправка'],
  ['reserved', 'в очереди'],
  ['prepared', 'готово к отправке'],
]);

/** The texts of an entry of a team's history. */
export function auditRow(event: TeamAuditEvent): { title: string; subtitle: string } {
  // Only a leading prefix goes: content.pause becomes pause, while membership.left stays whole.
  const action = AUDIT_ACTION_LABELS.get(event.action.replace(/^content\./, ''));
  const result = AUDIT_RESULT_LABELS.get(event.result);
  // With || an empty address also falls through to the display name, which ?? would not do.
  const actor = event.actor_email || event.actor_display_name || 'Участник команды';
  return {
    title: `${action ?? 'Действие в команде'} · ${result ?? UNKNOWN_RESULT}`,
    subtitle: [actor, event.community_name, event.object_label].filter(Boolean).join(' · '),
  };
}
