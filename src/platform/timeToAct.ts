import { AccessibilityInfo } from 'react-native';

/** How long to show a button that goes by itself: longer than usual, if the user has asked Android for more time. */
export const getTimeToAct = async (usualMs: number) =>
  Math.max(usualMs, await AccessibilityInfo.getRecommendedTimeoutMillis(usualMs));
