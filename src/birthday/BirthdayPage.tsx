import { useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { hasAdminToken } from '@/core/api/vkProxy';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { useSettings } from '@/core/settings/settings';
import { toast } from '@/core/toast';
import type { DraftUpload } from '@/drafts/media/unfinishedMedia';
import { type RecordForm, useRecordForm } from '@/drafts/useRecordForm';
import { useShowSettings } from '@/navigation/useShowSettings';
import { deleteStoredFile, findStoredFile } from '@/platform/files/storedFile';
import { uploadPicture } from '@/post/media/uploadPicture';
import {
  BIRTHDAY_DEFAULT_TEXT,
  BIRTHDAY_IMAGE_URL_PATTERN,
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
import { useBusy } from '@/ui/useBusy';
import { useNow } from '@/ui/useNow';
import { type BirthdayForm, saveBirthdayConfig, toBirthdayForm } from './birthdayConfig';
import { firstPostHint, PERIODS } from './birthdayTexts';
import { ImageRow } from './ImageRow';
import { RunsList } from './RunsList';
import { TimeRow } from './TimeRow';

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
  const picking = useBusy();
  useLeaveForm(form, undefined, {
    isUploading: picking.isBusy,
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
    <FormPage
      form={{ ...form, saving: isWaiting ? 'aloud' : form.saving, save }}
      disabled={picking.isBusy}
    >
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
        picking={picking}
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

/**
 * Uploads the picture that the user has picked. Until then it is a change of the form, which the device stores and a
 * leave guard asks about. The returned function waits for the upload: false when it has failed or was discarded.
 */
function usePictureUpload({ store, change, value: { picked } }: RecordForm<BirthdayForm>) {
  const running = useRef(Promise.resolve(true));

  useEffect(() => {
    async function upload(picture: DraftUpload): Promise<boolean> {
      const result = await sendPicture(picture).catch((error: unknown) => ({ error }));
      // After a sign-out the picture waits with the other edits.
      if ('error' in result && isCancel(result.error)) return false;
      void deleteStoredFile(picture.id).catch(() => {});
      if (store.getState().value.picked?.id !== picture.id) return false;
      if ('error' in result) {
        toast.error(`Не удалось загрузить картинку: ${extractErrorMessage(result.error)}`);
        change({ picked: null });
        return false;
      }
      change({ ...result, picked: null });
      return true;
    }
    running.current = picked ? upload(picked) : Promise.resolve(true);
  }, [picked, store, change]);

  return () => running.current;
}

async function sendPicture({ id, file }: DraftUpload) {
  // The file's address may have changed since the app was killed.
  const uri = (await findStoredFile(id)) ?? file?.uri ?? '';
  const image_url = await uploadPicture({ ...file, uri });
  // The service takes every picture, but greetings can't be saved with one of another format.
  if (!BIRTHDAY_IMAGE_URL_PATTERN.test(image_url)) {
    throw new Error('нужен файл JPEG, PNG, WebP, GIF или HEIC');
  }
  return { image_url };
}

const styles = StyleSheet.create({
  first: { marginTop: Spacing.sm },
  periods: { padding: Spacing.lg },
  note: { marginHorizontal: Spacing.lg, marginBottom: Spacing.sm },
});
