import Search from 'lucide-react-native/icons/search';
import X from 'lucide-react-native/icons/x';
import { StyleSheet, TextInput, View } from 'react-native';
import { AppIcon } from '@/ui/kit/AppIcon';
import { textStyles } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';

type Props = { query: string; onChange: (text: string) => void };

export function HelpSearchField({ query, onChange }: Props) {
  const { colors, ink } = useAppTheme();
  return (
    <View style={[styles.row, { backgroundColor: colors.g1 }]}>
      <AppIcon icon={Search} />
      <TextInput
        autoFocus
        autoCapitalize="none"
        autoCorrect={false}
        enterKeyHint="search"
        placeholder="Поиск по справке..."
        placeholderTextColor={ink.sub}
        accessibilityLabel="Поиск по справке"
        cursorColor={ink.accent}
        value={query}
        onChangeText={onChange}
        style={[textStyles.row, styles.field, { color: ink.text }]}
      />
      {query !== '' && (
        <IconButton icon={X} label="Очистить" size="sm" tone="sub" onPress={() => onChange('')} />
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
