import Search from 'lucide-react-native/icons/search';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, TextInput, View } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = { query: string; onChange: (text: string) => void };

export function HelpSearchField({ query, onChange }: Props) {
  const { colors } = useAppTheme();
  return (
    <View style={[styles.row, { backgroundColor: colors.g1 }]}>
      <AppIcon icon={Search} tone="dim" />
      <TextInput
        autoFocus
        autoCapitalize="none"
        autoCorrect={false}
        enterKeyHint="search"
        placeholder="Поиск по справке..."
        placeholderTextColor={colors.dim}
        accessibilityLabel="Поиск по справке"
        cursorColor={colors.accent}
        value={query}
        onChangeText={onChange}
        style={[styles.field, { color: colors.text }]}
      />
      {query !== '' && (
        <AppPress onPress={() => onChange('')} hitSlop={12} accessibilityLabel="Очистить">
          <AppIcon icon={X} tone="dim" />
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
    marginHorizontal: Spacing.lg,
    marginBottom: Spacing.md,
    paddingHorizontal: Spacing.md,
    borderRadius: Radius.md,
  },
  field: { flex: 1, minWidth: 0, minHeight: 44, outlineStyle: 'solid', outlineWidth: 0 },
});
