/** The five fields of a schedule, in order. */
export const CRON_FIELDS = [
  { label: 'Минуты', min: 0, max: 59 },
  { label: 'Часы', min: 0, max: 23 },
  { label: 'День месяца', min: 1, max: 31 },
  { label: 'Месяц', min: 1, max: 12 },
  // Both 0 and 7 are Sunday.
  { label: 'День недели', min: 0, max: 7 },
] as const;

export type CronField = (typeof CRON_FIELDS)[number];

export const splitCron = (text: string) => text.trim().split(/\s+/).filter(Boolean);
