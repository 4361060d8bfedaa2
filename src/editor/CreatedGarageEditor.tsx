import { useQuery } from '@tanstack/react-query';
import ArrowLeft from 'lucide-react-native/icons/arrow-left';
import { StyleSheet, View } from 'react-native';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import { garageKey } from '@/garage/data/scope/garageScope';
import { useGarageList } from '@/garage/data/useGarageList';
import {
  type TrashedCallback,
  useDeleteGarageItem,
} from '@/garage/data/writes/useDeleteGarageItem';
import { useShowGarage } from '@/navigation/useShowGarage';
import { EditorSkeleton } from '@/post/frame/EditorSkeleton';
import type { GarageItem } from '@/records/posts/garage';
import { BottomActionBar } from '@/ui/form/BottomActionBar';
import { BottomActionButton } from '@/ui/form/BottomActionButton';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useBackPress } from '@/ui/layout/useBackPress';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { useAppTheme } from '@/ui/ThemeProvider';
import { GarageDetailSession } from './GarageDetailSession';

type Props = {
  id: string;
  /** The post from the reply to saving, if that held it. */
  initialItem?: GarageItem;
  onBack: () => void;
  onDeleted: () => void;
  onMovedToTrash: TrashedCallback;
};

/** Replaces the composer once its post is saved: from then on the stored post is edited. */
export function CreatedGarageEditor({ id, initialItem, onBack, onDeleted, onMovedToTrash }: Props) {
  const scope = useGarageScope();
  const api = useGarageApi();
  const showGarage = useShowGarage();
  const { mutate: remove } = useDeleteGarageItem(onMovedToTrash);
  const { data: listed } = useGarageList();
  const query = useQuery({
    queryKey: [...garageKey(scope), 'created', id],
    queryFn: async () => {
      const item = await api.getFresh(id);
      if (!item) throw new Error('Запись сохранена, но пока недоступна. Повторите загрузку');
      return item;
    },
    initialData: initialItem,
  });

  function leave() {
    onBack();
    showGarage();
  }

  // The post can also be changed in the garage tab while this one shows it.
  const item = pickNewest([query.data, listed?.find((each) => each.id === id)]);
  if (!item) return <Unavailable query={query} onBack={leave} />;
  return (
    <GarageDetailSession
      item={item}
      onBack={leave}
      onDelete={(postId, hard, rev) =>
        new Promise((onSettled) =>
          remove(
            { id: postId, hard, rev, discardsEdits: true },
            { onSuccess: onDeleted, onSettled: () => onSettled() },
          ),
        )
      }
    />
  );
}

const pickNewest = (copies: (GarageItem | undefined)[]) =>
  copies.reduce((newest, copy) =>
    copy && copy.edit_rev >= (newest?.edit_rev ?? 0) ? copy : newest,
  );

type UnavailableProps = {
  query: { isError: boolean; refetch: () => unknown };
  onBack: () => void;
};

function Unavailable({ query, onBack }: UnavailableProps) {
  const { colors } = useAppTheme();
  const { top } = useScreenInsets();
  useBackPress(onBack);
  return (
    <View style={[styles.screen, { backgroundColor: colors.bg, paddingTop: top }]}>
      <View style={styles.screen}>
        {query.isError ? (
          <ErrorBanner
            message="Запись сохранена. Не удалось открыть редактор"
            onRetry={() => void query.refetch()}
          />
        ) : (
          <EditorSkeleton />
        )}
      </View>
      <BottomActionBar>
        <BottomActionButton icon={ArrowLeft} label="В гараж" onPress={onBack} />
      </BottomActionBar>
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });
