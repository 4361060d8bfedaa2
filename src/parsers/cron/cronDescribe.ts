/*
 * Checks a typed schedule field by field and puts the first problem, or the schedule's
 * description, into words. `describeCronFields` is called only after all five fields have passed
 * `findProblem`, and it relies on that: it checks no bounds itself.
 */
import { CRON_FIELDS, type CronField, splitCron } from './cronFields';
import { describeCronFields } from './describeCronFields';

/** Describes a cron schedule in words, or says what is wrong with it. */
export function cronDescribe(text: string): { valid: boolean; text: string } {
  const fields = splitCron(text);
  if (fields.length === 0) return { valid: false, text: 'Введите cron-выражение' };
  if (fields.length !== 5) {
    const problem = `Нужно 5 полей (мин час дм мес дн), а указано ${fields.length}`;
    return { valid: false, text: problem };
  }
  for (const [index, field] of CRON_FIELDS.entries()) {
    const problem = findProblem(fields[index] ?? '', field);
    if (problem) return { valid: false, text: `${field.label}: ${problem}` };
  }
  return { valid: true, text: describeCronFields(fields) };
}

function findProblem(field: string, { min, max }: CronField): string | undefined {
  const step = /^\*\/(\d+)$/.exec(field)?.[1];
  if (field === '*') return undefined;
  if (step !== undefined) {
    if (Number(step) < 1) return 'шаг должен быть ≥ 1';
    return Number(step) > max ? `шаг ${Number(step)} превышает максимум ${max}` : undefined;
  }
  for (const element of field.split(',')) {
    // A step needs a range before it: `9-17/2` passes, `5/10` does not. An empty element, as in
    // `1,,2`, is an unknown format too.
    const [, from, to, every] = /^(\d+)(?:-(\d+)(?:\/(\d+))?)?$/.exec(element) ?? [];
    if (from === undefined) return `«${element}» — неизвестный формат`;
    const ends = [from, to ?? from].map(Number) as [number, number];
    const outside = ends.find((value) => value < min || value > max);
    // Compared with undefined because 0 can be the value at fault, as in `0` for a month.
    if (outside !== undefined) return `${outside} вне диапазона ${min}-${max}`;
    if (ends[0] > ends[1]) return `начало диапазона ${ends[0]} > конец ${ends[1]}`;
    if (every !== undefined && Number(every) < 1) return 'шаг должен быть ≥ 1';
  }
  return undefined;
}
