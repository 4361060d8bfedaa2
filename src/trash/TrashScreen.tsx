import { View } from 'react-native';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import type { TrashItem } from '@/records/posts/trash';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { BackButton } from '@/ui/kit/BackButton';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useBackPress } from '@/ui/layout/useBackPress';
import { QueryList } from '@/ui/list/QueryList';
import { useAppTheme } from '@/ui/ThemeProvider';
import { useAskFirst } from '@/ui/useAskFirst';
import { TrashRow } from './TrashRow';
import {
  usePurgeAllTrash,
  usePurgeTrashItem,
  useRestoreTrash,
  useTrashList,
} from './trashRequests';
import { trashStyles } from './trashStyles';
import { restoredText } from './trashTexts';

/**
 * Everything that the account has deleted; in a team's garage its posts, which can come back but not be
 * destroyed from here. Without `onBack` the screen around it leads back.
 */
export function TrashScreen({ onBack }: { onBack?: () => void }) {
  const { colors } = useAppTheme();
  const { top } = useScreenInsets();
  const askFirst = useAskFirst();
  const isOwn = useGarageScope().kind === 'personal';
  const list = useTrashList();
  const { mutate: restore } = useRestoreTrash();
  const { mutate: purge } = usePurgeTrashItem();
  const { mutate: purgeAll } = usePurgeAllTrash();
  useBackPress(onBack);
  const { data: entries = [] } = list;

  const askToRestore = (item: TrashItem) =>
    askFirst({ title: 'Восстановить?', message: restoredText(item), yes: 'Восстановить' }, () =>
      restore(item),
    );
  const askToPurge = (item: TrashItem) =>
    askFirst(
      {
        title: 'Удалить навсегда?',
        message: 'Это действие нельзя отменить.',
        yes: 'Удалить',
        isDestructive: true,
      },
      () => purge(item),
    );
  const askToPurgeAll = () =>
    askFirst(
      {
        title: 'Очистить корзину?',
        message: 'Элементы будут удалены навсегда.',
        yes: 'Очистить',
        isDestructive: true,
      },
      () => purgeAll(),
    );

  return (
    <View style={[trashStyles.screen, { backgroundColor: colors.bg, paddingTop: top }]}>
      <View style={trashStyles.header}>
        {onBack && <BackButton onPress={onBack} />}
        <AppText variant="title" accessibilityRole="header" style={trashStyles.title}>
          Корзина
        </AppText>
        {isOwn && entries.length > 0 && (
          <AppLink
            title="Очистить"
            variant="row"
            tone="err"
            onPress={askToPurgeAll}
            style={trashStyles.clear}
          />
        )}
      </View>
      <QueryList
        query={list}
        items={entries}
        keyExtractor={({ entity_type, id }) => `${entity_type}:${id}`}
        renderItem={({ item }) => (
          <TrashRow
            item={item}
            onRestore={() => askToRestore(item)}
            onPurge={isOwn ? () => askToPurge(item) : undefined}
          />
        )}
        empty={{
          title: 'Корзина пуста',
          subtitle: isOwn
            ? 'Удалённые парсеры и новости появятся здесь'
            : 'Удалённые записи группы появятся здесь',
        }}
      />
    </View>
  );
}
