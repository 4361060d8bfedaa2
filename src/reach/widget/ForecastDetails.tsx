/*
 * Lays out a finished forecast: the range, a chip for each factor, the evidence of penalties and
 * the tips. It calculates nothing itself; the result, the penalties found and the tips come ready
 * from the parent, and the two lists disappear with their headings when empty. Colours carry
 * meaning throughout, from the theme's inks for good, doubtful and bad. The one interaction is a
 * press on a factor, which opens an alert with its explanation.
 */
import Clock from 'lucide-react-native/icons/clock';
import Zap from 'lucide-react-native/icons/zap';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';
import { showAlert } from '@/platform/dialogs/alert';
import type { Tone } from '@/ui/colors/ink';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Radius, Spacing } from '@/ui/tokens';
import { EffectBadge } from '../EffectBadge';
import type { PostAnalysis } from '../model/analyzePost';
import type { ReachFactor, ReachResult } from '../model/calculateReach';
import type { ReachTip } from '../model/generateTips';
import { fmtMult, fmtNum, multColor } from '../model/numbers';
import { factorExplanations } from './factorExplanations';

type Props = {
  result: ReachResult;
  /**
   * Handed down so that the middle figure has the same colour as the headline above it.
   */
  forecastColor: string;
  /**
   * Expected to hold detected penalties alone. The rows are not filtered here, so an undetected
   * one would show as an empty line under the heading.
   */
  found: PostAnalysis['penaltyDetails'];
  tips: ReachTip[];
};

/** How the forecast comes about, and what would improve it. */
export function ForecastDetails({ result, forecastColor, found, tips }: Props) {
  const { ink, colors } = useAppTheme();
  // Fades in whenever it is mounted, which the parent does each time the user opens the details.
  return (
    <Animated.View entering={FadeIn.duration(200)} style={styles.details}>
      <View style={[styles.range, { borderColor: colors.sep }]}>
        <Figure value={result.rangeMin} caption="мин" color={ink.sub} />
        <Figure value={result.prediction} caption="прогноз" color={forecastColor} isMain />
        <Figure value={result.rangeMax} caption="макс" color={ink.ok} />
      </View>
      <View style={styles.factors}>
        {result.breakdown.map((factor) => (
          <FactorChip key={factor.label} factor={factor} />
        ))}
      </View>
      {found.length > 0 && (
        <Section title="Обнаруженные штрафы" tone="err">
          {found.map(({ key, evidence }) => (
            <AppText key={key} variant="note">
              {evidence}
            </AppText>
          ))}
        </Section>
      )}
      {tips.length > 0 && (
        <Section title="Советы по улучшению">
          {tips.map((tip) => (
            <TipRow key={tip.id} tip={tip} />
          ))}
        </Section>
      )}
    </Animated.View>
  );
}

type FigureProps = { value: number; caption: string; color: string; isMain?: boolean };

/**
 * The number is shortened by fmtNum, so 1365 reads "1.4К". With "accessible" on the outer view, a
 * screen reader takes number and caption as one item.
 */
function Figure({ value, caption, color, isMain = false }: FigureProps) {
  return (
    <View accessible style={styles.figure}>
      <AppText variant="heading" weight={isMain ? 'semibold' : 'regular'} style={{ color }}>
        {fmtNum(value)}
      </AppText>
      <AppText variant="tiny" tone="sub">
        {caption}
      </AppText>
    </View>
  );
}

/** A press explains the factor. Those of the community have a dashed outline. */
function FactorChip({ factor: { label, multiplier, kind } }: { factor: ReachFactor }) {
  const { ink } = useAppTheme();
  // From 1 up it is the "ok" ink, from 0.85 the "warn" ink, below that "err": a factor of 0.8 is
  // red-flagged while 0.9 is a mild warning. Outline and percentage share it.
  const color = multColor(multiplier, ink);
  // Taken apart at once, so a label without an explanation would throw during rendering, not at
  // the press.
  const { title, text } = factorExplanations[label];
  // The label is spelled out for screen readers, because the chip's two texts are separate
  // elements.
  return (
    <AppPress
      onPress={() => showAlert(title, text)}
      accessibilityLabel={`${label} ${fmtMult(multiplier)}`}
      style={[styles.factor, { borderColor: color }, kind === 'group' && styles.ofGroup]}
    >
      <AppText variant="note">{label}</AppText>
      <AppText variant="note" weight="semibold" style={{ color }}>
        {fmtMult(multiplier)}
      </AppText>
    </AppPress>
  );
}

type SectionProps = { title: string; tone?: Tone; children: ReactNode };

/**
 * The title is announced as a level 3 heading, so that screen reader users can jump between the
 * lists.
 */
function Section({ title, tone = 'sub', children }: SectionProps) {
  return (
    <View style={styles.section}>
      <AppText variant="caption" tone={tone} accessibilityRole="header" aria-level={3}>
        {title}
      </AppText>
      {children}
    </View>
  );
}

/**
 * Needs an entry for every type of tip. "as const" keeps the values as literal tones; as plain
 * strings they wouldn't fit the icon's tone.
 */
const tipTones = { penalty: 'err', time: 'accent', format: 'ok', bonus: 'ok' } as const;

/**
 * The clock marks tips about the hour, the bolt all others. The text takes the remaining width and
 * wraps, which keeps the badge at the end of the row.
 */
const TipRow = ({ tip: { type, text, impact } }: { tip: ReachTip }) => (
  <View accessible style={styles.tip}>
    <AppIcon icon={type === 'time' ? Clock : Zap} size={14} tone={tipTones[type]} />
    <AppText style={styles.tipText}>{text}</AppText>
    <EffectBadge effect={impact} tone="ok" />
  </View>
);

/**
 * Factor chips wrap onto further lines, since seven rarely fit in one. The dashed style comes
 * after the base one in the chip's list and overrides only the kind of border.
 */
const styles = StyleSheet.create({
  details: { gap: Spacing.lg, paddingBottom: Spacing.sm },
  range: {
    flexDirection: 'row',
    paddingVertical: Spacing.md,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  figure: { flex: 1, alignItems: 'center' },
  factors: { flexDirection: 'row', flexWrap: 'wrap', gap: Spacing.sm },
  factor: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.xs,
    paddingHorizontal: Spacing.md,
    borderWidth: 1,
    borderRadius: Radius.xl,
  },
  ofGroup: { borderStyle: 'dashed' },
  section: { gap: Spacing.sm },
  tip: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  tipText: { flex: 1 },
});
