import type { ComponentProps } from 'react';
import { StyleSheet, TextInput } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, Radius, Spacing } from '@/ui/tokens';

type Props = ComponentProps<typeof TextInput> & {
  /** The field stands inside a card and needs an outline to be seen there. */
  nested?: boolean;
};

export function AppInput({ nested = false, style, ...field }: Props) {
  const { colors } = useAppTheme();
  return (
    <TextInput
      autoCapitalize="none"
      autoCorrect={false}
      accessibilityLabel={field.placeholder}
      placeholderTextColor={colors.sub}
      cursorColor={colors.accent}
      selectionColor={`${colors.accent}55`}
      {...field}
      style={[
        styles.field,
        { color: colors.text, backgroundColor: nested ? colors.input : colors.g1 },
        nested && { borderWidth: 1, borderColor: colors.border },
        field.multiline && styles.multiline,
        style,
      ]}
    />
  );
}

const styles = StyleSheet.create({
  field: {
    minHeight: 44,
    paddingHorizontal: Spacing.md,
    paddingVertical: Spacing.sm + 2,
    borderRadius: Radius.md,
    fontSize: FontSize.lg,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  multiline: { textAlignVertical: 'top' },
});
