import { useSettings } from '@/core/settings/settings';
import { useSaveSettings } from '@/core/settings/useSaveSettings';
import { createSecureEditsStorage } from '@/drafts/createSecureEditsStorage';
import { usePersistedRecordEdits } from '@/drafts/usePersistedRecordEdits';
import { LabelledField } from '@/ui/form/LabelledField';
import { useLeaveRecordForm } from '@/ui/form/useLeaveRecordForm';
import { useRecordForm } from '@/ui/form/useRecordForm';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppText } from '@/ui/kit/AppText';
import { AppToggle } from '@/ui/kit/AppToggle';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { SettingsScreenLayout } from '@/ui/settings/SettingsScreenLayout';
import { SecretField } from '../SecretField';
import { ForwardedGroups } from './ForwardedGroups';
import { TelegramActions } from './TelegramActions';
import {
  mergeTelegram,
  type TelegramFields,
  telegramBody,
  telegramFieldsOf,
} from './telegramFields';
import { VideoSwitch } from './VideoSwitch';

/** What the service does with Telegram. It keeps a form of its own beside that of the other pages. */
export function TelegramSettingsScreen({ onBack }: { onBack: () => void }) {
  const { data: settings, dataUpdatedAt } = useSettings();
  const { mutateAsync } = useSaveSettings();
  const form = useRecordForm<TelegramFields>(
    telegramFieldsOf(settings),
    {
      merge: mergeTelegram,
      save: async (_value, onto) =>
        telegramFieldsOf(
          await mutateAsync((stored) => telegramBody(onto(telegramFieldsOf(stored)))),
        ),
    },
    dataUpdatedAt,
  );
  // The keys are copied from Telegram: the app may end while the user is there.
  usePersistedRecordEdits(form, () => createSecureEditsStorage('telegram'), {
    isReady: settings !== undefined,
  });
  const leave = useLeaveRecordForm(form, onBack);
  const { value, change } = form;

  return (
    <SettingsScreenLayout
      title="Telegram"
      onBack={leave}
      keyboard
      footer={<TelegramActions form={form} />}
    >
      <AppGroup>
        <AppToggle
          title="Пересылать в Telegram"
          subtitle="Каждый пост, вышедший во ВКонтакте"
          value={value.isForwarding}
          onValueChange={(isForwarding) => change({ isForwarding })}
        />
      </AppGroup>
      <SettingsCard>
        <SecretField
          label="Bot Token"
          placeholder="123456789:AAE..."
          max={255}
          stored={settings?.tg_bot_token}
          value={value.botToken}
          onChangeText={(botToken) => change({ botToken })}
        />
        <LabelledField
          label="Chat ID"
          placeholder="-1001234567890 или @kanal"
          max={255}
          paste
          value={value.chatId}
          onChangeText={(chatId) => change({ chatId })}
        />
      </SettingsCard>
      <ForwardedGroups
        groups={settings?.groups ?? []}
        chosen={value.groups}
        onChange={(groups) => change({ groups })}
      />

      <SectionLabel>Парсинг приватных каналов</SectionLabel>
      <SettingsCard>
        <AppText variant="note" tone="sub">
          Получите на my.telegram.org → App configuration
        </AppText>
        <LabelledField
          label="API ID"
          placeholder="12345678"
          inputMode="numeric"
          max={10}
          value={value.apiId}
          onChangeText={(apiId) => change({ apiId })}
        />
        <SecretField
          label="API Hash"
          placeholder="0a1b2c3d..."
          max={255}
          stored={settings?.tg_api_hash}
          value={value.apiHash}
          onChangeText={(apiHash) => change({ apiHash })}
        />
      </SettingsCard>

      <SectionLabel>Парсер каналов</SectionLabel>
      <VideoSwitch stored={settings?.tg_download_video ?? false} />
    </SettingsScreenLayout>
  );
}
