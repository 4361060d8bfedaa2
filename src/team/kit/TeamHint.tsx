import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle } from 'react-native';
import { AppText } from '@/ui/kit/AppText';

type Props = { children: ReactNode; error?: boolean; style?: StyleProp<TextStyle> };

/** A note on a team page; screen readers tell when it changes. */
export function TeamHint({ children, error = false, style }: Props) {
  return (
    <AppText
      variant="note"
      tone={error ? 'err' : 'sub'}
      accessibilityLiveRegion="polite"
      style={[styles.text, style]}
    >
      {children}
    </AppText>
  );
}

const styles = StyleSheet.create({ text: { lineHeight: 18 } });
