/*
 * Shows the account page: the signed-in email, the app updates, the ways to sign out or reset, and
 * the deletion of the account. Signing out everywhere and resetting both go through `run` of
 * `useAccountAction`, and its `running` value locks the account actions and picks the row that
 * shows progress. Each of these actions is confirmed first. Deletion takes another path: the note
 * about unsaved work is prepared here, then `DeleteAccountSheet` does the rest.
 */
import Eraser from 'lucide-react-native/icons/eraser';
import LogOut from 'lucide-react-native/icons/log-out';
import MonitorSmartphone from 'lucide-react-native/icons/monitor-smartphone';
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { type Me, useMe } from '@/core/session/useMe';
import { askToSignOut, describeLostDrafts } from '@/drafts/askToSignOut';
import { checkForUpdateInteractive } from '@/home/update/checkForUpdateInteractive';
import { useUpdateReminder } from '@/home/update/useUpdateReminder';
import { buildSettings } from '@/platform/build/buildSettings';
import { AppButton } from '@/ui/kit/AppButton';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppRow } from '@/ui/kit/AppRow';
import { AppToggle } from '@/ui/kit/AppToggle';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { showConfirm } from '@/ui/showConfirm';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import type { SettingsPageProps } from '../SettingsPage';
import { SettingsSubScreen } from '../SettingsSubScreen';
import { DeleteAccountSheet } from './DeleteAccountSheet';
import { useAccountAction } from './useAccountAction';

/** Shows who is signed in. Signs out here or everywhere, resets the VK connection, deletes the account. */
export function AccountScreen({ title, onBack }: SettingsPageProps) {
  // The page also opens when this request has failed: the email is then shown as a dash, and the
  // reset row becomes a way to try again.
  const me = useMe();
  const { running, run } = useAccountAction();
  const [isDeleting, setIsDeleting] = useState(false);
  const [phoneNote, setPhoneNote] = useState('');
  // One action blocks the others, so a reset can't be started while the sign-out everywhere is
  // still running.
  const isBusy = running !== undefined;

  // Goes through the same question as the ordinary sign-out, with its own texts and its own action
  // in `act`.
  const askToSignOutEverywhere = () =>
    askToSignOut({
      title: 'Выйти на всех устройствах?',
      text: 'Вход сбросится на всех телефонах и в браузере, включая этот. Данные останутся — войти можно тем же логином.',
      yes: 'Выйти везде',
      act: () => run('everywhere'),
    });

  // The email is part of the question, so that the user sees which account is about to be reset.
  async function askToReset() {
    const isAgreed = await showConfirm({
      title: 'Сбросить ВК и сообщества?',
      message: resetQuestion(me.data?.email),
      yes: 'Сбросить',
      isDestructive: true,
    });
    if (isAgreed) run('reset');
  }

  // The note is awaited before the sheet opens, so the sheet has it from its first render. It is
  // read anew at each opening, since the drafts may have changed in between.
  async function openDeletion() {
    setPhoneNote(await describeLostDrafts());
    setIsDeleting(true);
  }

  // `guard` is off because nothing on this page edits the shared settings form. Leaving keeps the
  // unsaved edits made on other pages and doesn't ask about them. The reset row is disabled for a
  // member and while the account is loading. If loading failed with no data, it is enabled, and a
  // press loads the account again and resets nothing.
  return (
    <SettingsSubScreen title={title} onBack={onBack} guard={false}>
      <AppGroup>
        <AppRow title="Вы вошли как" subtitle={me.data?.email ?? '—'} />
      </AppGroup>
      <UpdatesSection />
      <SectionLabel>Вход</SectionLabel>
      <AppGroup>
        <AppRow
          title="Выйти из аккаунта"
          subtitle="Данные останутся на сервере — войти можно снова"
          right={<AppIcon icon={LogOut} />}
          disabled={isBusy}
          onPress={() => void askToSignOut()}
        />
        <AppRow
          title={
            running === 'everywhere' ? 'Выходим на всех устройствах…' : 'Выйти на всех устройствах'
          }
          titleLines={2}
          subtitle="Если телефон потерян или вход был с чужого устройства"
          subtitleLines={0}
          right={running === 'everywhere' ? <Running /> : <AppIcon icon={MonitorSmartphone} />}
          disabled={isBusy}
          onPress={() => void askToSignOutEverywhere()}
        />
        <AppRow
          title={running === 'reset' ? 'Сбрасываем подключение…' : 'Сбросить ВК и сообщества'}
          titleLines={2}
          subtitle={resetHint(me)}
          subtitleLines={0}
          right={running === 'reset' ? <Running /> : <AppIcon icon={Eraser} />}
          disabled={isBusy || (me.data ? me.data.role === 'member' : !me.isError)}
          onPress={() => (me.data ? askToReset() : void me.refetch())}
        />
      </AppGroup>
      <View style={styles.foot}>
        <AppButton
          title="Удалить аккаунт"
          variant="danger"
          disabled={isBusy}
          onPress={() => void openDeletion()}
        />
      </View>
      <DeleteAccountSheet
        isOpen={isDeleting}
        onClose={() => setIsDeleting(false)}
        email={me.data?.email}
        phoneNote={phoneNote}
      />
    </SettingsSubScreen>
  );
}

/** Looks for a newer version of the app, and says whether the home screen offers one by itself. */
function UpdatesSection() {
  const [isChecking, setIsChecking] = useState(false);
  // Until the hook knows the stored choice, `isOn` is undefined and the toggle is drawn as on.
  const { isOn = true, setOn } = useUpdateReminder();

  // The flag lasts as long as the whole check, and meanwhile the spinner takes the place of the
  // chevron. The result of the call isn't used here.
  async function check() {
    setIsChecking(true);
    await checkForUpdateInteractive();
    setIsChecking(false);
  }

  return (
    <>
      <SectionLabel>Обновления</SectionLabel>
      <AppGroup>
        <AppRow
          title="Проверить обновления"
          subtitle={`Текущая версия: ${buildSettings.appVersion || '?'}`}
          right={isChecking && <Running />}
          hasChevron={!isChecking}
          onPress={() => void check()}
        />
        <AppToggle
          title="Напоминать о новой версии"
          subtitle="Плашка на главном экране, пока не обновитесь"
          value={isOn}
          onValueChange={setOn}
        />
      </AppGroup>
    </>
  );
}

/**
 * Takes its colour from the theme itself, so the rows can use it without passing anything.
 */
function Running() {
  const { ink } = useAppTheme();
  return <ActivityIndicator size="small" color={ink.accent} />;
}

/**
 * Must agree with the conditions of the reset row: the text that offers another try belongs to the
 * only state in which a press loads the account again.
 */
function resetHint({ data, isError }: { data: Me | undefined; isError: boolean }): string {
  // Data comes before the error: if a later refresh fails but earlier data is still there, the
  // hint goes by the role.
  if (!data && isError) return 'Не удалось загрузить данные аккаунта. Нажмите, чтобы повторить';
  if (!data) return 'Загружаем данные аккаунта…';
  return data.role === 'member'
    ? 'Сброс доступен только владельцу аккаунта'
    : 'Отключить ВК и убрать сообщества из RAZUDE на всех устройствах';
}

/**
 * An email that is undefined or empty is filtered out, so the message has three paragraphs with it
 * and two without, and no blank one at the top.
 */
const resetQuestion = (email: string | undefined) =>
  [
    email && `Аккаунт: ${email}.`,
    'Подключение ВКонтакте, сообщества и их ключи будут удалены из RAZUDE на всех устройствах. Посты и парсеры останутся.',
    'Вы выйдете из аккаунта RAZUDE. После входа подключите ВКонтакте и сообщества заново.',
  ]
    .filter(Boolean)
    .join('\n\n');

const styles = StyleSheet.create({
  foot: { paddingHorizontal: Spacing.lg, paddingTop: Spacing.xl },
});
