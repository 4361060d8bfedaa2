import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { groupDigits } from '@/ui/format/formatNumber';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppText } from '@/ui/kit/AppText';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { ValueSheet } from '@/ui/sheets/ValueSheet';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { formatCount } from '@/vk/formatCount';
import { useAdminVkApi } from '@/vk/useAdminVkApi';
import type { CommunityPost } from '../../data/communityPost';
import { usePostReach } from '../../data/useReach';
import { quotePost } from '../quotePost';

type Props = { post: CommunityPost | null; onClose: () => void };

/** The statistics of a post. */
export function PostStatsModal({ post, onClose }: Props) {
  const { colors } = useAppTheme();
  const { data: reach, isLoading } = usePostReach(useAdminVkApi(), post);
  return (
    <ValueSheet value={post} snapPoints={['60%', '92%']} onClose={onClose}>
      {(shown) => (
        <>
          <AppText accessibilityRole="header" variant="heading">
            Статистика записи
          </AppText>
          <AppText variant="note" tone="sub" numberOfLines={1} style={styles.quote}>
            {quotePost(shown)}
          </AppText>
          <Section title="Взаимодействия">
            <StatRow name="Просмотры" count={shown.views?.count} isMain />
            <StatRow name="Лайки" count={shown.likes.count} />
            <StatRow name="Комментарии" count={shown.comments.count} />
            <StatRow name="Репосты" count={shown.reposts.count} />
          </Section>
          {reach ? (
            <>
              <Section title="Охват">
                <StatRow name="Полный охват" count={reach.reach_total} isMain />
                <StatRow name="Охват подписчиков" count={reach.reach_subscribers} />
                <StatRow name="Виральный охват" count={reach.reach_viral} />
                {reach.reach_ads > 0 && <StatRow name="Рекламный охват" count={reach.reach_ads} />}
              </Section>
              <Section title="Переходы">
                <StatRow name="Переходы по ссылке" count={reach.links} />
                <StatRow name="Переходы в группу" count={reach.to_group} />
                <StatRow name="Вступления" count={reach.join_group} />
              </Section>
              {reach.hide + reach.unsubscribe + reach.report > 0 && (
                <Section title="Негативные">
                  {reach.hide > 0 && <StatRow name="Скрытия" count={reach.hide} />}
                  {reach.unsubscribe > 0 && <StatRow name="Отписки" count={reach.unsubscribe} />}
                  {reach.report > 0 && <StatRow name="Жалобы" count={reach.report} />}
                </Section>
              )}
            </>
          ) : isLoading ? (
            <ActivityIndicator color={colors.accent} style={styles.wait} />
          ) : (
            <AppText tone="sub" centred style={styles.wait}>
              Статистика недоступна для этой записи
            </AppText>
          )}
        </>
      )}
    </ValueSheet>
  );
}

function Section({ title, children }: { title: string; children: ReactNode }) {
  return (
    // `AppGroup` adds its own horizontal margin.
    <View style={styles.section}>
      <SectionLabel>{title}</SectionLabel>
      <AppGroup>{children}</AppGroup>
    </View>
  );
}

type StatRowProps = { name: string; count: number | undefined; isMain?: boolean };

function StatRow({ name, count = 0, isMain = false }: StatRowProps) {
  return (
    <View accessible style={styles.figure}>
      <AppText style={styles.name}>{name}</AppText>
      <AppText weight="semibold" tone={isMain ? 'accent' : 'text'} style={styles.count}>
        {count < 1_000_000 ? groupDigits(count) : formatCount(count)}
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  quote: { marginTop: Spacing.xs },
  section: { marginHorizontal: -Spacing.lg },
  figure: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    minHeight: 44,
    paddingHorizontal: Spacing.lg,
    paddingVertical: Spacing.sm,
  },
  name: { flex: 1 },
  count: { fontVariant: ['tabular-nums'] },
  wait: { marginVertical: Spacing.xl },
});
