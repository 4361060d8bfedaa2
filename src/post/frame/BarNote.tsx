import { StyleSheet } from 'react-native';
import type { Tone } from '@/ui/colors/ink';
import { AppText } from '@/ui/kit/AppText';

/** Tells why the buttons of an editor's bar are disabled, or what is in progress. */
export function BarNote({ text, tone = 'sub' }: { text: string; tone?: Tone }) {
  return (
    <AppText variant="note" tone={tone} accessibilityRole="alert" centred style={styles.note}>
      {text}
    </AppText>
  );
}

const styles = StyleSheet.create({ note: { width: '100%' } });
