import { serviceNow } from '@/records/serviceClock';
import { formatDate } from '@/ui/format/formatDate';

/** "в сети", or when somebody was seen last, in Unix seconds. */
export function formatLastSeen(
  lastSeen: number,
  online: number | undefined,
  now = new Date(serviceNow()),
) {
  if (online === 1) return 'в сети';
  const date = new Date(lastSeen * 1000);
  return `был(а) ${formatDate(date, 'lastSeen', now)}`;
}

type Dated = { id: number; date: number };

/** The labels of the days, by the id of each day's first message. `messages` begin with the newest. */
export function findDayLabels(
  messages: readonly Dated[],
  now = new Date(serviceNow()),
): Map<number, string> {
  const labels = new Map<number, string>();
  for (const [index, { id, date }] of messages.entries()) {
    const older = messages[index + 1];
    if (older && getDay(older) === getDay({ date })) continue;
    labels.set(id, formatDate(new Date(date * 1000), 'chatDay', now));
  }
  return labels;
}

const getDay = ({ date }: Pick<Dated, 'date'>) => new Date(date * 1000).toDateString();
