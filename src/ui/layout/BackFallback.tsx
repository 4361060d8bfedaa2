import { useBackPress } from './useBackPress';

/**
 * Handles the back button when none of the screens after it does. Render it before them, because the newest listener
 * is called first.
 */
export function BackFallback({ onBack }: { onBack: (() => void) | undefined }) {
  useBackPress(onBack);
  return null;
}
