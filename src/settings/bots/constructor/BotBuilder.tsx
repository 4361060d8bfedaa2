import { type ReactNode, useEffect, useState } from 'react';
import { normalizeGroupId } from '@/core/community/communityIds';
import { logFailure } from '@/core/errors/localLog';
import { isDeepEqual } from '@/core/isDeepEqual';
import { accountStorageKey } from '@/core/session/accountSession';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import type { BotConfigV2 } from '@/records/bot/bot';
import type { BotIssue } from '@/records/bot/botIssues';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { useSettingsForm } from '../../form/SettingsFormProvider';
import { useBotFlow } from '../data/botFlow';
import { BotSimulator } from '../simulator/BotSimulator';
import { BotMenuEditor } from './BotMenuEditor';
import { BotSheets } from './sheets/BotSheets';

type Props = { groupId: string; config: BotConfigV2; children?: ReactNode };

/** Where a bot is built and tried. `children` stand between the two. */
export function BotBuilder({ groupId, config, children }: Props) {
  const { commitField } = useBotFlow();
  const [test, setTest] = useState<{ scenarioId: string }>();
  const [issue, setIssue] = useRefusedIssue(groupId, config);
  return (
    <BotSheets groupId={groupId} issue={issue} onEdited={() => commitField?.('scenarios')}>
      <BotSimulator groupId={groupId} config={config} test={test} onIssue={setIssue} />
      <BotIntro />
      {children}
      <BotMenuEditor
        groupId={groupId}
        config={config}
        issue={issue}
        onTest={(scenarioId) => setTest({ scenarioId })}
      />
    </BotSheets>
  );
}

/** What the service has refused, at the last save or in the test dialogue, until the bot is changed. */
function useRefusedIssue(groupId: string, config: BotConfigV2) {
  const { botIssue } = useSettingsForm();
  const [refused, setRefused] = useState<{ issue: BotIssue; config: BotConfigV2 }>();
  const [saveIssue, setSaveIssue] = useState<BotIssue>();
  if (botIssue !== saveIssue) {
    setSaveIssue(botIssue);
    const isOurs = botIssue && normalizeGroupId(botIssue.groupId) === normalizeGroupId(groupId);
    if (isOurs) setRefused({ issue: botIssue, config });
  }
  if (refused && refused.config !== config && !isDeepEqual(refused.config, config)) {
    setRefused(undefined);
  }
  const refuse = (issue: BotIssue) => setRefused({ issue, config });
  return [refused?.issue, refuse] as const;
}

/** Explains the page until the user closes the explanation. */
function BotIntro() {
  const [key] = useState(() => accountStorageKey('@bot_chat_intro'));
  const [isShown, setIsShown] = useState(false);
  useEffect(() => {
    getDeviceItem(key).then(
      (stored) => setIsShown(!stored),
      () => logFailure('Bot introduction read failed'),
    );
  }, [key]);
  if (!isShown) return null;

  function close() {
    setIsShown(false);
    setDeviceItem(key, '1').catch(() => logFailure('Bot introduction save failed'));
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
