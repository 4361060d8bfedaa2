import type { TrashItem } from '@/records/posts/trash';
import { getVisibleText } from '@/text/parseContentText';
import { cutText } from '@/ui/format/cutText';

const TYPES: Record<string, string> = { parser: 'Парсер', garage: 'Новость' };

const STATUSES: Record<string, string> = {
  pending: 'Без таймера',
  queued: 'В очереди',
  scheduled: 'Запланировано',
  sent: 'Отправлено',
  failed: 'Ошибка',
};

export const typeText = (type: string) => TYPES[type] ?? type;

/** A garage item's details are its status; a parser's are words of its own. */
export const detailsText = (details: string | null) => STATUSES[details ?? ''] ?? details ?? '';

/** What the question before a restore names. */
export const restoredText = ({ entity_type, name }: TrashItem) =>
  `${typeText(entity_type)}: ${cutText(getVisibleText(name), 60)}`;
