/*
 * Shows a live reach forecast beside a post being written, folded to one line until the user opens
 * it. Two sources feed it: the community's figures from a query and an analysis of the draft that
 * follows the typing with a delay. Until both are there a placeholder fills the card. After that
 * the forecast, its colour and the tips are derived anew on each render, so the state kept here is
 * just the latest analysis and whether the details are open.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import Zap from 'lucide-react-native/icons/zap';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { isTemporaryFailure } from '@/core/api/writeOutcome';
import { isDeepEqual } from '@/core/isDeepEqual';
import type { DraftText } from '@/post/textEditor/createDraftText';
import type { PostAttachment } from '@/records/posts/postFields';
import type { ReachCalculatorData } from '@/records/reach';
import { pluralize } from '@/ui/format/formatNumber';
import { AppCard } from '@/ui/kit/AppCard';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { analyzePost, type PostAnalysis } from '../model/analyzePost';
import { calculateReach } from '../model/calculateReach';
import { generateTips } from '../model/generateTips';
import { fmtNum, forecastColor } from '../model/numbers';
import { useReachCalculatorData } from '../model/useReachCalculatorData';
import { ForecastDetails } from './ForecastDetails';

type Props = {
  /** The community that the post is for. */
  groupId: string;
  /**
   * Not a string but a source to read from and subscribe to, so typing needn't render this widget.
   */
  text: DraftText;
  attachments: readonly PostAttachment[];
  sourceUrl: string | null;
  /** Of its timer, in local time: "15:00". */
  timeStr: string;
  timerEnabled: boolean;
};

/**
 * The reach forecast of a post that is being written. It has its place from the start: one that appeared later would
 * move the options below it away from the user's finger.
 */
export function ReachWidget({ groupId, ...post }: Props) {
  const { data, error } = useReachCalculatorData(groupId);
  const analysis = usePostAnalysis(post);
  const [isOpen, setIsOpen] = useState(false);
  // Data wins over an error: if a later refresh fails, the figures already loaded stay in use.
  // Without data, a temporary failure keeps the placeholder, and any other error removes the card.
  // A base of 0 or less leaves nothing to multiply.
  const hasNone = data ? data.auto_data.base_reach <= 0 : error && !isTemporaryFailure(error);
  // Must stay below the hooks, which React needs to run in the same order on every render.
  if (hasNone) return null;
  return (
    <AppCard style={styles.card}>
      {data && analysis ? (
        <Forecast
          data={data}
          analysis={analysis}
          isOpen={isOpen}
          onToggle={() => setIsOpen(!isOpen)}
        />
      ) : (
        <View accessible aria-busy style={styles.header}>
          <Headline text="···" />
        </View>
      )}
    </AppCard>
  );
}

/**
 * Counted from the last change: with key presses at 0, 200 and 400 ms the analysis runs once, at
 * 700 ms.
 */
const DEBOUNCE_MS = 300;

/**
 * The analysis of a post that is being written; null before the first one. It begins when the typing pauses, so that a
 * key press never waits for it, and renders the caller only when its result changes.
 */
function usePostAnalysis(post: Omit<Props, 'groupId'>): PostAnalysis | null {
  // Taken apart because the object itself is new on each render; as a dependency it would restart
  // the effect every time.
  const { text, attachments, sourceUrl, timeStr, timerEnabled } = post;
  const [analysis, setAnalysis] = useState<PostAnalysis | null>(null);
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>;
    function analyze() {
      // Reads the text when the timer fires, not when it was set, so the latest wording is
      // analysed.
      const next = analyzePost(text.read(), attachments, sourceUrl, timeStr, timerEnabled);
      // Returning the last object itself tells React that nothing changed. The analysis builds new
      // arrays each time, so without the comparison every pause in typing would render the card.
      setAnalysis((last) => (isDeepEqual(last, next) ? last : next));
    }
    function schedule() {
      // On the first call there is no timer yet, and clearTimeout ignores undefined.
      clearTimeout(timer);
      timer = setTimeout(analyze, DEBOUNCE_MS);
    }
    // Changes of text alone reach the subscription below, so this call covers the first analysis
    // and a change of attachments, source or timer.
    schedule();
    const unsubscribe = text.subscribe(schedule);
    // Both steps are needed: a subscription left behind would go on scheduling, and a pending
    // timer would still store a result for the old attachments or time.
    return () => {
      unsubscribe();
      clearTimeout(timer);
    };
  }, [text, attachments, sourceUrl, timeStr, timerEnabled]);
  return analysis;
}

/**
 * Serves the placeholder and the loaded forecast alike. Without a colour the text keeps the dim
 * tone.
 */
function Headline({ text, color }: { text: string; color?: string }) {
  return (
    <View style={styles.forecast}>
      <AppText variant="title" tone="dim" style={color && { color }}>
        {text}
      </AppText>
      <AppText variant="note" tone="sub">
        прогноз охвата
      </AppText>
    </View>
  );
}

type ForecastProps = {
  data: ReachCalculatorData;
  analysis: PostAnalysis;
  isOpen: boolean;
  onToggle: () => void;
};

/**
 * Combines the two sources: base, trend, regularity and reputation come from the community, the
 * rest from the post.
 */
function Forecast({ data, analysis, isOpen, onToggle }: ForecastProps) {
  const { ink, fills } = useAppTheme();
  const { coefficients, auto_data } = data;
  const result = calculateReach(
    {
      baseReach: auto_data.base_reach,
      formatKey: analysis.formatKey,
      trendKey: auto_data.trend_key,
      regularityKey: auto_data.regularity_key,
      reputationKey: auto_data.reputation_key,
      enabledPenalties: analysis.detectedPenalties,
      enabledBonuses: analysis.detectedBonuses,
      publishHour: analysis.publishHour,
      isVideoFormat: analysis.isVideoFormat,
    },
    coefficients,
  );
  const tips = generateTips(analysis, coefficients);
  // Compared with the usual reach: for a base of 1000 a forecast from 1000 is "ok", from 700
  // "warn", and below that "err".
  const color = forecastColor(result.prediction, auto_data.base_reach, ink);
  // Goes into the spoken label; on screen the badge shows the bare number.
  const count = pluralize(tips.length, 'совет', 'совета', 'советов');
  // Closing removes the details altogether, so they cost nothing while folded.
  return (
    <>
      <AppPress
        onPress={onToggle}
        aria-expanded={isOpen}
        accessibilityLabel={`Прогноз охвата: ${fmtNum(result.prediction)}${tips.length > 0 ? `, ${count}` : ''}`}
        style={styles.header}
      >
        <Headline text={fmtNum(result.prediction)} color={color} />
        {tips.length > 0 && (
          <View style={[styles.badge, { backgroundColor: fills.accent }]}>
            <AppIcon icon={Zap} size={12} tone="onAccent" />
            <AppText variant="tiny" weight="semibold" tone="onAccent">
              {tips.length}
            </AppText>
          </View>
        )}
        <View style={isOpen && styles.turned}>
          <AppIcon icon={ChevronDown} />
        </View>
      </AppPress>
      {isOpen && (
        <ForecastDetails
          result={result}
          forecastColor={color}
          found={analysis.penaltyDetails.filter(({ detected }) => detected)}
          tips={tips}
        />
      )}
    </>
  );
}

/**
 * The placeholder and the pressable row share the header style, whose minimum height of 44 keeps
 * the card steady when data arrives and gives the finger enough room.
 */
const styles = StyleSheet.create({
  card: { paddingVertical: Spacing.sm },
  header: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm, minHeight: 44 },
  forecast: {
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'baseline',
    columnGap: Spacing.sm,
  },
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 2,
    paddingHorizontal: Spacing.sm,
    paddingVertical: 2,
    borderRadius: Radius.full,
  },
  turned: { transform: [{ rotate: '180deg' }] },
});
