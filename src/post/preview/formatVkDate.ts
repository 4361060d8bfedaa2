const MONTHS = 'янв фев мар апр мая июн июл авг сен окт ноя дек'.split(' ');

/** When a post goes out, as VK writes it above the text: "5 мая в 09:30". */
export function formatVkDate(iso?: string | null): string {
  const date = new Date(iso ?? '');
  if (Number.isNaN(date.getTime())) return 'сейчас';
  const time = [date.getHours(), date.getMinutes()].map((part) => String(part).padStart(2, '0'));
  return `${date.getDate()} ${MONTHS[date.getMonth()]} в ${time.join(':')}`;
}
