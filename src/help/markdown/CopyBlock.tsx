import Check from 'lucide-react-native/icons/check';
import Copy from 'lucide-react-native/icons/copy';
import { StyleSheet, View } from 'react-native';
import { useCopy } from '@/help/markdown/useCopy';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize, Radius, Spacing } from '@/ui/tokens';

/** A block of code with a button that copies it whole. */
export function CopyBlock({ text }: { text: string }) {
  const { colors } = useAppTheme();
  const { copied, copy } = useCopy(text);
  const tone = copied ? 'ok' : 'text';
  return (
    <View style={[styles.card, { backgroundColor: colors.g1 }]}>
      <AppPress
        onPress={copy}
        haptic="none"
        accessibilityLabel="Скопировать пример"
        style={styles.button}
      >
        <AppIcon icon={copied ? Check : Copy} size={14} tone={tone} />
        <AppText variant="note" weight="medium" tone={tone}>
          {copied ? 'Скопировано' : 'Скопировать'}
        </AppText>
      </AppPress>
      <AppText selectable={false} style={styles.code}>
        {text}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    overflow: 'hidden',
    padding: Spacing.md,
    marginVertical: Spacing.sm,
    borderRadius: Radius.card,
  },
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-end',
    gap: Spacing.xs,
    marginBottom: Spacing.xs,
  },
  code: { fontFamily: FontFamily.mono, fontSize: FontSize.sm, lineHeight: 18 },
});
