/*
 * Renders the trash of the garage in scope as a header over a list, with restoring built in and
 * final deletion left to the caller. The entries come from `useTrashList`, and a restore goes
 * through a confirmation to `useRestoreTrash`, whose optimistic changes show up in the same list.
 * The purge handlers are passed on as they come, so a caller that wants a question before a purge
 * has to ask it in its own handler.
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
import { useRestoreTrash, useTrashList } from './trashRequests';
import { trashStyles } from './trashStyles';
import { restoredText } from './trashTexts';

type Props = {
  emptyText: string;
  onBack?: () => void;
  /** Deletes for good; left out where the user may not. */
  onPurge?: (item: TrashItem) => void;
  /**
   * Also decides whether the clear link exists: without it the header shows none.
   */
  onPurgeAll?: () => void;
};

/** The trash of the current garage. Without `onBack` it has no back button. */
export function TrashPage({ emptyText, onBack, onPurge, onPurgeAll }: Props) {
  const { colors } = useAppTheme();
  const askFirst = useConfirm();
  const list = useTrashList();
  const { mutate: restore, isPending } = useRestoreTrash();
  const { canRestoreSeveral } = useGarageEnv();
  useBackPress(onBack);
  // `data` is undefined until a first load succeeds; the empty array lets the length check and the
  // list work meanwhile.
  const { data: entries = [] } = list;

  function askToRestore(item: TrashItem) {
    // While a restore is running, a further tap is dropped without a question, unless the garage's
    // environment can take several at once.
    if (isPending && !canRestoreSeveral) return;
    askFirst({ title: 'Восстановить?', message: restoredText(item), yes: 'Восстановить' }, () =>
      restore(item),
    );
  }

  // Without a handler or entries this is `undefined` or `false`, which React renders as nothing,
  // so both headers can place it unconditionally.
  const clear = onPurgeAll && entries.length > 0 && (
    <AppLink
      title="Очистить"
      variant="row"
      tone="err"
      onPress={onPurgeAll}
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
          <PersonalTrashRow item={item} onRestore={askToRestore} onPurge={onPurge} />
        )}
        empty={{ title: 'Корзина пуста', subtitle: emptyText }}
      />
    </View>
  );
}
