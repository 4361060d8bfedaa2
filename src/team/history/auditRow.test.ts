/*
 * Lays each row's partial event over one base event, runs auditRow on it and compares both
 * returned texts. The rows cover the dropped prefix, the choice and order of the subtitle's parts,
 * and codes that neither map knows.
 */
import { generateUuidv7 } from '@/records/idsAndTimes';
import type { TeamAuditEvent } from '@/records/team';
import { auditRow } from './auditRow';

const event: TeamAuditEvent = {
  id: generateUuidv7(),
  actor_user_id: generateUuidv7(),
  community_id: null,
  object_id: null,
  action: 'membership.left',
  result: 'ok',
  created_at: '2027-01-01T12:00:00Z',
  request_id: null,
};

test.each<[Partial<TeamAuditEvent>, string, string]>([
  [
    {
      action: 'content.publish_requested',
      result: 'sent',
      actor_email: '',
      actor_display_name: 'Марина',
    },
    'Отправка на публикацию · опубликовано',
    'Марина',
  ],
  [
    {
      actor_email: 'm@example.com',
      actor_display_name: 'Марина',
      community_name: 'Кухня',
      object_label: 'Пирог',
    },
    'Выход из команды · готово',
    'm@example.com · Кухня · Пирог',
  ],
  [
    { action: 'constructor', result: 'toString', actor_email: null },
    'Действие в команде · результат неизвестен',
    'Участник команды',
  ],
])('a history entry %j', (fields, title, subtitle) => {
  // The row's fields win over the base, so the second row keeps membership.left and ok from it.
  expect(auditRow({ ...event, ...fields })).toEqual({ title, subtitle });
});
