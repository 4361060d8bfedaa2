/** How long a card is held before it can be dragged. */
export const HOLD_MS = 250;

type Slot = { x: number; y: number; width: number; height: number };

/** The place over which the middle of the card is that was pulled from its own place by x and y. */
export function slotAt(slots: (Slot | undefined)[], from: number, x: number, y: number): number {
  const own = slots[from];
  if (!own) return from;
  const middle = { x: own.x + own.width / 2 + x, y: own.y + own.height / 2 + y };
  const at = slots.findIndex(
    (slot) =>
      slot &&
      middle.x >= slot.x &&
      middle.x < slot.x + slot.width &&
      middle.y >= slot.y &&
      middle.y < slot.y + slot.height,
  );
  if (at >= 0) return at;
  const last = slots.at(-1);
  const isBehindLast =
    last && (middle.y >= last.y + last.height || (middle.y >= last.y && middle.x >= last.x));
  return isBehindLast ? slots.length - 1 : from;
}

/** The place a card moves to while another is dragged from one place to another. */
export function slotOf(index: number, { from, to }: { from: number; to: number }): number {
  if (index === from) return to;
  if (from < index && index <= to) return index - 1;
  if (to <= index && index < from) return index + 1;
  return index;
}
