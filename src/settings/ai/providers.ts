import type { SettingsForm } from '@/core/settings/settingsForm';
import type { Settings } from '@/records/settings/settings';

/** An AI gateway that answers for the account with the user's own key. */
type Provider = {
  id: string;
  label: string;
  defaultModel: string;
  /** The fields that hold the key in the form and in the settings record. */
  formKey: keyof SettingsForm & `aiApiKey${string}`;
  recordKey: keyof Settings & `ai_api_key_${string}`;
  /** What a key looks like, and where to get one. */
  keySample: string;
  keyHint: string;
  /** Still works for those who chose it once; nobody else is offered it. */
  isRetired?: boolean;
};

const providers: readonly Provider[] = [
  {
    id: 'openrouter',
    label: 'OpenRouter',
    defaultModel: 'openrouter/free',
    formKey: 'aiApiKeyOpenrouter',
    recordKey: 'ai_api_key_openrouter',
    keySample: 'sk-or-...',
    keyHint: 'openrouter.ai → Account → API Keys',
    isRetired: true,
  },
  {
    id: 'proxyapi',
    label: 'ProxyAPI',
    defaultModel: 'openai/gpt-4o-mini',
    formKey: 'aiApiKeyProxyapi',
    recordKey: 'ai_api_key_proxyapi',
    keySample: 'sk-...',
    keyHint: 'proxyapi.ru → Личный кабинет',
  },
];

/** Undefined for a provider that the app no longer supports. */
export const findProvider = (id: string) => providers.find((provider) => provider.id === id);

/** A new account's record names Groq, which the app doesn't offer: only with a key has it been chosen. */
export const isProviderChosen = (id: string, settings: Settings | undefined) =>
  id !== '' && (id !== 'groq' || Boolean(settings?.ai_api_key_groq?.trim()));

export const providerLabel = (id: string) =>
  findProvider(id)?.label ?? (id === 'groq' ? 'Groq' : id);

export const offeredProviders = (...chosen: (string | undefined)[]) =>
  providers.filter(({ id, isRetired }) => !isRetired || chosen.includes(id));

export const modelShortName = (model: string) => model.slice(model.lastIndexOf('/') + 1);
