/*
 * Shows the trash of the garage in scope and lets the user restore entries or, where the
 * environment permits it, delete them for good. Restoring, purging one entry and emptying the
 * trash each pass through a confirmation before their mutation from `trashRequests` runs. Those
 * mutations change the cached trash optimistically, and `useTrashList` brings the result back into
 * the list here. `canPurgeTrash` rules the clear link, the purge action of the rows and the
 * wording for an empty trash together.
 */
import { View } from 'react-native';
import { useGarageEnv } from '@/garage/data/scope/useGarageEnv';
import type { TrashItem } from '@/records/posts/trash';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useBackPress } from '@/ui/layout/useBackPress';
import { QueryList } from '@/ui/list/QueryList';
import { useAppTheme } from '@/ui/ThemeProvider';
import { useConfirm } from '@/ui/useConfirm';
import { PersonalTrashRow } from './PersonalTrashRow';
import {
  usePurgeAllTrash,
  usePurgeTrashItem,
  useRestoreTrash,
  useTrashList,
} from './trashRequests';
import { trashStyles } from './trashStyles';
import { restoredText } from './trashTexts';

type Props = {
  /** It was opened from the garage's list, and leads back there. */
  isInGarage?: boolean;
  onBack?: () => void;
};

/** What was deleted from the garage; in one's own also the parsers. Without `onBack` it has no back button. */
export function TrashScreen({ isInGarage, onBack }: Props) {
  const { colors } = useAppTheme();
  const askFirst = useConfirm();
  const list = useTrashList();
  // The flag only matters after a successful restore: if it is set, no event is fired to bring up
  // the user's own garage, as `onBack` leads there anyway.
  const { mutate: restore, isPending } = useRestoreTrash({ isInGarage });
  const { mutate: purge } = usePurgeTrashItem();
  const { mutate: purgeAll } = usePurgeAllTrash();
  // These flags shape what the screen offers; the purge mutations check the scope again themselves
  // and refuse in a shared garage.
  const { canRestoreSeveral, canPurgeTrash } = useGarageEnv();
  useBackPress(onBack);
  const { data: entries = [] } = list;

  function askToRestore(item: TrashItem) {
    // Checked before the question is asked, so a tap during a running restore opens no dialog
    // unless several restores may overlap.
    if (isPending && !canRestoreSeveral) return;
    askFirst({ title: 'Восстановить?', message: restoredText(item), yes: 'Восстановить' }, () =>
      restore(item),
    );
  }

  // The mutation sits in the callback of the confirmation, so nothing leaves the trash, not even
  // optimistically, before the user agrees.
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
  // The user agrees to lose the entries known at this point. If the service holds others by the
  // time of the write, `usePurgeAllTrash` refuses and keeps them.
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

  // An empty trash gives `false` here, which React leaves out, so the link is gone as soon as the
  // optimistic emptying takes effect.
  const clear = canPurgeTrash && entries.length > 0 && (
    <AppLink
      title="Очистить"
      variant="row"
      tone="err"
      // It would delete a post that is on its way back.
      disabled={entries.some(({ isRestoring }) => isRestoring)}
      onPress={askToPurgeAll}
      style={trashStyles.clear}
    />
  );

  return (
    <View style={[trashStyles.screen, { backgroundColor: colors.bg }]}>
      {onBack ? (
        <ScreenHeader title="Корзина" onBack={onBack}>
          {clear}
        </ScreenHeader>
      ) : (
        <View style={trashStyles.header}>
          <AppText variant="title" accessibilityRole="header" style={trashStyles.title}>
            Корзина
          </AppText>
          {clear}
        </View>
      )}
      <QueryList
        query={list}
        items={entries}
        keyExtractor={({ entity_type, id }) => `${entity_type}:${id}`}
        renderItem={({ item }) => (
          <PersonalTrashRow
            item={item}
            onRestore={askToRestore}
            onPurge={canPurgeTrash ? askToPurge : undefined}
          />
        )}
        empty={{
          title: 'Корзина пуста',
          subtitle: `Удалённые ${canPurgeTrash ? 'парсеры и новости' : 'записи группы'} появятся здесь`,
        }}
      />
    </View>
  );
}
