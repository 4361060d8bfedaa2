import { firstScreenShown } from '@/platform/screen/splash';
import { readTextFile, writeTextFile } from '@/platform/store/textFile';
import { onUncaughtError, onUnhandledRejection } from '@/platform/uncaughtErrors';
import { redactSecrets } from './redactSecrets';

const fileName = 'crash-log.txt';
const maxLength = 204_800;
/** Without a connection or on a full phone the same fails every few seconds, and would soon be all that the log tells. */
const SAME_ERROR_MS = 600_000;
const loggedAt = new Map<string, number>();

let openFile: () => void;
/** The file is only opened once the first screen is visible, or when there is an error before that. */
const mayOpenFile = new Promise<void>((resolve) => {
  openFile = resolve;
});

// A queue, because each append rewrites the whole file.
let appends = mayOpenFile;

function localTime(date: Date): string {
  const two = (value: number) => String(value).padStart(2, '0');
  const day = `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;
  return `${day} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`;
}

/** Drops the older half of a log that has grown too long. */
function trimLog(text: string): string {
  if (text.length <= maxLength) return text;
  const half = text.slice(Math.floor(text.length / 2));
  return `[TRIMMED]\n${half.slice(half.indexOf('\n') + 1)}`;
}

function append(level: 'INFO  ' | 'ERROR ', message: string): void {
  const now = new Date();
  const text = redactSecrets(message);
  if (level === 'ERROR ') {
    if (now.getTime() - (loggedAt.get(text) ?? 0) < SAME_ERROR_MS) return;
    loggedAt.set(text, now.getTime());
  }
  const line = `[${localTime(now)}] ${level}${text}\n`;
  appends = appends
    .then(async () => {
      const before = (await readTextFile(fileName)) ?? '';
      await writeTextFile(fileName, trimLog(before) + line);
    })
    .catch(() => {});
}

export function logInfo(message: string): void {
  append('INFO  ', message);
}

/** For a failure that the app copes with and doesn't show: only its message, for an error of the HTTP client holds keys. */
export function logFailure(what: string, error?: unknown): void {
  const message = error instanceof Error ? `${what} ${error.message}` : what;
  console.warn(message);
  append('ERROR ', message);
}

export function logError(message: string, error?: unknown): void {
  openFile();
  const parts = [message];
  if (error instanceof Error) {
    parts.push(error.message);
    if (error.stack) parts.push(`stack: ${error.stack.split('\n').slice(0, 5).join(' << ')}`);
  }
  append('ERROR ', parts.join(' | '));
}

/** The whole log, which the user can send to support. */
export async function readLog(): Promise<string> {
  openFile();
  await appends;
  try {
    return (await readTextFile(fileName)) ?? '(нет логов)';
  } catch {
    return '(ошибка чтения лога)';
  }
}

/** Logs the start of the app, uncaught errors and unhandled rejections. */
export function installGlobalErrorHandler(): void {
  logInfo('App started — global error handler installed');
  void firstScreenShown.then(openFile);
  onUncaughtError((error, isFatal) => {
    const message = error instanceof Error ? error.message : String(error);
    logError(`[${isFatal ? 'FATAL' : 'UNCAUGHT'}] ${message}`, error);
  });
  onUnhandledRejection((reason) => {
    logError('[UNHANDLED_PROMISE]', reason instanceof Error ? reason : new Error(String(reason)));
  });
}
