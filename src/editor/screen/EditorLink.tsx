import { StyleSheet } from 'react-native';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';

type Props = { label: string; onPress: () => void; disabled?: boolean; isDanger?: boolean };

/** A lesser action below the main buttons. */
export function EditorLink({ label, onPress, disabled = false, isDanger = false }: Props) {
  return (
    <AppPress onPress={onPress} disabled={disabled} style={styles.link}>
      <AppText tone={isDanger ? 'err' : 'sub'}>{label}</AppText>
    </AppPress>
  );
}

const styles = StyleSheet.create({
  link: { minHeight: 36, justifyContent: 'center' },
});
