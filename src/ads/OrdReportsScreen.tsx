/*
 * Lists the ad reports under a notice with links to the registry's cabinet. The list comes from
 * the `useOrdReports` query, and each row is an `OrdReportCard` that is told whether it is open.
 * The screen owns that choice, while the edits and submissions made inside a card reach the list
 * through the query's cache.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { OrdExternalLinks } from '@/post/ads/OrdExternalLinks';
import { AppText } from '@/ui/kit/AppText';
import { KeyboardScreen } from '@/ui/layout/KeyboardScreen';
import { ScreenHeader } from '@/ui/layout/ScreenHeader';
import { useBackPress } from '@/ui/layout/useBackPress';
import { QueryList } from '@/ui/list/QueryList';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Layout, Spacing } from '@/ui/tokens';
import { OrdReportCard } from './OrdReportCard';
import { useOrdReports } from './ordReports';

const NOTICE =
  'Креативы, договоры, статистика и акты доступны в кабинете Яндекс ОРД. Ссылка открывает главную кабинета; выберите нужный раздел. Статус «Подан» означает отправку данных из RAZUDE — итог обработки проверьте в кабинете.';

/** The reports on published ads, which the registry wants every month. */
export function OrdReportsScreen({ onBack }: { onBack: () => void }) {
  const { colors } = useAppTheme();
  // While a fetch runs, an empty list shows nothing in its place, so "no reports yet" appears only
  // after the service has answered or failed.
  const reports = useOrdReports();
  // A single id means that at most one card is open: pressing another moves it, and pressing the
  // open one clears it. The list also gets it as `extraData`, because a press changes none of the
  // items. An id, unlike an index, still fits after a refetch reorders the reports.
  const [expandedId, setExpandedId] = useState<string>();
  useBackPress(onBack);
  return (
    <View style={[styles.fill, { backgroundColor: colors.bg }]}>
      <KeyboardScreen>
        <ScreenHeader title="ОРД-отчёты" topic="ord_reports" onBack={onBack} />
        <QueryList
          query={reports}
          items={reports.data ?? []}
          keyExtractor={({ id }) => id}
          extraData={expandedId}
          hasOwnHeader
          header={
            <View style={styles.notice}>
              <AppText variant="note" tone="sub">
                {NOTICE}
              </AppText>
              <OrdExternalLinks />
            </View>
          }
          renderItem={({ item }) => (
            <OrdReportCard
              report={item}
              expanded={item.id === expandedId}
              onToggle={() => setExpandedId(item.id === expandedId ? undefined : item.id)}
            />
          )}
          empty={
            reports.isFetching
              ? null
              : {
                  title: 'Пока нет отчётов',
                  subtitle: 'Черновик появится после публикации рекламного поста.',
                }
          }
        />
      </KeyboardScreen>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  notice: {
    gap: Spacing.xs,
    paddingHorizontal: Layout.horizontalPadding,
    paddingBottom: Spacing.md,
  },
});
