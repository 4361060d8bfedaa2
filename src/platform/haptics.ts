import * as Haptics from 'expo-haptics';

function play(start: () => Promise<void>): void {
  try {
    start().catch(() => {});
  } catch {
    // The phone has no vibrator.
  }
}

export function hapticLight(): void {
  play(() => Haptics.impactAsync(Haptics.ImpactFeedbackStyle.Light));
}

export function hapticMedium(): void {
  play(() => Haptics.impactAsync(Haptics.ImpactFeedbackStyle.Medium));
}

export function hapticSelection(): void {
  play(() => Haptics.selectionAsync());
}

export function hapticSuccess(): void {
  play(() => Haptics.notificationAsync(Haptics.NotificationFeedbackType.Success));
}

export function hapticError(): void {
  play(() => Haptics.notificationAsync(Haptics.NotificationFeedbackType.Error));
}

export const haptics = {
  none: () => {},
  light: hapticLight,
  medium: hapticMedium,
  selection: hapticSelection,
};

export type Haptic = keyof typeof haptics;
