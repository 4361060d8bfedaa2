import { isWaiting, type LinkSlot } from './LinkSlot';
import { detectLinkType, linkIn } from './linkType';
import type { LinkOutcome } from './sendLink';

const TO_ENTER = 'неизвестная ссылка. Введите VK или Telegram ссылку.';

/** Names the slots by the numbers that they carry on the screen. */
export function unknownLinksText(unknown: readonly LinkSlot[], all: readonly LinkSlot[]): string {
  const numbers = unknown.map((slot) => `#${all.indexOf(slot) + 1}`).join(', ');
  return `${unknown.length > 1 ? 'Слоты' : 'Слот'} ${numbers} — ${TO_ENTER}`;
}

type Summary = { kind: 'success' | 'info' | 'error'; text: string; durationMs?: number };

/** Several lines want to be read. */
const ERRORS_MS = 10_000;

/** What has become of links that were sent together; `left` are those that stay. */
export function summaryOf(
  outcomes: ReadonlyMap<LinkSlot, LinkOutcome>,
  left: readonly LinkSlot[],
): Summary | undefined {
  const waiting = left.filter(isWaiting);
  const failures = waiting.flatMap((slot, index) =>
    slot.problem ? { slot, line: `#${index + 1}: ${slot.problem}` } : [],
  );
  const isOfVk = ({ slot }: { slot: LinkSlot }) => detectLinkType(slot.text) === 'vk';
  const out = [...outcomes].flatMap(([slot, outcome]) =>
    outcome.isOut ? { slot, ...outcome } : [],
  );
  const lines = [
    ...failures.filter((each) => !isOfVk(each)).map(({ line }) => line),
    ...failures.filter(isOfVk).map(({ line }) => line),
    // These have left the list, number and all.
    ...out.flatMap(({ slot, trouble }) => (trouble ? `${linkIn(slot.text)}: ${trouble}` : [])),
  ];
  if (lines.length > 0) return { kind: 'error', text: lines.join('\n'), durationMs: ERRORS_MS };
  // The composer that has opened says enough.
  if (outcomes.size === 0) return undefined;

  const placed = out.reduce((sum, { places }) => sum + places, 0);
  const planned = out.filter(({ slot }) => slot.scheduledAt).length;
  if (planned > 0) {
    return { kind: 'success', text: `Опубликовано: ${placed}, запланировано: ${planned}` };
  }
  return placed > 0
    ? { kind: 'success', text: `Успешно размещено: ${placed}` }
    : { kind: 'info', text: 'Все посты ушли в гараж.' };
}
