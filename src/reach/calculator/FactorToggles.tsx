/*
 * Lists penalties or bonuses as rows, each with its effect in a badge and a switch. Which ones are
 * on is the parent's to keep: a row looks its key up in `enabled`, and a switch reports the next
 * list through `onChange`.
 */
import { StyleSheet, View } from 'react-native';
import { toggleItem } from '@/core/toggleItem';
import type { PenaltyBonusItem } from '@/records/reach';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { ToggleSwitch } from '@/ui/kit/ToggleSwitch';
import { Spacing } from '@/ui/tokens';
import { EffectBadge } from '../EffectBadge';
import { toPercent } from '../model/numbers';

type Props = {
  items: PenaltyBonusItem[];
  /** `err` for penalties, `ok` for bonuses. */
  tone: 'err' | 'ok';
  /** The keys of those that are on. */
  enabled: readonly string[];
  /**
   * Gets the complete list of enabled keys after the switch, not the one key that changed.
   */
  onChange: (enabled: string[]) => void;
};

/** Penalties or bonuses to switch on and off. */
export function FactorToggles({ items, tone, enabled, onChange }: Props) {
  return (
    <AppGroup>
      {items.map(({ key, label, value }) => {
        // The tone decides the sign, so a value of 0.15 reads "−15%" with `err` and "+15%" with
        // `ok`. Badge and spoken label share this text.
        const effect = `${tone === 'err' ? '−' : '+'}${toPercent(value)}%`;
        return (
          <AppRow
            key={key}
            title={label}
            titleLines={0}
            right={
              <View style={styles.end}>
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

const styles = StyleSheet.create({
  end: { flexDirection: 'row', alignItems: 'center', gap: Spacing.md },
});
