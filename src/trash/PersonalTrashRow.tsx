import { View } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import type { TrashItem } from '@/records/posts/trash';
import { quoteText } from '@/text/quoteText';
import { CardButton } from '@/ui/card/CardButton';
import { formatDate } from '@/ui/format/formatDate';
import { AppText } from '@/ui/kit/AppText';
import { CardSubject } from '@/ui/kit/CardSubject';
import { useAppTheme } from '@/ui/ThemeProvider';
import { useToday } from '@/ui/useNow';
import type { ShownTrashItem } from './trashRequests';
import { trashStyles } from './trashStyles';
import { detailsText, nameText, typeText } from './trashTexts';

type Props = {
  item: ShownTrashItem;
  onRestore: (item: TrashItem) => void;
  onPurge?: (item: TrashItem) => void;
};

/** One deleted record. */
export function PersonalTrashRow({ item, onRestore, onPurge }: Props) {
  const { colors } = useAppTheme();
  const today = useToday();
  // Beside large letters the buttons would leave the text no room.
  const isLarge = useFontScale() > 1.2;
  const details = detailsText(item.details);
  const deletion = (form: 'moment' | 'dd.MM.yyyy, HH:mm:ss') =>
    `Удалено: ${formatDate(item.deleted_at, form, today)}`;
  return (
    <View
      style={[trashStyles.card, isLarge && trashStyles.stacked, { backgroundColor: colors.g1 }]}
    >
      <View style={isLarge ? trashStyles.text : trashStyles.about}>
        <View style={[trashStyles.badge, { backgroundColor: colors.g2 }]}>
          <AppText variant="tiny" weight="semibold" tone="sub">
            {typeText(item.entity_type)}
          </AppText>
        </View>
        <AppText numberOfLines={2} style={trashStyles.name}>
          {nameText(item.name)}
        </AppText>
        {details !== '' && (
          <AppText variant="note" tone="sub" numberOfLines={1}>
            {details}
          </AppText>
        )}
        <AppText variant="note" tone="sub">
          {deletion('dd.MM.yyyy, HH:mm:ss')}
        </AppText>
      </View>
      <View style={isLarge ? trashStyles.actionRow : trashStyles.actions}>
        <CardSubject value={quoteText(item.name) || deletion('moment')}>
          <CardButton
            label={item.isRestoring ? 'Возвращаем…' : 'Вернуть'}
            variant="main"
            disabled={item.isRestoring}
            onPress={() => onRestore(item)}
          />
          {onPurge && !item.isRestoring && (
            <CardButton label="Удалить" variant="danger" onPress={() => onPurge(item)} />
          )}
        </CardSubject>
      </View>
    </View>
  );
}
