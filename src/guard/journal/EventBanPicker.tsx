/*
 * Lets the user pick a ban term and confirm or cancel it. The picked term lives here until it is
 * handed to `onConfirm`; the ban itself and the closing of the picker are up to the parent.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { BanTerm } from '@/records/settings/guard';
import { CardButton } from '@/ui/card/CardButton';
import { Spacing } from '@/ui/tokens';
import { BanOffer } from '../data/BanOffer';
import { BanTermChips } from '../data/BanTermChips';
import { termLabel } from '../data/banTerms';

type Props = {
  gid: string;
  ownerId: number;
  defaultTerm: BanTerm;
  /**
   * While a ban is running the chips and the cancel button are disabled, so the term can't change
   * under it.
   */
  busy: boolean;
  onConfirm: (term: BanTerm) => void;
  onCancel: () => void;
};

/** Chooses for how long the author of a removed comment is banned. */
export function EventBanPicker({ gid, ownerId, defaultTerm, busy, onConfirm, onCancel }: Props) {
  // `defaultTerm` is read on the first render only. If it changes later, the choice stays as it is
  // until the picker is mounted anew.
  const [term, setTerm] = useState(defaultTerm);
  return (
    <View style={styles.picker}>
      <BanOffer gid={gid} ownerId={ownerId}>
        <View style={styles.terms}>
          <BanTermChips value={term} onChange={setTerm} disabled={busy} />
        </View>
        <CardButton
          label={`Заблокировать ${termLabel(term)}`}
          variant="danger"
          edge="left"
          busy={busy}
          onPress={() => onConfirm(term)}
        />
      </BanOffer>
      <CardButton label="Отмена" disabled={busy} onPress={onCancel} />
    </View>
  );
}

const styles = StyleSheet.create({
  picker: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: Spacing.sm,
    paddingBottom: Spacing.xs + 2,
  },
  terms: { width: '100%' },
});
