/*
 * A search field whose text belongs to the caller: typing and clearing go out through `onChange`,
 * and the new text comes back as a prop. Searching is a separate step, started from the keyboard
 * or with the button, and `onSubmit` carries no text, so the caller uses what it holds.
 */
import Search from 'lucide-react-native/icons/search';
import X from 'lucide-react-native/icons/x';
import { type ComponentRef, useRef } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { textStyles } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = { text: string; onChange: (text: string) => void; onSubmit: () => void };

/**
 * Text of mere spaces brings up the clear button but not the search button. The keyboard's key
 * calls `onSubmit` whatever the text, so the caller may get it with a blank one.
 */
export function FeedSearch({ text, onChange, onSubmit }: Props) {
  const { colors, ink } = useAppTheme();
  // Needed to give the field focus again after clearing.
  const field = useRef<ComponentRef<typeof TextInput>>(null);
  return (
    <View style={[styles.box, { backgroundColor: colors.input }]}>
      <AppIcon icon={Search} size={16} />
      <TextInput
        ref={field}
        value={text}
        onChangeText={onChange}
        onSubmitEditing={onSubmit}
        maxLength={200}
        placeholder="Поиск по VK..."
        placeholderTextColor={ink.sub}
        accessibilityLabel="Поиск по VK"
        autoCapitalize="none"
        autoCorrect={false}
        returnKeyType="search"
        cursorColor={ink.accent}
        style={[textStyles.row, styles.field, { color: ink.text }]}
      />
      {text !== '' && (
        <IconButton
          icon={X}
          size="sm"
          tone="sub"
          label="Очистить поиск"
          onPress={() => {
            // Clearing removes this very button, so focus goes to the field and the user can type
            // on at once.
            onChange('');
            field.current?.focus();
          }}
        />
      )}
      {text.trim() !== '' && (
        <IconButton icon={Search} size="sm" tone="accent" label="Найти" onPress={onSubmit} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    marginHorizontal: Spacing.md,
    paddingLeft: Spacing.md,
    borderRadius: Radius.card,
  },
  field: {
    flex: 1,
    minWidth: 0,
    minHeight: 44,
    paddingVertical: 0,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
});
