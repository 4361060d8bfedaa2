import Search from 'lucide-react-native/icons/search';
import X from 'lucide-react-native/icons/x';
import { type ComponentRef, useEffect, useRef } from 'react';
import { Pressable, StyleSheet, TextInput, View } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { sanitizeText } from '@/ui/text/sanitizeText';
import { FontSize, Radius, Spacing } from '@/ui/tokens';
import { useGarageTab, useGarageTabStore } from '../garageTabState';

const FOCUS_DELAY_MS = 100;

export function SearchRow() {
  const { colors } = useAppTheme();
  const tab = useGarageTabStore();
  const query = useGarageTab((state) => state.searchQuery);
  const field = useRef<ComponentRef<typeof TextInput>>(null);

  useEffect(() => {
    // Android opens no keyboard for a field that is not laid out yet.
    const timer = setTimeout(() => field.current?.focus(), FOCUS_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);

  return (
    <View style={[styles.row, { backgroundColor: colors.input }]}>
      <Search size={16} strokeWidth={2} color={colors.sub} />
      <TextInput
        ref={field}
        value={query}
        onChangeText={(text) => tab.setState({ searchQuery: sanitizeText(text) })}
        placeholder="Поиск по тексту..."
        placeholderTextColor={colors.placeholder}
        accessibilityLabel="Поиск по тексту"
        autoCorrect={false}
        returnKeyType="search"
        cursorColor={colors.accent}
        style={[styles.field, { color: colors.text }]}
      />
      {query !== '' && (
        <Pressable
          onPress={() => {
            tab.setState({ searchQuery: '' });
            field.current?.focus();
          }}
          hitSlop={10}
          accessibilityRole="button"
          accessibilityLabel="Очистить поиск"
        >
          <X size={16} strokeWidth={2} color={colors.sub} />
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.sm,
    marginHorizontal: Spacing.md,
    marginBottom: Spacing.sm,
    paddingHorizontal: Spacing.md,
    borderRadius: Radius.card,
  },
  field: {
    flex: 1,
    minHeight: 42,
    fontSize: FontSize.lg,
    paddingVertical: 0,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
});
