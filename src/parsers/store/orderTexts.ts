import type { ParserOrder } from '@/records/parserOrders';
import { pluralize } from '@/ui/format/formatNumber';

/** By status: what the customer reads, and what the staff read. */
const LABELS: Record<string, { customer: string; staff: string } | undefined> = {
  requested: { customer: 'На рассмотрении', staff: 'Новая заявка' },
  accepted: { customer: 'Принято — можно оплатить', staff: 'Принято, ждём оплату' },
  rejected: { customer: 'Отклонено', staff: 'Отклонён' },
  paid: { customer: 'Оплачено, изготавливаем', staff: 'Оплачено — выдать' },
  active: { customer: 'Готово — парсер у вас', staff: 'Выдан' },
  cancelled: { customer: 'Отменено', staff: 'Отменён' },
};

export const describeStatus = (status: string, reader: 'customer' | 'staff'): string =>
  LABELS[status]?.[reader] ?? status;

export const getOrderTitle = ({ title, source_url }: ParserOrder): string =>
  title || source_url || 'Заказ';

export const describeUnread = (count = 0): string | undefined =>
  count > 0
    ? pluralize(
        count,
        'непрочитанное сообщение',
        'непрочитанных сообщения',
        'непрочитанных сообщений',
      )
    : undefined;

/** Whether the customer still gets into the order's messages. */
export const hasChat = ({ status }: ParserOrder): boolean => status !== 'cancelled';
