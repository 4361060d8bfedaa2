import { StyleSheet } from 'react-native';
import { AppText } from '@/ui/kit/AppText';

/** Tells why the buttons of an editor's bar are disabled, or what is in progress. */
export function BarNote({ text }: { text: string }) {
  return (
    <AppText variant="note" tone="sub" accessibilityRole="alert" style={styles.note}>
      {text}
    </AppText>
  );
}

const styles = StyleSheet.create({ note: { width: '100%', textAlign: 'center' } });
