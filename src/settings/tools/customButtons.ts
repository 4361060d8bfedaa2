import type { AICustomButton } from '@/records/settings/settings';

export const MAX_BUTTONS = 3;

/** They have no ids, and their places change with what other devices add. */
export const isButton =
  ({ label, prompt }: AICustomButton) =>
  (other: AICustomButton) =>
    other.label === label && other.prompt === prompt;

/** The list with `next` in the place of the button that was opened; a new one, or one gone since, comes last. */
export function withButton(
  buttons: readonly AICustomButton[],
  opened: AICustomButton | undefined,
  next: Pick<AICustomButton, 'label' | 'prompt'>,
): AICustomButton[] {
  const place = opened ? buttons.findIndex(isButton(opened)) : -1;
  const before = buttons[place] ?? opened;
  const button = { ...next, enabled: before?.enabled ?? true };
  return place < 0 ? [...buttons, button] : buttons.with(place, button);
}
