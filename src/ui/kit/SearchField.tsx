import Search from 'lucide-react-native/icons/search';
import X from 'lucide-react-native/icons/x';
import { type ComponentRef, useEffect, useRef } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { textStyles } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { sanitizeText } from '@/ui/text/sanitizeText';
import { Radius, Spacing } from '@/ui/tokens';

// Android opens no keyboard for a field that is not laid out yet.
const FOCUS_DELAY_MS = 100;

type Props = {
  /** What is searched, such as "Поиск по стене". */
  label: string;
  query: string;
  onChange: (query: string) => void;
  onClose: () => void;
};

/** A search that was just opened: it takes the keyboard at once, and its cross ends it. */
export function SearchField({ label, query, onChange, onClose }: Props) {
  const { colors, ink } = useAppTheme();
  const field = useRef<ComponentRef<typeof TextInput>>(null);
  useEffect(() => {
    const timer = setTimeout(() => field.current?.focus(), FOCUS_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);

  return (
    <View style={[styles.box, { backgroundColor: colors.input }]}>
      <AppIcon icon={Search} size={16} />
      <TextInput
        ref={field}
        value={query}
        onChangeText={(text) => onChange(sanitizeText(text))}
        placeholder={`${label}...`}
        placeholderTextColor={ink.sub}
        accessibilityLabel={label}
        autoCorrect={false}
        returnKeyType="search"
        cursorColor={ink.accent}
        style={[textStyles.row, styles.field, { color: ink.text }]}
      />
      <IconButton icon={X} size="sm" tone="sub" label="Закрыть поиск" onPress={onClose} />
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingLeft: Spacing.md,
    borderRadius: Radius.card,
  },
  field: {
    flex: 1,
    minWidth: 0,
    minHeight: 42,
    paddingVertical: 0,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
});
