import { isWaiting, type LinkSlot } from './LinkSlot';
import { detectLinkType, extractLink } from './linkType';
import type { LinkOutcome } from './sendLink';

const TO_ENTER = 'неизвестная ссылка. Введите VK или Telegram ссылку.';

/** Names the slots by the numbers that they carry on the screen. */
export function unknownLinksText(unknown: readonly LinkSlot[], all: readonly LinkSlot[]): string {
  const numbers = unknown.map((slot) => `#${all.indexOf(slot) + 1}`).join(', ');
  return `${unknown.length > 1 ? 'Слоты' : 'Слот'} ${numbers} — ${TO_ENTER}`;
}

type Summary = { kind: 'success' | 'info' | 'error'; text: string; durationMs?: number };

/** Several lines take longer to read. */
const ERRORS_MS = 10_000;

/** Summarizes the outcomes of links that were sent together. `left` are the slots that remain. */
export function summarizeOutcomes(
  outcomes: ReadonlyMap<LinkSlot, LinkOutcome>,
  left: readonly LinkSlot[],
): Summary | undefined {
  const waiting = left.filter(isWaiting);
  const failures = waiting.flatMap((slot, index) =>
    slot.problem ? { slot, line: `#${index + 1}: ${slot.problem}` } : [],
  );
  const isOfVk = ({ slot }: { slot: LinkSlot }) => detectLinkType(slot.text) === 'vk';
  const out = [...outcomes].flatMap(([slot, outcome]) =>
    outcome.isSent ? { slot, ...outcome } : [],
  );
  const lines = [
    ...failures.filter((each) => !isOfVk(each)).map(({ line }) => line),
    ...failures.filter(isOfVk).map(({ line }) => line),
    // Sent links have left the list and have no number any more.
    ...out.flatMap(({ slot, errors }) => (errors ? `${extractLink(slot.text)}: ${errors}` : [])),
  ];
  if (lines.length > 0) return { kind: 'error', text: lines.join('\n'), durationMs: ERRORS_MS };
  // If nothing was sent, a post was opened in the composer, which needs no toast.
  if (outcomes.size === 0) return undefined;

  const published = out.reduce((sum, { groupCount }) => sum + groupCount, 0);
  const planned = out.filter(({ slot }) => slot.scheduledAt).length;
  if (planned > 0) {
    return { kind: 'success', text: `Опубликовано: ${published}, запланировано: ${planned}` };
  }
  return published > 0
    ? { kind: 'success', text: `Успешно размещено: ${published}` }
    : { kind: 'info', text: 'Все посты ушли в гараж.' };
}
