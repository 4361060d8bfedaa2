import type { GarageStatus } from '@/records/posts/garage';
import type { TrashItem } from '@/records/posts/trash';
import { getKnown } from '@/records/recordReader';
import { getVisibleText } from '@/text/parseContentText';
import { cutText } from '@/ui/format/cutText';

const TYPES: Record<string, string> = { parser: 'Парсер', garage: 'Новость' };

const STATUSES: Record<GarageStatus, string> = {
  pending: 'Без таймера',
  queued: 'В очереди',
  scheduled: 'Запланировано',
  sent: 'Отправлено',
  failed: 'Ошибка',
  vk_managed: 'В VK',
  deleted_from_vk: 'Удалено из VK',
};

export const typeText = (type: string) => TYPES[type] ?? type;

/** For a garage item `details` is its status, for a parser a text to show as it is. */
export const detailsText = (details: string | null) =>
  getKnown(STATUSES, details ?? '') ?? details ?? '';

/** A post of photos alone has no text that could name it. */
export const nameText = (name: string) => getVisibleText(name).trim() || '(нет текста)';

/** Names the record in the question before it is restored. */
export const restoredText = ({ entity_type, name }: TrashItem) =>
  `${typeText(entity_type)}: ${cutText(nameText(name), 60)}`;
