import { useState } from 'react';
import { tellError } from '@/core/errors/tellError';
import { useSaveSettings } from '@/core/settings/useSaveSettings';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppToggle } from '@/ui/kit/AppToggle';

/** Saved at once, apart from the page's form. */
export function VideoSwitch({ stored }: { stored: boolean }) {
  const { mutateAsync } = useSaveSettings();
  const [pressed, setPressed] = useState<boolean>();
  const isOn = pressed ?? stored;

  async function save(next: boolean) {
    setPressed(next);
    try {
      await mutateAsync({ tg_download_video: next });
    } catch (error) {
      tellError(error);
    }
    setPressed(undefined);
  }

  return (
    <AppGroup>
      <AppToggle
        title="Скачивать видео локально"
        subtitle={
          isOn
            ? 'Видео сохраняется на сервере, доступно всегда'
            : 'Ссылка на видео действительна ~1 час после парсинга'
        }
        value={isOn}
        disabled={pressed !== undefined}
        onValueChange={(next) => void save(next)}
      />
    </AppGroup>
  );
}
