import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { hasAdminToken } from '@/core/api/vkProxy';
import { useSettings } from '@/core/settings/settings';
import { useRecordForm } from '@/drafts/useRecordForm';
import { useShowSettings } from '@/navigation/useShowSettings';
import {
  BIRTHDAY_DEFAULT_TEXT,
  BIRTHDAY_TEXT_MAX,
  type BirthdayConfigRead,
} from '@/records/settings/birthday';
import { explainFailedSave } from '@/ui/form/explainFailedSave';
import { FormPage } from '@/ui/form/FormPage';
import { LabelledField } from '@/ui/form/LabelledField';
import { nameFields } from '@/ui/form/nameFields';
import { useLeaveForm } from '@/ui/form/useLeaveForm';
import { toUnsavedQuestion } from '@/ui/form/useLeaveGuard';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { AppText } from '@/ui/kit/AppText';
import { AppToggle } from '@/ui/kit/AppToggle';
import { ChipChoice } from '@/ui/kit/ChipChoice';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { Spacing } from '@/ui/tokens';
import { useNow } from '@/ui/useNow';
import { type BirthdayForm, saveBirthdayConfig, toBirthdayForm } from './birthdayConfig';
import { firstPostHint, PERIODS } from './birthdayTexts';
import { ImageRow } from './ImageRow';
import { RunsList } from './RunsList';
import { TimeRow } from './TimeRow';
import { usePictureUpload } from './usePictureUpload';

const UNKNOWN_TEXT = 'Нет связи — неизвестно, сохранились ли поздравления. Сохраните ещё раз.';

type Props = {
  gid: string;
  read: BirthdayConfigRead;
  readAt: number;
  onOpenPost: (vkPostId: string) => void;
};

/** The greetings of one community, to be changed and saved. */
export function BirthdayPage({ gid, read: { config, runs }, readAt, onOpenPost }: Props) {
  const client = useQueryClient();
  const now = useNow();
  const { data: settings } = useSettings();
  const showSettings = useShowSettings();
  const form = useRecordForm<BirthdayForm>(
    toBirthdayForm(config),
    {
      save: (_value, onto) => saveBirthdayConfig(client, gid, onto),
      nameChanges: nameFields({ period: 'дни', post_time: 'время', text: 'текст' }),
      name: 'Поздравления',
      draft: {
        kind: 'birthday',
        id: gid,
        getUploads: ({ picked }) => (picked ? [picked] : []),
      },
      errorText: (error): string => explainFailedSave(error, form.store.getState(), UNKNOWN_TEXT),
    },
    readAt,
  );
  useLeaveForm(form, undefined, {
    question: toUnsavedQuestion('Настройки поздравлений не сохранены. Уйти без сохранения?'),
  });
  const waitForPicture = usePictureUpload(form);
  const [isWaiting, setIsWaiting] = useState(false);
  const { value, change } = form;

  async function save() {
    setIsWaiting(true);
    const isReady = await waitForPicture();
    setIsWaiting(false);
    if (isReady) await form.save();
  }

  const hasLogin = !settings || hasAdminToken(settings);
  const startsAnew =
    value.enabled &&
    (!config.enabled || config.period !== value.period || config.post_time !== value.post_time);

  return (
    <FormPage form={{ ...form, saving: isWaiting ? 'aloud' : form.saving, save }}>
      <View style={styles.first}>
        <AppGroup>
          <AppToggle
            title="Поздравления с днём рождения"
            topic="birthday"
            subtitle={
              hasLogin
                ? 'Пост со списком именинников от имени сообщества. Только те, у кого дата рождения открыта для всех'
                : 'Сначала войдите через ВКонтакте: Настройки → Вход ВКонтакте'
            }
            disabled={!hasLogin && !value.enabled}
            value={value.enabled}
            onValueChange={(enabled) => change({ enabled })}
          />
          {!hasLogin && (
            <AppRow
              title="Вход ВКонтакте"
              hasChevron
              onPress={() => showSettings('settings', { focus: 'vk_token' })}
            />
          )}
        </AppGroup>
      </View>

      <SectionLabel>Когда</SectionLabel>
      <AppGroup>
        <View style={styles.periods}>
          <ChipChoice
            options={PERIODS}
            chosen={value.period}
            onChoose={(period) => change({ period })}
          />
        </View>
        <TimeRow value={value.post_time} onChange={(post_time) => change({ post_time })} />
      </AppGroup>
      <AppText variant="note" tone="sub" style={styles.note}>
        Неделя начинается с понедельника, месяц — с 1-го числа. Именинников больше 50 — выйдет
        несколько постов подряд, но не больше 10 (500 имён). Большому сообществу лучше выбрать
        «каждый день»: посты короче и никто не останется без поздравления. Вступившие после поста
        попадут в следующий
      </AppText>
      {startsAnew && (
        <AppText variant="note" aria-live="polite" style={styles.note}>
          {firstPostHint(value.post_time, now)}
        </AppText>
      )}

      <SectionLabel>Текст</SectionLabel>
      <SettingsCard>
        <LabelledField
          label="Текст"
          isLabelShown={false}
          multiline
          autoCapitalize="sentences"
          autoCorrect
          max={BIRTHDAY_TEXT_MAX}
          placeholder={BIRTHDAY_DEFAULT_TEXT}
          value={value.text}
          onChangeText={(text) => change({ text })}
          hint="Пусто — стандартный текст. Список именинников добавится ниже сам"
        />
      </SettingsCard>

      <SectionLabel>Картинка</SectionLabel>
      <ImageRow
        address={value.image_url}
        isUploading={value.picked !== null}
        onPick={(picked) => change({ picked })}
        onRemove={() => change({ image_url: null })}
      />
      <AppText variant="note" tone="sub" style={styles.note}>
        Картинка выйдет в каждом посте поздравления. Лучше формат 16:9, например 1280×720: так
        ВКонтакте покажет её в ленте целиком, без обрезки
      </AppText>

      <SectionLabel>Журнал</SectionLabel>
      <RunsList gid={gid} runs={runs} onOpenPost={onOpenPost} />
    </FormPage>
  );
}

const styles = StyleSheet.create({
  first: { marginTop: Spacing.sm },
  periods: { padding: Spacing.lg },
  note: { marginHorizontal: Spacing.lg, marginBottom: Spacing.sm },
});
