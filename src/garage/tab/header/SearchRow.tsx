/*
 * Draws the search field of the garage and takes the focus soon after it appears. The text lives
 * in the tab store and not in this component: typing writes a sanitized query there, and the field
 * shows what comes back. The clear button empties the same query.
 */
import Search from 'lucide-react-native/icons/search';
import X from 'lucide-react-native/icons/x';
import { type ComponentRef, useEffect, useRef } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { textStyles } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { sanitizeText } from '@/ui/text/sanitizeText';
import { Radius, Spacing } from '@/ui/tokens';
import { useGarageTab, useGarageTabStore } from '../garageTabState';

/**
 * Counted from the moment the row is mounted.
 */
const FOCUS_DELAY_MS = 100;

export function SearchRow() {
  const { colors, ink } = useAppTheme();
  const tab = useGarageTabStore();
  const query = useGarageTab((state) => state.searchQuery);
  const field = useRef<ComponentRef<typeof TextInput>>(null);

  // With no dependencies this runs once per mount, so later changes of the query don't pull the
  // focus back.
  useEffect(() => {
    // Android opens no keyboard for a field that is not laid out yet.
    const timer = setTimeout(() => field.current?.focus(), FOCUS_DELAY_MS);
    // If the row closes before the delay is over, the pending focus is dropped.
    return () => clearTimeout(timer);
  }, []);

  return (
    <View style={[styles.row, { backgroundColor: colors.input }]}>
      <AppIcon icon={Search} size={16} />
      <TextInput
        ref={field}
        value={query}
        onChangeText={(text) => tab.setState({ searchQuery: sanitizeText(text) })}
        placeholder="Поиск по тексту..."
        placeholderTextColor={ink.sub}
        accessibilityLabel="Поиск по тексту"
        autoCorrect={false}
        returnKeyType="search"
        cursorColor={ink.accent}
        style={[textStyles.row, styles.field, { color: ink.text }]}
      />
      {query !== '' && (
        <AppPress
          onPress={() => {
            // An empty query also removes this button, as it is drawn only while there is text to
            // clear.
            tab.setState({ searchQuery: '' });
            // Keeps the cursor in the field, so that a new query can be typed straight away.
            field.current?.focus();
          }}
          hitSlop={10}
          accessibilityLabel="Очистить поиск"
        >
          <AppIcon icon={X} size={16} />
        </AppPress>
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
    minWidth: 0,
    minHeight: 42,
    paddingVertical: 0,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
});
