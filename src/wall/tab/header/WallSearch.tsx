import SlidersHorizontal from 'lucide-react-native/icons/sliders-horizontal';
import { StyleSheet, View } from 'react-native';
import type { Tone } from '@/ui/colors/ink';
import { IconButton } from '@/ui/kit/IconButton';
import { SearchField } from '@/ui/kit/SearchField';
import { Spacing } from '@/ui/tokens';

type Props = {
  query: string;
  onChange: (query: string) => void;
  onClose: () => void;
  /** The colour of the sort button: highlighted while a sorting is chosen. */
  sortTone: Tone;
  onSort: () => void;
};

export function WallSearch({ sortTone, onSort, ...search }: Props) {
  return (
    <View style={styles.row}>
      <SearchField label="Поиск по стене" {...search} style={styles.field} />
      <IconButton icon={SlidersHorizontal} label="Сортировка" tone={sortTone} onPress={onSort} />
    </View>
  );
}

const styles = StyleSheet.create({
  field: { flex: 1 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    paddingLeft: Spacing.lg,
    paddingRight: Spacing.xs,
    paddingVertical: Spacing.sm,
  },
});
