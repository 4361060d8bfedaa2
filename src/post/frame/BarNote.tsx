import { StyleSheet } from 'react-native';
import { AppText } from '@/ui/kit/AppText';

/** What holds the buttons of an editor's bar back, or what they are busy with. */
export function BarNote({ text }: { text: string }) {
  return (
    <AppText variant="note" tone="sub" accessibilityRole="alert" style={styles.note}>
      {text}
    </AppText>
  );
}

const styles = StyleSheet.create({ note: { width: '100%', textAlign: 'center' } });
