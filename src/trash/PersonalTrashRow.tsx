import { Pressable, Text, View } from 'react-native';
import type { TrashItem } from '@/records/trash';
import { useAppTheme } from '@/ui/ThemeProvider';
import type { ShownTrashItem } from './trashRequests';
import { trashStyles } from './trashStyles';
import { deletedAtText, detailsText, typeText } from './trashTexts';

type Props = {
  item: ShownTrashItem;
  onRestore: (item: TrashItem) => void;
  onPurge?: (item: TrashItem) => void;
};

/** One deleted record. */
export function PersonalTrashRow({ item, onRestore, onPurge }: Props) {
  const { colors } = useAppTheme();
  const details = detailsText(item.details);
  return (
    <View style={[trashStyles.card, { backgroundColor: colors.g1 }]}>
      <View style={trashStyles.about}>
        <Text style={[trashStyles.badge, { color: colors.sub, backgroundColor: colors.g2 }]}>
          {typeText(item.entity_type)}
        </Text>
        <Text numberOfLines={2} style={[trashStyles.name, { color: colors.text }]}>
          {item.name}
        </Text>
        {details !== '' && (
          <Text numberOfLines={1} style={[trashStyles.details, { color: colors.sub }]}>
            {details}
          </Text>
        )}
        <Text style={[trashStyles.date, { color: colors.sub }]}>
          {`Удалено: ${deletedAtText(item.deleted_at)}`}
        </Text>
      </View>
      <View style={trashStyles.actions}>
        <RowButton
          label={item.isReturning ? 'Возвращаем…' : 'Вернуть'}
          color={colors.accent}
          fill={`${colors.accent}14`}
          onPress={item.isReturning ? undefined : () => onRestore(item)}
        />
        {onPurge && !item.isReturning && (
          <RowButton label="Удалить" color={colors.err} onPress={() => onPurge(item)} />
        )}
      </View>
    </View>
  );
}

type ButtonProps = { label: string; color: string; fill?: string; onPress?: () => void };

function RowButton({ label, color, fill, onPress }: ButtonProps) {
  return (
    <Pressable
      onPress={onPress}
      disabled={!onPress}
      accessibilityRole="button"
      style={({ pressed }) => [
        trashStyles.action,
        fill !== undefined && { backgroundColor: fill },
        pressed && trashStyles.pressed,
      ]}
    >
      <Text style={[trashStyles.actionText, { color }]}>{label}</Text>
    </Pressable>
  );
}
