import { StyleSheet, View } from 'react-native';
import { useDeleteStory } from '@/garage/data/stories';
import { storyStatus } from '@/post/story/storyStatus';
import type { Story, StoryStats } from '@/records/posts/story';
import { openContentUrl } from '@/text/links/openContentUrl';
import { AppButton } from '@/ui/kit/AppButton';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppText } from '@/ui/kit/AppText';
import { ValueSheet } from '@/ui/sheets/ValueSheet';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { useConfirm } from '@/ui/useConfirm';
import { useNow } from '@/ui/useNow';
import { getWallPostUrl } from '@/vk/wallPost';
import { MetricRow } from '../tabs/MetricRow';
import { StoryPicture } from './StoryPicture';
import { StoryTimes } from './StoryTimes';
import { getStoryTitle, statValue } from './storyFigures';

const COUNTERS: readonly { key: keyof StoryStats; label: string }[] = [
  { key: 'views', label: 'Просмотры' },
  { key: 'open_link', label: 'Переходы по ссылке' },
  { key: 'answer', label: 'Ответы в сообщениях' },
  { key: 'replies', label: 'Ответы историей' },
  { key: 'shares', label: 'Репосты' },
  { key: 'subscribers', label: 'Новые подписчики' },
  { key: 'bans', label: 'Скрыли' },
];

type Props = {
  story: Story | undefined;
  onOpenImage: (address: string) => void;
  onShowViewers: () => void;
  onDeleted: (id: string) => void;
  onClose: () => void;
};

/** All that VK counts of one story, and what can be done with it. */
export function StoryCard({ story, onOpenImage, onShowViewers, onDeleted, onClose }: Props) {
  const { colors } = useAppTheme();
  const now = useNow();
  const askFirst = useConfirm();
  const deletion = useDeleteStory();

  const remove = ({ id, group_id }: Story) =>
    askFirst(
      {
        title: 'Удалить историю?',
        message: 'Она пропадёт из VK, статистика останется',
        yes: 'Удалить',
        isDestructive: true,
      },
      () => deletion.mutate({ id, groupId: group_id }, { onSuccess: () => onDeleted(id) }),
    );

  return (
    <ValueSheet value={story} snapPoints={['75%']} onClose={onClose}>
      {(shown) => {
        const isActive = storyStatus(shown, now).kind === 'active';
        const isDeleting = deletion.isPending && deletion.variables?.id === shown.id;
        return (
          <>
            <View style={styles.header}>
              <StoryPicture story={shown} width={72} onOpen={onOpenImage} />
              <View style={styles.texts}>
                <AppText variant="heading" accessibilityRole="header" numberOfLines={3}>
                  {getStoryTitle(shown)}
                </AppText>
                <StoryTimes story={shown} />
              </View>
            </View>
            <View style={styles.counters}>
              <AppGroup>
                {COUNTERS.map(({ key, label }, index) => (
                  <MetricRow
                    key={key}
                    label={label}
                    value={statValue(shown.stats[key])}
                    color={index < 2 ? colors.accent : colors.dim}
                  />
                ))}
              </AppGroup>
            </View>
            <View style={styles.actions}>
              {shown.kind === 'companion' && shown.vk_post_id && (
                <AppButton
                  title="Открыть пост"
                  variant="secondary"
                  onPress={() => void openContentUrl(getWallPostUrl(shown.vk_post_id))}
                />
              )}
              {isActive && (
                <>
                  <AppButton title="Кто посмотрел" variant="secondary" onPress={onShowViewers} />
                  <AppButton
                    title="Удалить историю"
                    variant="danger"
                    loading={isDeleting}
                    onPress={() => remove(shown)}
                  />
                </>
              )}
            </View>
          </>
        );
      }}
    </ValueSheet>
  );
}

const styles = StyleSheet.create({
  header: { flexDirection: 'row', gap: Spacing.md, marginBottom: Spacing.lg },
  texts: { flex: 1, gap: Spacing.xs },
  // `AppGroup` has its own margins.
  counters: { marginHorizontal: -Spacing.lg },
  actions: { gap: Spacing.sm },
});
