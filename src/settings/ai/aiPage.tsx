/*
 * Describes the AI settings page and draws its screen, which edits the shared settings form. The
 * provider in the form decides everything below it: which key field is shown, whether there is a
 * balance card and which models are listed. The form is compared with the settings record to tell
 * whether the key has been saved, and both the balance and the models wait for that.
 */
import Sparkles from 'lucide-react-native/icons/sparkles';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { useSettingsForm } from '../form/SettingsFormProvider';
import { SecretField } from '../SecretField';
import type { SettingsPage, SettingsPageProps } from '../SettingsPage';
import { SettingsSubScreen } from '../SettingsSubScreen';
import { AiBalance } from './AiBalance';
import { AiModelList } from './AiModelList';
import { findProvider, isProviderChosen, modelShortName, offeredProviders } from './providers';

export const aiPage: SettingsPage = {
  route: 'ai',
  title: 'ИИ',
  icon: Sparkles,
  // An id that findProvider doesn't know means one of two things: a provider chosen earlier that
  // is gone from the app, or a new account where nothing was chosen. isProviderChosen separates
  // them.
  summary: ({ form, settings }) => {
    const provider = findProvider(form.aiProvider);
    if (!provider) {
      return isProviderChosen(form.aiProvider, settings)
        ? 'Провайдер недоступен — выберите другой'
        : 'Не подключён';
    }
    // A key of spaces alone counts as missing. With a real one the model is named without its
    // prefix: openai/gpt-4o-mini becomes gpt-4o-mini.
    const hasKey = form[provider.formKey].trim() !== '';
    return `${provider.label} · ${hasKey ? modelShortName(form.aiModel) : 'ключ не указан'}`;
  },
  Screen: AiScreen,
};

function AiScreen({ title, onBack }: SettingsPageProps) {
  const { form, settings, setField, setFields } = useSettingsForm();
  const provider = findProvider(form.aiProvider);
  const key = provider ? form[provider.formKey] : '';
  const storedKey = provider ? settings?.[provider.recordKey] : '';
  // True when there is nothing unsaved, so an empty field with no stored key also passes; the
  // balance card therefore tests for an empty key as well. With "abc" stored and "abcd" typed it
  // is false.
  const isKeyStored = key === (storedKey ?? '');

  // A new provider and its default model are set in one call, so that the old provider's model
  // doesn't stay beside the new id. SecretField is keyed by provider, which gives each one a fresh
  // field.
  return (
    <SettingsSubScreen title={title} onBack={onBack} keyboard>
      <SectionLabel>Провайдер</SectionLabel>
      <AiProviderSegment
        chosen={form.aiProvider}
        stored={settings?.ai_provider}
        onChoose={({ id, defaultModel }) => setFields({ aiProvider: id, aiModel: defaultModel })}
      />
      {provider && (
        <SettingsCard>
          <SecretField
            key={provider.id}
            label={`Ключ API ${provider.label}`}
            placeholder={provider.keySample}
            hint={`Где взять: ${provider.keyHint}`}
            max={4096}
            stored={storedKey}
            value={key}
            onChangeText={(text) => setField(provider.formKey, text)}
          />
        </SettingsCard>
      )}
      {provider?.id === 'proxyapi' && <AiBalance isKeyStored={isKeyStored && key !== ''} />}
      <AiModelList
        provider={form.aiProvider}
        isChosen={isProviderChosen(form.aiProvider, settings)}
        model={form.aiModel}
        isKeyStored={isKeyStored}
        onSelect={(id) => setField('aiModel', id)}
      />
    </SettingsSubScreen>
  );
}

type Provider = ReturnType<typeof offeredProviders>[number];

type AiProviderSegmentProps = {
  chosen: string;
  stored: string | undefined;
  onChoose: (provider: Provider) => void;
};

function AiProviderSegment({ chosen, stored, onChoose }: AiProviderSegmentProps) {
  const offered = offeredProviders(chosen, stored);
  return (
    <SettingsCard>
      <ChipChoice
        options={offered.map(({ id, label }) => ({ value: id, label }))}
        chosen={chosen}
        onChoose={(id) => {
          // The chip reports only an id, while the caller also needs the default model, so the
          // record is looked up again.
          const provider = offered.find((each) => each.id === id);
          // Choosing the same provider again would reset the model to its default.
          if (provider && id !== chosen) onChoose(provider);
        }}
      />
    </SettingsCard>
  );
}
