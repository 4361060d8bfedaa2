/*
 * Shows one toggle and saves it as soon as it is switched. The value shown comes from
 * `useWantedValue`, which is given the stored one, and the subtitle follows the value shown rather
 * than the stored one.
 */
import { SETTINGS_KEY } from '@/core/settings/storedSettings';
import { useSaveSettings } from '@/core/settings/useSaveSettings';
import { useWantedValue } from '@/ui/form/useWantedValue';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppToggle } from '@/ui/kit/AppToggle';

/** Saved at once, apart from the page's form. */
export function VideoSwitch({ stored }: { stored: boolean }) {
  const { mutateAsync } = useSaveSettings();
  const { value, ask } = useWantedValue({
    id: 'tg_download_video',
    stored,
    queryKey: SETTINGS_KEY,
  });
  // The body holds this one key and ignores the stored settings, so unsaved edits in the page's
  // form aren't sent along with it.
  const save = (tg_download_video: boolean) => mutateAsync(() => ({ tg_download_video }));

  return (
    <AppGroup>
      <AppToggle
        title="Скачивать видео локально"
        subtitle={
          value
            ? 'Видео сохраняется на сервере, доступно всегда'
            : 'Ссылка на видео действительна ~1 час после парсинга'
        }
        value={value}
        onValueChange={(next) => void ask(next, save, 'Настройка не сохранена')}
      />
    </AppGroup>
  );
}
