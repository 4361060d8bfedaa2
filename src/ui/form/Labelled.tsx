import type { ReactNode } from 'react';
import { View } from 'react-native';
import { AppText } from '@/ui/kit/AppText';
import { ChoiceLabel } from '@/ui/kit/ChoiceLabel';
import { Spacing } from '@/ui/tokens';

type Props = { label: string; gap?: number; children: ReactNode };

/** A label above chips or another control. Text fields have `LabelledField`. */
export const Labelled = ({ label, gap = Spacing.sm, children }: Props) => (
  <View style={{ gap }}>
    <AppText variant="note" weight="medium" tone="sub">
      {label}
    </AppText>
    {/* Without the value that some labels show. */}
    <ChoiceLabel value={label.split(':')[0] ?? ''}>{children}</ChoiceLabel>
  </View>
);
