import { View } from 'react-native';
import type { TrashItem } from '@/records/posts/trash';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { BackButton } from '@/ui/kit/BackButton';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useBackPress } from '@/ui/layout/useBackPress';
import { QueryList } from '@/ui/list/QueryList';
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
  useBackPress(onBack);
  const { data = [] } = list;

  return (
    <View style={[trashStyles.screen, { backgroundColor: colors.bg, paddingTop: top }]}>
      <View style={trashStyles.header}>
        {onBack && <BackButton onPress={onBack} />}
        <AppText variant="title" accessibilityRole="header" style={trashStyles.title}>
          Корзина
        </AppText>
        {onPurgeAll && data.length > 0 && (
          <AppLink title="Очистить" variant="row" tone="err" onPress={onPurgeAll} />
        )}
      </View>
      <QueryList
        query={list}
        items={data}
        keyExtractor={({ entity_type, id }) => `${entity_type}:${id}`}
        renderItem={({ item }) => (
          <PersonalTrashRow item={item} onRestore={onRestore} onPurge={onPurge} />
        )}
        empty={{ title: 'Корзина пуста', subtitle: emptyText }}
      />
    </View>
  );
}
