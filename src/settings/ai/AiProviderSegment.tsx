/*
 * Shows the providers on offer as chips and hands the caller the whole record behind the pressed
 * one, not just its id.
 */
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { offeredProviders } from './providers';

type Provider = ReturnType<typeof offeredProviders>[number];

type Props = {
  chosen: string;
  stored: string | undefined;
  onChoose: (provider: Provider) => void;
};

export function AiProviderSegment({ chosen, stored, onChoose }: Props) {
  // Both ids are passed so that a retired provider keeps its chip: with openrouter stored and
  // proxyapi chosen, both are shown.
  const offered = offeredProviders(chosen, stored);
  return (
    <SettingsCard>
      <ChipChoice
        options={offered.map(({ id, label }) => ({ value: id, label }))}
        chosen={chosen}
        onChoose={(id) => {
          const provider = offered.find((each) => each.id === id);
          // Choosing the same provider again would reset the model to its default.
          if (provider && id !== chosen) onChoose(provider);
        }}
      />
    </SettingsCard>
  );
}
