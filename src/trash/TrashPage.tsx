import { FlashList } from '@shopify/flash-list';
import { isCancel } from 'axios';
import { useState } from 'react';
import { RefreshControl, Text, View } from 'react-native';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import type { TrashItem } from '@/records/trash';
import { BackButton } from '@/ui/kit/BackButton';
import { EmptyState } from '@/ui/kit/EmptyState';
import { ErrorBanner } from '@/ui/kit/ErrorBanner';
import { ListSkeleton } from '@/ui/kit/ListSkeleton';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useBackPress } from '@/ui/layout/useBackPress';
import { useAppTheme } from '@/ui/ThemeProvider';
import { PersonalTrashRow } from './PersonalTrashRow';
import type { useTrashList } from './trashRequests';
import { trashStyles } from './trashStyles';

type Props = {
  list: ReturnType<typeof useTrashList>;
  emptyText: string;
  onRestore: (item: TrashItem) => void;
  onPurge?: (item: TrashItem) => void;
  onPurgeAll?: () => void;
  onBack?: () => void;
};

/** What both trashes look like. */
export function TrashPage({ list, emptyText, onRestore, onPurge, onPurgeAll, onBack }: Props) {
  const { colors } = useAppTheme();
  const { top } = useScreenInsets();
  const [isPulled, setIsPulled] = useState(false);
  useBackPress(onBack);

  const { data, error, isLoading, refetch } = list;
  const isFailed = error !== null && !isCancel(error);
  const hasEntries = !isFailed && data !== undefined && data.length > 0;

  return (
    <View style={[trashStyles.screen, { backgroundColor: colors.bg, paddingTop: top }]}>
      <View style={trashStyles.header}>
        {onBack && <BackButton onPress={onBack} />}
        <Text accessibilityRole="header" style={[trashStyles.title, { color: colors.text }]}>
          Корзина
        </Text>
        {onPurgeAll && hasEntries && (
          <Text
            accessibilityRole="button"
            onPress={onPurgeAll}
            style={[trashStyles.clear, { color: colors.err }]}
          >
            Очистить
          </Text>
        )}
      </View>
      {isFailed ? (
        <ErrorBanner message={extractErrorMessage(error)} onRetry={() => void refetch()} />
      ) : isLoading ? (
        <ListSkeleton />
      ) : (
        <FlashList
          data={data}
          keyExtractor={({ entity_type, id }) => `${entity_type}:${id}`}
          renderItem={({ item }) => (
            <PersonalTrashRow item={item} onRestore={onRestore} onPurge={onPurge} />
          )}
          ListEmptyComponent={<EmptyState title="Корзина пуста" subtitle={emptyText} />}
          showsVerticalScrollIndicator={false}
          contentContainerStyle={trashStyles.list}
          refreshControl={
            <RefreshControl
              refreshing={isPulled}
              onRefresh={() => {
                setIsPulled(true);
                void refetch().finally(() => setIsPulled(false));
              }}
              colors={[colors.accent]}
              tintColor={colors.accent}
              progressBackgroundColor={colors.g1}
            />
          }
        />
      )}
    </View>
  );
}
