/*
 * Lays out the reach calculator as one scrolling page: the inputs from top to bottom, then the
 * forecast they give. No choice is kept here. Each control hands its new value to `change`, the
 * parent passes the new `chosen` back, and the forecast is worked out again in the same render.
 * The options and their multipliers come from `data.coefficients`, while `data.auto_data` holds
 * what was found for the community and serves as the base reach until the user types one.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { toggleItem } from '@/core/toggleItem';
import type { KeyedCoeffEntry, PenaltyBonusItem, ReachCalculatorData } from '@/records/reach';
import { groupDigits } from '@/ui/format/formatNumber';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppInput } from '@/ui/kit/AppInput';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { ToggleSwitch } from '@/ui/kit/ToggleSwitch';
import { useScreenInsets } from '@/ui/layout/ScreenInsetsScope';
import { useIsNarrow } from '@/ui/layout/useIsNarrow';
import { FontFamily, Spacing } from '@/ui/tokens';
import { EffectBadge } from '../EffectBadge';
import { calculateReach, hourMultipliers } from '../model/calculateReach';
import { toPercent } from '../model/numbers';
import { HourPicker } from './HourPicker';
import { ReachResultCard } from './ReachResultCard';
import type { ChosenInput } from './useReachInput';

type Props = {
  /**
   * Must be loaded already: the page has no state for waiting or for an error.
   */
  data: ReachCalculatorData;
  /**
   * The base is held as typed text, not as a number, so that an empty field can mean "use the
   * community's average".
   */
  chosen: ChosenInput;
  /**
   * Takes only the fields that differ; each control here sends just its own.
   */
  change: (changes: Partial<ChosenInput>) => void;
};

/**
 * A controlled page: whatever the user does shows up only once the parent renders it with a new
 * `chosen`.
 */
export function CalculatorPage({ data, chosen, change }: Props) {
  // Added to the padding below, so that the result card can be scrolled clear of the screen's
  // bottom edge.
  const { bottom } = useScreenInsets();
  const { coefficients, auto_data } = data;
  const { typedBase, formatKey } = chosen;
  // Only an empty field falls back to the average. A typed "0", or text that doesn't begin with a
  // digit, gives a base of 0, and "1 500" gives 1500. The average is used unrounded although the
  // placeholder rounds it: 1234.6 is shown as 1235 but calculated as 1234.6.
  const baseReach = typedBase ? readCount(typedBase) : auto_data.base_reach;
  // These are keys of `format_multipliers`. The flag goes both to the forecast and to the hour
  // picker's multipliers, and both must get the same one, or the picker would show figures for
  // another kind of post than the one forecast.
  const isVideoFormat = ['clip', 'video'].includes(formatKey);
  // The base and the video flag come after the spread because `chosen` has only the typed text and
  // the format key they are derived from. The call runs on every render, so there is no stored
  // result that could fall behind the inputs.
  const result = calculateReach({ ...chosen, baseReach, isVideoFormat }, coefficients);
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
      contentContainerStyle={{ paddingBottom: Spacing.xl + bottom }}
    >
      <SectionLabel>Базовый охват</SectionLabel>
      <AppGroup>
        <View style={styles.block}>
          <View style={styles.base}>
            <AppText style={styles.baseCaption}>Средний охват последних 10 постов</AppText>
            <AppInput
              nested
              value={typedBase}
              onChangeText={(text) => change({ typedBase: sanitizeText(text) })}
              placeholder={String(Math.round(auto_data.base_reach))}
              accessibilityLabel="Средний охват последних 10 постов"
              keyboardType="number-pad"
              maxLength={7}
              style={styles.baseField}
            />
          </View>
          {auto_data.last_10_reaches.length > 0 && (
            <AppText variant="note" tone="sub" style={styles.reaches}>
              {`Последние: ${auto_data.last_10_reaches.map(groupDigits).join(' → ')}`}
            </AppText>
          )}
        </View>
      </AppGroup>

      <SectionLabel>Формат поста</SectionLabel>
      <AppGroup>
        <View style={styles.block}>
          <ChipChoice
            inOneLine
            options={Object.entries(coefficients.format_multipliers).map(([value, { label }]) => ({
              value,
              label,
            }))}
            chosen={formatKey}
            onChoose={(format) => change({ formatKey: format })}
          />
        </View>
      </AppGroup>

      <SectionLabel>Данные группы</SectionLabel>
      <AppGroup>
        <FactorChips
          title="Тренд охватов"
          isAutomatic={auto_data.trend_key !== ''}
          entries={coefficients.trend_multipliers}
          chosen={chosen.trendKey}
          onChoose={(trendKey) => change({ trendKey })}
        />
        <FactorChips
          title="Регулярность постинга"
          isAutomatic={auto_data.regularity_key !== ''}
          entries={coefficients.regularity_multipliers}
          chosen={chosen.regularityKey}
          onChoose={(regularityKey) => change({ regularityKey })}
        />
        <FactorChips
          title="Репутация группы"
          isAutomatic={auto_data.reputation_key !== ''}
          entries={coefficients.reputation_multipliers}
          chosen={chosen.reputationKey}
          onChoose={(reputationKey) => change({ reputationKey })}
        />
      </AppGroup>

      <SectionLabel>Время публикации</SectionLabel>
      <AppGroup>
        <HourPicker
          multipliers={hourMultipliers(coefficients, isVideoFormat)}
          labels={coefficients.time_labels}
          chosen={chosen.publishHour}
          onChoose={(publishHour) => change({ publishHour })}
        />
      </AppGroup>

      <SectionLabel>Штрафы в тексте поста</SectionLabel>
      <FactorToggles
        items={coefficients.penalties.items}
        tone="err"
        enabled={chosen.enabledPenalties}
        onChange={(enabledPenalties) => change({ enabledPenalties })}
      />

      <SectionLabel>Бонусы активности</SectionLabel>
      <FactorToggles
        items={coefficients.bonuses.items}
        tone="ok"
        enabled={chosen.enabledBonuses}
        onChange={(enabledBonuses) => change({ enabledBonuses })}
      />

      <SectionLabel>Прогноз охвата</SectionLabel>
      <ReachResultCard result={result} baseReach={baseReach} />
    </ScrollView>
  );
}

/** The number at the start of a typed text, which may be pasted as "1 500"; 0 if there is none. */
const readCount = (text: string) => Number(/^\d*/.exec(text.replace(/\s/g, ''))?.[0]);

/**
 * One factor of which a single value is chosen.
 */
type FactorChipsProps = {
  title: string;
  /** The service has found the community's value by itself. */
  isAutomatic: boolean;
  /**
   * The chips keep the order of this list; `key` is what gets chosen and `label` what is read.
   */
  entries: KeyedCoeffEntry[];
  /**
   * Compared with the entries' keys, not with their labels.
   */
  chosen: string;
  onChoose: (key: string) => void;
};

/**
 * The "авто" mark depends on `isAutomatic` alone. It tells that a value was found for the
 * community, not that this value is the one chosen now, so it stays when the user picks another
 * chip.
 */
function FactorChips({ title, isAutomatic, entries, chosen, onChoose }: FactorChipsProps) {
  return (
    <View style={styles.block}>
      <View style={styles.title}>
        <AppText>{title}</AppText>
        {isAutomatic && (
          <AppText variant="note" tone="accent">
            авто
          </AppText>
        )}
      </View>
      <ChipChoice
        inOneLine
        options={entries.map(({ key, label }) => ({ value: key, label }))}
        chosen={chosen}
        onChoose={onChoose}
      />
    </View>
  );
}

type FactorTogglesProps = {
  /**
   * `key` identifies an item in `enabled`, so keys must be unique within the list.
   */
  items: PenaltyBonusItem[];
  /** `err` for penalties, `ok` for bonuses. */
  tone: 'err' | 'ok';
  /** The keys of those that are on. */
  enabled: readonly string[];
  /**
   * Gets the whole next list, not just the key that was switched, so the parent can store it as it
   * comes.
   */
  onChange: (enabled: string[]) => void;
};

/** Penalties or bonuses to switch on and off. */
function FactorToggles({ items, tone, enabled, onChange }: FactorTogglesProps) {
  // With large letters the name needs the room beside the switch.
  const isStacked = useIsNarrow(260);
  return (
    <AppGroup>
      {items.map(({ key, label, value }) => {
        // The sign comes from the tone, not from the value: 0.3 reads "−30%" among penalties and
        // "+30%" among bonuses. The same text goes into the switch's label, so a screen reader
        // tells the effect together with the name.
        const effect = `${tone === 'err' ? '−' : '+'}${toPercent(value)}%`;
        return (
          <AppRow
            key={key}
            title={label}
            titleLines={0}
            right={
              <View style={[styles.end, isStacked && styles.stacked]}>
                <EffectBadge effect={effect} tone={tone} />
                <ToggleSwitch
                  value={enabled.includes(key)}
                  onValueChange={() => onChange(toggleItem(enabled, key))}
                  accessibilityLabel={`${label}, ${effect}`}
                />
              </View>
            }
          />
        );
      })}
    </AppGroup>
  );
}

/**
 * `stacked` is applied after `end` and overrides its direction and gap, while the centring of
 * `end` stays in force. `baseCaption` takes the width that the 40% field leaves.
 */
const styles = StyleSheet.create({
  block: { gap: Spacing.md, padding: Spacing.lg },
  base: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  baseCaption: { flex: 1 },
  baseField: { width: '40%', textAlign: 'center', fontFamily: FontFamily.semibold },
  reaches: { fontFamily: FontFamily.mono, lineHeight: 18 },
  title: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'baseline', gap: Spacing.sm },
  end: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
  stacked: { flexDirection: 'column', gap: Spacing.sm },
});
