import Check from 'lucide-react-native/icons/check';
import Copy from 'lucide-react-native/icons/copy';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useCopy } from '@/help/markdown/useCopy';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, FontSize, IconStroke, Radius, Spacing } from '@/ui/tokens';

/** A block of code with a button that copies it whole. */
export function CopyBlock({ text }: { text: string }) {
  const { colors } = useAppTheme();
  const { copied, copy } = useCopy(text);
  const Icon = copied ? Check : Copy;
  const tone = copied ? colors.ok : colors.accent;
  return (
    <View style={[styles.card, { backgroundColor: colors.g1 }]}>
      <Pressable
        onPress={copy}
        hitSlop={8}
        accessibilityRole="button"
        accessibilityLabel="Скопировать пример"
        style={({ pressed }) => [styles.button, pressed && styles.pressed]}
      >
        <Icon size={14} strokeWidth={IconStroke} color={tone} />
        <Text style={[styles.label, { color: tone }]}>
          {copied ? 'Скопировано' : 'Скопировать'}
        </Text>
      </Pressable>
      <Text selectable={false} style={[styles.code, { color: colors.text }]}>
        {text}
      </Text>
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
  pressed: { opacity: 0.6 },
  label: { fontFamily: FontFamily.medium, fontSize: FontSize.sm },
  code: { fontFamily: FontFamily.mono, fontSize: FontSize.sm, lineHeight: 18 },
});
