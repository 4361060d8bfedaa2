import Search from 'lucide-react-native/icons/search';
import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import X from 'lucide-react-native/icons/x';
import { type ComponentRef, useEffect, useRef } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import type { Tone } from '@/ui/ink';
import { AppIcon } from '@/ui/kit/AppIcon';
import { textStyles } from '@/ui/kit/AppText';
import { IconButton } from '@/ui/kit/IconButton';
import { useAppTheme } from '@/ui/ThemeProvider';
import { sanitizeText } from '@/ui/text/sanitizeText';
import { Radius, Spacing } from '@/ui/tokens';

// Android opens no keyboard for a field that is not laid out yet.
const FOCUS_DELAY_MS = 100;

type Props = {
  query: string;
  onChange: (query: string) => void;
  onClose: () => void;
  /** Tells that the wall is not in its usual order. */
  sortTone: Tone;
  onSort: () => void;
};

export function WallSearch({ query, onChange, onClose, sortTone, onSort }: Props) {
  const { colors, ink } = useAppTheme();
  const field = useRef<ComponentRef<typeof TextInput>>(null);
  useEffect(() => {
    const timer = setTimeout(() => field.current?.focus(), FOCUS_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);

  return (
    <View style={styles.row}>
      <View style={[styles.box, { backgroundColor: colors.input }]}>
        <AppIcon icon={Search} size={16} />
        <TextInput
          ref={field}
          value={query}
          onChangeText={(text) => onChange(sanitizeText(text))}
          placeholder="Поиск по стене..."
          placeholderTextColor={colors.placeholder}
          accessibilityLabel="Поиск по стене"
          autoCorrect={false}
          returnKeyType="search"
          cursorColor={colors.accent}
          style={[textStyles.row, styles.field, { color: ink.text }]}
        />
        <IconButton icon={X} size="sm" tone="sub" label="Закрыть поиск" onPress={onClose} />
      </View>
      <IconButton icon={SlidersHorizontal} label="Сортировка" tone={sortTone} onPress={onSort} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    paddingLeft: Spacing.md,
    paddingRight: Spacing.sm,
    paddingVertical: Spacing.sm,
  },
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
