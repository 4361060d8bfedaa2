/*
 * Draws the updates section: a row that starts a check by hand and a toggle for the reminder. The
 * two are independent: `isChecking` lives only in this component, while the toggle reads and
 * writes through `useUpdateReminder`.
 */
import { useState } from 'react';
import { ActivityIndicator } from 'react-native';
import { checkForUpdateInteractive } from '@/home/update/checkForUpdateInteractive';
import { useUpdateReminder } from '@/home/update/useUpdateReminder';
import { buildSettings } from '@/platform/build/buildSettings';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppRow } from '@/ui/kit/AppRow';
import { AppToggle } from '@/ui/kit/AppToggle';
import { SectionLabel } from '@/ui/kit/SectionLabel';
import { useAppTheme } from '@/ui/ThemeProvider';

/** Looks for a newer version of the app, and says whether the home screen offers one by itself. */
export function UpdatesSection() {
  const { ink } = useAppTheme();
  const [isChecking, setIsChecking] = useState(false);
  // The default covers the time when the hook has no value yet, so the toggle starts as on.
  const { isOn = true, setOn } = useUpdateReminder();

  // Set before the call and cleared after it, so the spinner covers the whole check, including
  // whatever the check waits for.
  async function check() {
    setIsChecking(true);
    await checkForUpdateInteractive();
    setIsChecking(false);
  }

  // An empty version is shown as "?", so the subtitle never ends in a bare colon.
  return (
    <>
      <SectionLabel>Обновления</SectionLabel>
      <AppGroup>
        <AppRow
          title="Проверить обновления"
          subtitle={`Текущая версия: ${buildSettings.appVersion || '?'}`}
          right={isChecking && <ActivityIndicator size="small" color={ink.accent} />}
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
