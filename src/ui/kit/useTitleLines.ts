import { useFontScale } from '@/platform/screen/fontScale';

/** For the title of a card, which may wrap with large letters instead of being cut. */
export const useTitleLines = (): number => (useFontScale() > 1.2 ? 2 : 1);
