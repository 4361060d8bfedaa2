/*
 * Shows up to three notices from its props: that the guard only observes, the week's figures, and
 * a warning about failures. It holds no state and loads nothing.
 */
import { StyleSheet, View } from 'react-native';
import type { GuardStats } from '@/records/settings/guard';
import { AppCard } from '@/ui/kit/AppCard';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

type Props = {
  observe: boolean;
  /**
   * Undefined when there are no figures to show; the line is then left out rather than filled with
   * zeros.
   */
  stats: GuardStats | undefined;
  /** How many comments could not be dealt with since yesterday. */
  failed: number;
};

/** The guard's figures for the last week, and its latest failures. */
export function JournalHeader({ observe, stats, failed }: Props) {
  // Each part has its own condition, so with nothing to tell only the padded container remains.
  // The non-breaking spaces keep "удалил бы" and its number on one line.
  return (
    <View style={styles.header}>
      {observe && (
        <AppCard outline="warn">
          <AppText>Режим наблюдения — комментарии не удаляются</AppText>
        </AppCard>
      )}
      {stats && (
        <AppText variant="note" tone="sub">
          {`За 7 дней: удалено ${stats.deleted}, заблокировано ${stats.banned}`}
          {stats.observed > 0 && `, удалил\u00A0бы\u00A0${stats.observed}`}
        </AppText>
      )}
      {failed > 0 && (
        <AppCard outline="err">
          <AppText tone="err">
            {`Не удалось обработать ${failed} — проверьте ключ ВКонтакте в Настройках`}
          </AppText>
        </AppCard>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  header: { gap: Spacing.md, paddingHorizontal: Spacing.lg, paddingVertical: Spacing.sm },
});
