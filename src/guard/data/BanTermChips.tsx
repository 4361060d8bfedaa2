import type { BanTerm } from '@/records/settings/guard';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { TERMS } from './banTerms';

type Props<T> = {
  value: T;
  onChange: (term: T) => void;
  disabled?: boolean;
};

const terms = TERMS.map(({ key, label }) => ({ value: key, label }));

/** Chooses the term of a ban. */
export const BanTermChips = ({ value, onChange, disabled }: Props<BanTerm>) => (
  <ChipChoice options={terms} chosen={value} onChoose={onChange} disabled={disabled} />
);

const termsOrNone = [{ value: null, label: 'нет' }, ...terms];

/** The same, with the choice not to ban at all. */
export const OptionalBanTermChips = ({ value, onChange, disabled }: Props<BanTerm | null>) => (
  <ChipChoice options={termsOrNone} chosen={value} onChoose={onChange} disabled={disabled} />
);
