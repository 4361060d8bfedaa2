import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { StyleSheet, View } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

/** The word at the right end of a row, such as "Редактор". */
export function TeamRowDetail({ label, chevron = false }: { label?: string; chevron?: boolean }) {
  return (
    <View style={styles.line}>
      {label && (
        <AppText variant="note" tone="sub">
          {label}
        </AppText>
      )}
      {chevron && <AppIcon icon={ChevronRight} tone="dim" />}
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
});
