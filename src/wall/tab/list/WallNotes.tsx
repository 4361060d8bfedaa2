import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { groupDigits, pluralize } from '@/ui/format/formatNumber';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { RefreshProblem } from '@/ui/list/RefreshProblem';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import type { WallView } from './buildWallList';
import type { WallFeed } from './useWallFeed';
import { getSort, isMetricSort } from './wallSorts';

type Props = { feed: WallFeed; view: WallView };

/** Tells above the list what is still loading, failed or missing. */
export function WallNotes(props: Props) {
  const { data, error, refetch } = props.feed.timerList;
  const lacksTimers = !data && error && props.view.sortMode !== 'delete_timer';
  return (
    <>
      {lacksTimers && (
        <RefreshProblem
          text={`Таймеры удаления не загрузились. ${extractErrorMessage(error)}`}
          onRetry={() => void refetch()}
        />
      )}
      <ViewNote {...props} />
    </>
  );
}

/** What concerns the chosen sorting or search. */
function ViewNote({ feed, view }: Props) {
  const { wall, missingPages, timed, reach, shown, posts } = feed;
  const { sortMode, searchQuery } = view;
  const needsReach = getSort(sortMode).metric !== undefined;

  if (sortMode === 'delete_timer') {
    if (timed.isLoading) return <Wait text="Загрузка записей с таймером..." />;
    if (!timed.error) return null;
    return (
      <RefreshProblem
        text={extractErrorMessage(timed.error)}
        onRetry={() => void timed.refetch()}
      />
    );
  }
  const isRanked = isMetricSort(sortMode);
  if (missingPages === 'loading') {
    return <Wait text={isRanked ? 'Загрузка постов за период...' : 'Поиск...'} />;
  }
  if (missingPages === 'failed') {
    const what = isRanked ? 'Загружен не весь период' : 'Просмотрена не вся стена';
    return (
      <RefreshProblem
        text={`${what}. ${extractErrorMessage(wall.error)}`}
        onRetry={() => void wall.fetchNextPage({ cancelRefetch: false })}
      />
    );
  }
  if (needsReach && reach.isLoading) return <Wait text="Загрузка статистики..." />;
  if (needsReach && reach.error) {
    const text = `Статистика пришла не вся. ${extractErrorMessage(reach.error)}`;
    return <RefreshProblem text={text} onRetry={reach.retry} />;
  }
  if (needsReach && posts.length > 0 && reach.data.size === 0) {
    return <Note text="Статистики ВКонтакте нет: посты стоят в порядке стены" />;
  }
  if (needsReach && shown.withoutReach > 0) {
    const count = pluralize(shown.withoutReach, 'пост', 'поста', 'постов');
    return <Note text={`В конце — ${count} без статистики ВКонтакте`} />;
  }
  if (searchQuery.trim() !== '' && !isRanked && feed.searchFurther) {
    return (
      <View style={styles.line}>
        <AppText variant="note" tone="sub" aria-live="polite">
          {`Просмотрено постов: ${groupDigits(posts.length)}`}
        </AppText>
        <AppLink title="Искать дальше" variant="note" onPress={feed.searchFurther} />
      </View>
    );
  }
  return null;
}

function Wait({ text }: { text: string }) {
  const { colors } = useAppTheme();
  return (
    <View style={styles.line} aria-live="polite">
      <ActivityIndicator size="small" color={colors.accent} />
      <AppText variant="note" tone="sub">
        {text}
      </AppText>
    </View>
  );
}

const Note = ({ text }: { text: string }) => (
  <AppText variant="note" tone="sub" style={styles.note}>
    {text}
  </AppText>
);

const styles = StyleSheet.create({
  line: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingHorizontal: Spacing.lg,
    paddingBottom: Spacing.sm,
  },
  note: { paddingHorizontal: Spacing.lg, paddingBottom: Spacing.sm },
});
