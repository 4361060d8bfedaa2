import { CRON_FIELDS, splitCron } from './cronFields';

const ELEMENT = /(?:\*|\d+(?:-\d+)?)(?:\/\d+)?/.source;
const FIELD = new RegExp(`^${ELEMENT}(?:,${ELEMENT})*$`);

/**
 * What is wrong with a schedule, or null. It checks forms and bounds only; `cronDescribe` refuses and
 * allows other things, and a new parser's schedule has to pass both.
 */
export function validateCron(text: string): string | null {
  const fields = splitCron(text);
  if (fields.length === 0) return 'Cron выражение не может быть пустым';
  if (fields.length !== 5) return `Cron должен содержать 5 полей (получено ${fields.length})`;
  for (const [index, { min, max }] of CRON_FIELDS.entries()) {
    const field = fields[index] ?? '';
    if (!FIELD.test(field)) return `Поле ${index + 1} некорректно: "${field}"`;
    const outside = field
      .match(/\d+/g)
      ?.map(Number)
      .find((value) => value < min || value > max);
    if (outside !== undefined) {
      return `Поле ${index + 1}: значение ${outside} вне диапазона ${min}–${max}`;
    }
  }
  return null;
}
