import type { AICustomButton } from '@/records/settings/settings';

export const MAX_BUTTONS = 3;

/**
 * Buttons have no ids, and their positions change when another device adds one, so they are told apart by
 * content.
 */
export const isSameButton =
  ({ label, prompt }: AICustomButton) =>
  (other: AICustomButton) =>
    other.label === label && other.prompt === prompt;

/** Puts `next` in place of the button that was opened. A new button, or one deleted meanwhile, is appended. */
export function replaceOrAddButton(
  buttons: readonly AICustomButton[],
  opened: AICustomButton | undefined,
  next: Pick<AICustomButton, 'label' | 'prompt'>,
): AICustomButton[] {
  const position = opened ? buttons.findIndex(isSameButton(opened)) : -1;
  const before = buttons[position] ?? opened;
  const button = { ...next, enabled: before?.enabled ?? true };
  return position < 0 ? [...buttons, button] : buttons.with(position, button);
}
