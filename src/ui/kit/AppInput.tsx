import type { ComponentProps } from 'react';
import { StyleSheet, TextInput } from 'react-native';
import { textStyles } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = ComponentProps<typeof TextInput> & {
  /** The field stands inside a card and needs an outline to be seen there. */
  nested?: boolean;
};

export function AppInput({ nested = false, style, ...field }: Props) {
  const { colors, ink } = useAppTheme();
  return (
    <TextInput
      autoCapitalize="none"
      autoCorrect={false}
      accessibilityLabel={field.placeholder}
      placeholderTextColor={ink.sub}
      cursorColor={ink.accent}
      selectionColor={`${colors.accent}55`}
      {...field}
      style={[
        textStyles.row,
        styles.field,
        { color: ink.text, backgroundColor: nested ? colors.input : colors.g1 },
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
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  multiline: { textAlignVertical: 'top' },
});
