import Search from 'lucide-react-native/icons/search';
import X from 'lucide-react-native/icons/x';
import { Pressable, StyleSheet, TextInput, View } from 'react-native';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontSize, IconSize, IconStroke, Radius, Spacing } from '@/ui/tokens';

type Props = { query: string; onChange: (text: string) => void };

export function HelpSearchField({ query, onChange }: Props) {
  const { colors } = useAppTheme();
  return (
    <View style={[styles.row, { backgroundColor: colors.g1 }]}>
      <Search size={IconSize.sm} strokeWidth={IconStroke} color={colors.dim} />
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
        <Pressable
          onPress={() => onChange('')}
          hitSlop={12}
          accessibilityRole="button"
          accessibilityLabel="Очистить"
        >
          <X size={IconSize.sm} strokeWidth={IconStroke} color={colors.dim} />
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
    marginHorizontal: Spacing.lg,
    marginBottom: Spacing.md,
    paddingHorizontal: Spacing.md,
    borderRadius: Radius.md,
  },
  field: {
    flex: 1,
    minWidth: 0,
    minHeight: 44,
    fontSize: FontSize.lg,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
});
