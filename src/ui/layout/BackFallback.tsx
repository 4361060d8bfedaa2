import { useBackPress } from './useBackPress';

/** Stands before the screens that it is for, so that it is asked after all that they answer themselves. */
export function BackFallback({ onBack }: { onBack: (() => void) | undefined }) {
  useBackPress(onBack);
  return null;
}
