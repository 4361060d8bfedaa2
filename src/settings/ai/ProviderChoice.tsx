/*
 * Draws a chip for each provider on offer in a card that acts as a radio group, and reports the
 * whole provider record when another one is pressed. The stored id is taken into account as well,
 * so that a retired provider stays within reach after a switch.
 */
import { View } from 'react-native';
import { AppChip } from '@/ui/kit/AppChip';
import { settingsStyles } from '@/ui/settings/settingsStyles';
import { useAppTheme } from '@/ui/ThemeProvider';
import { offeredProviders } from './providers';

/**
 * Derived from the function's result, as providers.ts keeps its record type to itself.
 */
type Provider = ReturnType<typeof offeredProviders>[number];

type Props = {
  chosen: string;
  stored: string | undefined;
  onChoose: (provider: Provider) => void;
};

export function ProviderChoice({ chosen, stored, onChoose }: Props) {
  const { colors } = useAppTheme();
  return (
    <View style={[settingsStyles.card, { backgroundColor: colors.g1 }]}>
      <View style={settingsStyles.chipRowInCard} accessibilityRole="radiogroup">
        {offeredProviders(chosen, stored).map((provider) => (
          <AppChip
            key={provider.id}
            label={provider.label}
            active={provider.id === chosen}
            // Choosing it again would take the chosen model away.
            onPress={() => provider.id !== chosen && onChoose(provider)}
          />
        ))}
      </View>
    </View>
  );
}
