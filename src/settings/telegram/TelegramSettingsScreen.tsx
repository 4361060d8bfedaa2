/*
 * Edits forwarding to Telegram and the access data for private channels in one form, built from
 * the stored settings. Each field reads its part of `value` and reports edits through `change`;
 * the bar in the footer saves them all together. On saving, the edits are put onto the settings as
 * stored at that time, and the reply becomes the form's new fields. The video switch at the bottom
 * stands outside this form and gets the stored setting directly.
 */
import { useSettings } from '@/core/settings/settings';
import { useSaveSettings } from '@/core/settings/useSaveSettings';
import { useRecordForm } from '@/drafts/useRecordForm';
import { LabelledField } from '@/ui/form/LabelledField';
import { nameFields } from '@/ui/form/nameFields';
import { useLeaveForm } from '@/ui/form/useLeaveForm';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppText } from '@/ui/kit/AppText';
import { AppToggle } from '@/ui/kit/AppToggle';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { SettingsScreenLayout } from '@/ui/settings/SettingsScreenLayout';
import { explainSettingsError } from '../form/explainSettingsError';
import { SecretField } from '../SecretField';
import { ForwardedGroups } from './ForwardedGroups';
import { TelegramActions } from './TelegramActions';
import {
  mergeTelegram,
  type TelegramFields,
  toTelegramBody,
  toTelegramFields,
} from './telegramFields';
import { VideoSwitch } from './VideoSwitch';

/**
 * Forwarding posts to Telegram and reading its private channels. The page has a form of its own, apart
 * from the one that other settings share.
 */
export function TelegramSettingsScreen({ onBack }: { onBack: () => void }) {
  // Undefined until the settings have loaded, which is why the JSX below falls back to an empty
  // list of communities and to `false` for the video switch.
  const { data: settings, dataUpdatedAt } = useSettings();
  const { mutateAsync } = useSaveSettings();
  // Before the settings have loaded, the fields are the defaults: forwarding off, empty texts, no
  // groups. `isReady` stays false for that time, so that the draft can tell these defaults from
  // real settings. The fields and the time of their data are passed together on each render.
  const form = useRecordForm<TelegramFields>(
    toTelegramFields(settings),
    {
      merge: mergeTelegram,
      nameChanges: nameFields({ chatId: 'Chat ID', groups: 'сообщества', apiId: 'API ID' }),
      errorText: explainSettingsError,
      name: 'Настройки Telegram',
      isUnconfirmed: settings?.isUnconfirmed,
      draft: { kind: 'telegram', isReady: settings !== undefined },
      // The form's own value is ignored on purpose. `onto` is given the fields of the stored
      // settings, and the body is made from its result, so a setting that has changed elsewhere
      // isn't simply overwritten by what this page loaded earlier. The answer is turned back into
      // fields, because the form works with those and not with the settings record.
      save: async (_value, onto) =>
        toTelegramFields(
          await mutateAsync((stored) => toTelegramBody(onto(toTelegramFields(stored)))),
        ),
    },
    dataUpdatedAt,
  );
  // The layout's back button gets this instead of `onBack`, so that leaving takes the form into
  // account.
  const leave = useLeaveForm(form, onBack);
  // `change` takes just the fields that differ: each input below passes an object with its single
  // key.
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
