import { useEffect, useState } from 'react';
import { accountStorageKey } from '@/core/session/accountSession';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { SettingsCard } from '@/ui/settings/SettingsCard';

/** Explains the page until the user closes the explanation. */
export function BotIntro() {
  const [key] = useState(() => accountStorageKey('@bot_chat_intro'));
  const [isShown, setIsShown] = useState(false);
  useEffect(() => {
    getDeviceItem(key).then(
      (stored) => setIsShown(!stored),
      () => console.warn('Bot introduction read failed'),
    );
  }, [key]);
  if (!isShown) return null;

  function close() {
    setIsShown(false);
    setDeviceItem(key, '1').catch(() => console.warn('Bot introduction save failed'));
  }
  return (
    <>
      <SettingsCard>
        <AppText variant="heading">Как изменить текст</AppText>
        <AppText tone="sub">
          Нажмите на сообщение с карандашом, чтобы изменить текст и подписи кнопок.
        </AppText>
      </SettingsCard>
      <SettingsCard>
        <AppText variant="heading">Что умеет бот</AppText>
        <AppText tone="sub">
          Добавляйте кнопки меню из шаблона или создавайте свои. Раскройте кнопку, чтобы изменить
          вопросы и выбрать, что будет с ответами.
        </AppText>
        <AppButton title="Закрыть подсказку ×" variant="secondary" onPress={close} />
      </SettingsCard>
    </>
  );
}
