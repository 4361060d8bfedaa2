/*
 * Shows one report as a card whose head stays visible and whose details are mounted only while
 * `expanded` is true. The card keeps no open state: a press calls `onToggle`, and the parent
 * answers with a new `expanded`. The head's texts come from the small functions below and from
 * `ordReportTexts`, while everything that can be edited or submitted lives in `OrdReportDetails`.
 */
import { StyleSheet, View } from 'react-native';
import { StatusBadge } from '@/post/card/StatusBadge';
import { isKnownReport, type OrdReport, type OrdReportStatus } from '@/records/ord';
import { getKnown } from '@/records/recordReader';
import { groupDigits } from '@/ui/format/formatNumber';
import { AppCard } from '@/ui/kit/AppCard';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useTitleLines } from '@/ui/kit/useTitleLines';
import { Layout, Spacing } from '@/ui/tokens';
import { OrdReportDetails } from './OrdReportDetails';
import { formatReportDate, getEndDate, getOrdDeadlineLabel } from './ordReportTexts';

/** The badge's text, and the status of a garage item whose colours it has. */
const badges: Record<OrdReportStatus, { label: string; status: string }> = {
  draft: { label: 'Черновик', status: 'pending' },
  ready: { label: 'К подаче', status: 'scheduled' },
  submitted: { label: 'Подан', status: 'sent' },
  error: { label: 'Ошибка', status: 'failed' },
};

type Props = { report: OrdReport; expanded: boolean; onToggle: () => void };

/** The report on one ad; a press on its head shows the rest. */
export function OrdReportCard({ report, expanded, onToggle }: Props) {
  const { status, error_message } = report;
  // Ends up as a text, null or false, and the last two draw nothing. Submitted reports have no
  // deadline left, and one that `isKnownReport` turns down gets none either. An end date of
  // 2026-01-15 gives 28 February.
  const deadline =
    isKnownReport(report) && status !== 'submitted' && getOrdDeadlineLabel(getEndDate(report));
  const titleLines = useTitleLines();
  return (
    <AppCard style={styles.card}>
      <AppPress onPress={onToggle} aria-expanded={expanded} style={styles.head}>
        <View style={styles.titleLine}>
          <AppText variant="row" weight="semibold" numberOfLines={titleLines} style={styles.title}>
            {report.item_preview || 'Без текста'}
          </AppText>
          <StatusBadge {...(getKnown(badges, status) ?? { label: 'Неизвестно', status })} />
        </View>
        <AppText tone="sub" numberOfLines={3}>
          {describeAdvertiser(report)}
        </AppText>
        <AppText variant="note" tone="sub">
          {describePeriod(report)}
        </AppText>
        {deadline && (
          <AppText variant="note" tone="warn">
            {deadline}
          </AppText>
        )}
        {status === 'error' && error_message && (
          <AppText variant="note" tone="err">
            {error_message}
          </AppText>
        )}
      </AppPress>
      {/* The list reuses its rows for other reports. */}
      {expanded && <OrdReportDetails key={report.id} report={report} />}
    </AppCard>
  );
}

/**
 * Self-promotion wins over a name or tax number that the report may also have. Null and empty
 * parts are dropped before joining, so a name alone gets no separator, and with neither part the
 * fallback is shown.
 */
function describeAdvertiser({ is_self_promotion, advertiser_name, advertiser_inn }: OrdReport) {
  if (is_self_promotion) return 'Самореклама';
  const parts = [advertiser_name, advertiser_inn && `ИНН\u00a0${advertiser_inn}`].filter(Boolean);
  return parts.join(' · ') || 'Рекламодатель не указан';
}

function describePeriod(report: OrdReport): string {
  const { date_start_fact, shows_fact, is_self_promotion, amount } = report;
  // A missing or unreadable date becomes a dash: a start of "2026-03-04" with no end gives
  // "04.03.2026 — —".
  const dates = [date_start_fact, getEndDate(report)].map(formatReportDate).join(' — ');
  // The amount is printed as the record holds it, without grouping. Null, an empty text and
  // self-promotion leave the price out.
  const price = !is_self_promotion && amount ? ` · ${amount}\u00a0₽` : '';
  // Zero impressions are a count and go through `groupDigits`; only null, a count not known,
  // becomes a dash.
  return `${dates} · Показы:\u00a0${shows_fact === null ? '—' : groupDigits(shows_fact)}${price}`;
}

const styles = StyleSheet.create({
  card: { marginHorizontal: Layout.horizontalPadding, marginBottom: Spacing.md },
  head: { gap: Spacing.xs },
  titleLine: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  title: { flex: 1 },
});
