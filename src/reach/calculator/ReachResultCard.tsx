/*
 * Presents a finished forecast: the formula, three figures from low to high, the share of the base
 * reach, and a row for each factor. Nothing is forecast here; the card only derives percentages,
 * colours and a layout that suits the width and the text size. `Bar` draws both the share and the
 * factors' deviations.
 */
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useFontScale } from '@/platform/screen/fontScale';
import { AppCard } from '@/ui/kit/AppCard';
import { AppText } from '@/ui/kit/AppText';
import { useAppTheme } from '@/ui/ThemeProvider';
import { FontFamily, Radius, Spacing } from '@/ui/tokens';
import type { ReachFactor, ReachResult } from '../model/calculateReach';
import { fmtMult, fmtNum, forecastColor, multColor, toPercent } from '../model/numbers';

type Props = { result: ReachResult; baseReach: number };

/**
 * Colours are picked twice by the same rule, from `ink` for texts and from `colors` for bars.
 */
export function ReachResultCard({ result, baseReach }: Props) {
  const { ink, colors } = useAppTheme();
  // The labels in `breakdown` serve as row keys, so they must differ from one another.
  const { prediction, rangeMin, rangeMax, breakdown, formula } = result;
  const fontScale = useFontScale();
  // The width measured in units of text size, because larger letters use up room as a narrower
  // screen does. A width of 390 at scale 1.3 leaves 300, so the forecasts go in lines; at 1.6 it
  // leaves about 244, and the factors lose their bars too.
  const room = useWindowDimensions().width / fontScale;
  const inLines = room < 340;
  // A base of 0 would divide by zero, so the share is then 0. It may pass 100: 1200 on a base of
  // 1000 reads 120%, while the bar stops at full width.
  const share = baseReach > 0 ? toPercent(prediction / baseReach) : 0;
  return (
    <AppCard style={styles.card}>
      <View style={[styles.formula, { backgroundColor: colors.g2 }]}>
        <AppText variant="note" style={styles.formulaText}>
          {formula}
        </AppText>
      </View>
      <View style={!inLines && styles.forecasts}>
        <Forecast reach={rangeMin} caption="пессимистичный" color={ink.sub} inLine={inLines} />
        <Forecast
          reach={prediction}
          caption="реалистичный"
          color={forecastColor(prediction, baseReach, ink)}
          isMain
          inLine={inLines}
        />
        <Forecast reach={rangeMax} caption="оптимистичный" color={ink.ok} inLine={inLines} />
      </View>
      <View style={styles.share}>
        <Bar percent={share} color={forecastColor(prediction, baseReach, colors)} />
        <AppText variant="note" tone="sub">{`${share}% от базового охвата`}</AppText>
      </View>
      <View style={[styles.factors, { borderColor: colors.sep }]}>
        <AppText variant="caption" tone="sub" accessibilityLabel={FACTORS}>
          {FACTORS.toUpperCase()}
        </AppText>
        {breakdown.map((factor) => (
          <FactorRow key={factor.label} factor={factor} hasBar={room > 250} />
        ))}
      </View>
    </AppCard>
  );
}

/**
 * Drawn in capitals but given to screen readers in this form, as some may spell capitals out.
 */
const FACTORS = 'Влияние каждого фактора';

type ForecastProps = {
  reach: number;
  caption: string;
  color: string;
  isMain?: boolean;
  /** The caption stands beside the figure, not below it. */
  inLine: boolean;
};

/**
 * Every forecast has a border, transparent unless it is the main one, so that all keep the same
 * size. `accessible` makes the figure and its caption one item for a screen reader.
 */
function Forecast({ reach, caption, color, isMain = false, inLine }: ForecastProps) {
  const { colors } = useAppTheme();
  return (
    <View
      accessible
      style={[
        styles.forecast,
        inLine && styles.inLine,
        { borderColor: isMain ? colors.accent : 'transparent' },
      ]}
    >
      <AppText variant="title" style={{ color }}>
        {fmtNum(reach)}
      </AppText>
      <AppText variant="tiny" tone="sub">
        {caption}
      </AppText>
    </View>
  );
}

type FactorRowProps = { factor: ReachFactor; hasBar: boolean };

/** A deviation of a third fills its bar. */
function FactorRow({ factor: { label, multiplier }, hasBar }: FactorRowProps) {
  // The bar shows how far the multiplier is from 1, whichever way: 1.2 and 0.8 both fill 60%, and
  // only the colour and the figure tell them apart. At 1.5 the 150 is cut to a full bar.
  const { ink, colors } = useAppTheme();
  // Grows with the text, so that the right-aligned figures keep a common column and the bars
  // beside them line up.
  const minWidth = 50 * useFontScale();
  return (
    <View accessible style={styles.factor}>
      <AppText style={styles.label}>{label}</AppText>
      {hasBar && (
        <View style={styles.factorBar}>
          <Bar percent={Math.abs(multiplier - 1) * 300} color={multColor(multiplier, colors)} />
        </View>
      )}
      <AppText
        weight="semibold"
        style={[styles.effect, { color: multColor(multiplier, ink), minWidth }]}
      >
        {fmtMult(multiplier)}
      </AppText>
    </View>
  );
}

/**
 * A track with a filled part. The limit of 100 keeps the fill inside the track; callers may pass
 * more.
 */
function Bar({ percent, color }: { percent: number; color: string }) {
  const { colors } = useAppTheme();
  return (
    <View style={[styles.bar, { backgroundColor: colors.g3 }]}>
      <View style={[styles.bar, { width: `${Math.min(100, percent)}%`, backgroundColor: color }]} />
    </View>
  );
}

/**
 * `inLine` reverses the row, which puts the caption on the left and the figure on the right
 * although the figure comes first in the markup. `bar` styles both track and fill, so their height
 * and rounding match.
 */
const styles = StyleSheet.create({
  card: { gap: Spacing.lg, marginHorizontal: Spacing.lg },
  formula: { padding: Spacing.md, borderRadius: Radius.md },
  formulaText: { fontFamily: FontFamily.mono, lineHeight: 18 },
  forecasts: { flexDirection: 'row', gap: Spacing.xs },
  forecast: {
    flexGrow: 1,
    alignItems: 'center',
    gap: 2,
    paddingHorizontal: Spacing.xs,
    paddingVertical: Spacing.sm,
    borderWidth: 1,
    borderRadius: Radius.md,
  },
  inLine: {
    flexDirection: 'row-reverse',
    justifyContent: 'space-between',
    paddingHorizontal: Spacing.md,
  },
  share: { gap: Spacing.xs },
  factors: { gap: Spacing.md, paddingTop: Spacing.lg, borderTopWidth: StyleSheet.hairlineWidth },
  factor: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  label: { flex: 1 },
  factorBar: { width: 80 },
  effect: { textAlign: 'right' },
  bar: { height: 6, borderRadius: Radius.full },
});
