import type { AICustomButton } from '@/records/settings/settings';

export const MAX_BUTTONS = 3;

/**
 * The position of a button that was shown, -1 when it is gone. Buttons have no ids, and their positions change when
 * another device adds one, so one that was loaded again is told by its content.
 */
export function findButton(
  buttons: readonly AICustomButton[],
  shown: AICustomButton | undefined,
): number {
  if (!shown) return -1;
  const position = buttons.indexOf(shown);
  if (position >= 0) return position;
  return buttons.findIndex(({ label, prompt }) => label === shown.label && prompt === shown.prompt);
}

/** Quoted, because a plus at the end of an id marks a second draft of the same record. */
export const toDraftId = ({ label, prompt }: Pick<AICustomButton, 'label' | 'prompt'>) =>
  JSON.stringify([label, prompt]);

/** Puts `next` in place of the button that was opened. A new button, or one deleted meanwhile, is appended. */
export function replaceOrAddButton(
  buttons: readonly AICustomButton[],
  opened: AICustomButton | undefined,
  next: Pick<AICustomButton, 'label' | 'prompt'>,
): AICustomButton[] {
  const position = findButton(buttons, opened);
  const before = buttons[position] ?? opened;
  const button = { enabled: true, ...before, ...next };
  return position < 0 ? [...buttons, button] : buttons.with(position, button);
}
