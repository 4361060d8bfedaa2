/**
 * Reads schedules written in Russian, one rule a line, and turns them into sorted UTC times or an
 * error text. A rule is matched by one of three patterns, expanded into days, and shifted from
 * local time to UTC at the end. In between, local times are handled as if they were UTC, so the
 * UTC date functions give local days. One line that cannot be read fails the whole schedule, and
 * an error comes with no dates.
 */
type Preview = { dates: string[]; count: number; error: string | null };

/**
 * Applies to what is left after past and repeated times are dropped.
 */
const MAX = 100;
const DAY = 24 * 60 * 60 * 1000;
const WEEKDAYS = ['вс', 'пн', 'вт', 'ср', 'чт', 'пт', 'сб'];

const DATE = String.raw`(\d{1,2}\.\d{1,2}(?:\.\d{2,4})?)`;
const TIME = String.raw`в\s+(\d{1,2}:\d{2})`;
const SINGLE = new RegExp(`^${DATE}\\s+${TIME}$`);
const RANGE = new RegExp(`^${DATE}\\s*[-–]\\s*${DATE}\\s+${TIME}$`);
/**
 * The groups are start, number of days, word for the day, time and end. The number and the word
 * exclude each other.
 */
const REPEATED = new RegExp(
  `^от\\s+${DATE}\\s+кажд\\S+\\s+(?:(\\d+)\\s+дн\\S*|(\\S+))\\s+${TIME}\\s+до\\s+${DATE}$`,
);

/** The times that a schedule names, one line a rule. `offset`: minutes from local time to UTC. */
export function readSchedule(text: string, offset: number): Preview {
  const now = Date.now();
  // Lower case here lets the patterns and `WEEKDAYS` do with one spelling.
  const lines = text
    .split('\n')
    .map((line) => line.trim().toLowerCase())
    .filter(Boolean);
  // A moment named by two lines counts once.
  const times = new Set<number>();
  for (const line of lines) {
    // Moves the clock to local time: with -180, 22:00Z on the 20th reads as 01:00 on the 21st,
    // which matters for the year at New Year.
    const found = readLine(line, now - offset * 60_000);
    if (!found) return failed(`Не удалось понять строку «${line}»`);
    for (const local of found) times.add(local + offset * 60_000);
  }
  const dates = [...times].filter((time) => time > now).sort((a, b) => a - b);
  if (dates.length === 0)
    return failed(lines.length ? 'Все даты уже прошли' : 'Напишите расписание');
  if (dates.length > MAX)
    return failed(`Слишком много публикаций: ${dates.length}, можно до ${MAX}`);
  return {
    dates: dates.map((time) => new Date(time).toISOString()),
    count: dates.length,
    error: null,
  };
}

/** The times of a schedule in words, in local time: "01.08.27 в 12:00". */
export function previewSchedule(text: string, offset: number): Preview {
  const { dates, ...preview } = readSchedule(text, offset);
  const readable = dates.map((moment) => {
    // 09:00Z on 1 August 2027 with -180 becomes 12:00, and the parts of the date are turned round
    // to `01.08.27 в 12:00`.
    const [date = '', time = ''] = new Date(Date.parse(moment) - offset * 60_000)
      .toISOString()
      .split('T');
    return `${date.slice(2).split('-').reverse().join('.')} в ${time.slice(0, 5)}`;
  });
  return { ...preview, dates: readable };
}

export function previewTimer(moment: string) {
  const valid = Date.parse(moment) > Date.now();
  return { valid, warnings: valid ? [] : ['Это время уже прошло'] };
}

const failed = (error: string): Preview => ({ dates: [], count: 0, error });

/** Local times, written as if they were UTC; undefined if the line is no rule. */
function readLine(line: string, today: number): number[] | undefined {
  const single = SINGLE.exec(line);
  // A single date is a range that starts and ends on the same day.
  if (single) return days(single[1], single[1], single[2], today);
  const range = RANGE.exec(line);
  if (range) return days(range[1], range[2], range[3], today);
  const repeated = REPEATED.exec(line);
  if (!repeated) return undefined;
  const [, from, step, weekday, time, to] = repeated;
  const all = days(from, to, time, today);
  // Counts from the start date, which is always included: a step of 2 keeps the indexes 0, 2, 4.
  if (step) return all?.filter((_, index) => index % Number(step) === 0);
  if (weekday === 'день') return all;
  const day = WEEKDAYS.indexOf(weekday ?? '');
  // An unknown word makes the line unreadable instead of giving an empty schedule.
  return day < 0 ? undefined : all?.filter((each) => new Date(each).getUTCDay() === day);
}

function days(from = '', to = '', time = '', today = 0) {
  const [first, last] = [readDate(from, today), readDate(to, today)];
  const [hour = 0, minute = 0] = time.split(':').map(Number);
  if (first === undefined || last === undefined || hour > 23 || minute > 59) return undefined;
  const found: number[] = [];
  // Steps of 24 hours hit the same clock time each day, as UTC has no clock changes.
  for (let day = first; day <= last; day += DAY) found.push(day + (hour * 60 + minute) * 60_000);
  // A range whose end lies before its start finds nothing and is rejected, as is one of 1000 days
  // or more.
  return found.length > 0 && found.length < 1000 ? found : undefined;
}

function readDate(text: string, today: number) {
  const [day = 0, month = 0, year] = text.split('.').map(Number);
  // 26 is read as 2026, and a missing year is the current local one.
  const full =
    year === undefined ? new Date(today).getUTCFullYear() : year < 100 ? 2000 + year : year;
  const time = Date.UTC(full, month - 1, day);
  // `Date.UTC` rolls 31.02 over into March; the changed day of the month gives it away.
  return new Date(time).getUTCDate() === day ? time : undefined;
}
