import ArrowDown from 'lucide-react-native/icons/arrow-down';
import ArrowUp from 'lucide-react-native/icons/arrow-up';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useRefetchOnReturn } from '@/core/cache/listFreshness';
import { quoteName } from '@/core/community/communityNames';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { loadIdsOf, useDeletedEdits } from '@/drafts/useDeletedEdits';
import type { Shortcut } from '@/records/shortcuts';
import { AppButton } from '@/ui/kit/AppButton';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { IconButton } from '@/ui/kit/IconButton';
import { useIsInFront } from '@/ui/layout/BackHandlerScope';
import { useBackPress } from '@/ui/layout/useBackPress';
import { EmptyState } from '@/ui/list/EmptyState';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { usePullToRefresh } from '@/ui/list/usePullToRefresh';
import { SettingsScreenLayout } from '@/ui/settings/SettingsScreenLayout';
import { ListSkeleton } from '@/ui/skeletons/ListSkeleton';
import { Spacing } from '@/ui/tokens';
import { useConfirm } from '@/ui/useConfirm';
import { ShortcutEditScreen } from './ShortcutEditScreen';
import { ShortcutIcon } from './ShortcutIcon';
import {
  MAX_SHORTCUTS,
  shortcutsKey,
  useDeleteShortcut,
  useReorderShortcuts,
  useShortcutsList,
} from './shortcuts';
import { describeType, findType } from './shortcutTypes';
import { useHasRoom } from './useHasRoom';

/** The shortcuts of the home screen, and the form of the one that was chosen. */
export function ShortcutListScreen({ onBack }: { onBack: () => void }) {
  const [edited, setEdited] = useState<Shortcut | 'new'>();
  if (edited) {
    const shortcut = edited === 'new' ? undefined : edited;
    return <ShortcutEditScreen shortcut={shortcut} onBack={() => setEdited(undefined)} />;
  }
  return <ShortcutList onEdit={setEdited} onBack={onBack} />;
}

type Props = { onEdit: (shortcut: Shortcut | 'new') => void; onBack: () => void };

function ShortcutList({ onEdit, onBack }: Props) {
  const { data, shortcuts, error, refetch } = useShortcutsList();
  useRefetchOnReturn(shortcutsKey, useIsInFront());
  useDeletedEdits({
    kind: 'shortcut',
    loadIds: () => loadIdsOf('/shortcuts'),
    toNew: ({ label, url }) => ({ label, url }),
    notice: () => 'Ярлык удалили. Ваши правки ждут под «Добавить ярлык»',
  });
  const refreshControl = usePullToRefresh(refetch);
  useBackPress(onBack);
  return (
    <SettingsScreenLayout title="Быстрые ярлыки" onBack={onBack} refreshControl={refreshControl}>
      {!data &&
        (error ? (
          <ErrorBanner message={extractErrorMessage(error)} onRetry={() => void refetch()} />
        ) : (
          <ListSkeleton />
        ))}
      {data && shortcuts.length === 0 && (
        <EmptyState title="Нет ярлыков" subtitle="Добавьте быстрые действия на главный экран" />
      )}
      {shortcuts.length > 0 && <Rows shortcuts={shortcuts} onEdit={onEdit} />}
      {data && (
        <View style={styles.foot}>
          <AppButton
            title="Добавить ярлык"
            disabled={shortcuts.length >= MAX_SHORTCUTS}
            onPress={() => onEdit('new')}
          />
        </View>
      )}
    </SettingsScreenLayout>
  );
}

type RowsProps = Pick<Props, 'onEdit'> & { shortcuts: Shortcut[] };

function Rows({ shortcuts, onEdit }: RowsProps) {
  const hasRoom = useHasRoom();
  const askFirst = useConfirm();
  const { mutate: reorder } = useReorderShortcuts();
  const { mutate: remove } = useDeleteShortcut();

  function swap(index: number, other: number) {
    const places = shortcuts.map(({ id }, place) => {
      const sort_order = place === index ? other : place === other ? index : place;
      return { id, sort_order };
    });
    reorder(places);
  }
  const askToDelete = (shortcut: Shortcut) =>
    askFirst(
      {
        title: 'Удалить ярлык?',
        message: `${quoteName(shortcut.label)} будет удалён`,
        yes: 'Удалить',
        isDestructive: true,
      },
      () => remove(shortcut),
    );

  return (
    <AppGroup>
      {shortcuts.map((shortcut, index) => {
        const { id, label, shortcut_type: type } = shortcut;
        return (
          <View key={id} style={styles.row}>
            <View style={[styles.texts, !hasRoom && styles.wide]}>
              <AppRow
                nested
                title={label}
                titleLines={2}
                subtitle={describeType(type)}
                left={findType(type) && <ShortcutIcon type={type} />}
                onPress={() => onEdit(shortcut)}
              />
            </View>
            <View style={styles.buttons}>
              {index > 0 && (
                <IconButton
                  icon={ArrowUp}
                  size="sm"
                  tone="sub"
                  label={`Выше: ${label}`}
                  onPress={() => swap(index, index - 1)}
                />
              )}
              {index < shortcuts.length - 1 && (
                <IconButton
                  icon={ArrowDown}
                  size="sm"
                  tone="sub"
                  label={`Ниже: ${label}`}
                  onPress={() => swap(index, index + 1)}
                />
              )}
              <IconButton
                icon={Trash2}
                size="sm"
                tone="sub"
                label={`Удалить: ${label}`}
                onPress={() => askToDelete(shortcut)}
              />
            </View>
          </View>
        );
      })}
    </AppGroup>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    paddingLeft: Spacing.lg,
    paddingRight: Spacing.xs,
  },
  texts: { flex: 1 },
  wide: { flexBasis: '100%' },
  // Where the names leave no room for them, on a line of their own.
  buttons: { flexDirection: 'row', marginLeft: 'auto' },
  foot: { padding: Spacing.lg },
});
