import { quoteName } from '@/core/community/communityNames';
import { toast } from '@/core/toast';
import type { BotConfigV2 } from '@/records/bot/bot';
import { localIssues } from '@/records/bot/botIssues';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { enabledBranchTitles } from './botStatus';
import { patchScenario } from './constructor/editBot';
import { findIssuesBelow } from './constructor/issuePlaces';
import { useBotFlow } from './data/botFlow';
import { useBotConfigDraft } from './data/useBotConfigDraft';

type Props = {
  groupId: string;
  config: BotConfigV2;
  isOn: boolean;
  /** Its buttons are new: one that is off was hardly switched off on purpose. */
  isNew: boolean;
  onSwitchOn: () => void;
};

/** Stands below a bot that doesn't answer yet: what people will see, and what is left to do. */
export function BotOffCard({ groupId, config, isOn, isNew, onSwitchOn }: Props) {
  const { setBot } = useBotConfigDraft(groupId);
  const { commitField } = useBotFlow();
  const shown = enabledBranchTitles(config).map(quoteName).join(', ');
  const off = config.scenarios.filter(
    ({ in_menu, enabled, label }) => in_menu && !enabled && label.trim(),
  );

  function show(id: string) {
    const switched = (bot: BotConfigV2) => patchScenario(bot, id, { enabled: true });
    const after = switched(config);
    const [problem] = findIssuesBelow(after, id, localIssues(after));
    if (problem) return toast.error(problem.message);
    setBot(switched);
    commitField?.('scenarios');
  }

  return (
    <SettingsCard>
      <AppText tone={isOn ? 'warn' : 'sub'}>
        {isOn
          ? 'Осталось сохранить настройки: до этого бот молчит'
          : 'Бот выключен: подписчикам он пока не отвечает'}
      </AppText>
      <AppText tone="sub">
        {shown
          ? `Люди увидят кнопки: ${shown}`
          : 'Люди увидят только приветствие: кнопки выключены'}
      </AppText>
      {isNew &&
        off.map(({ id, label }) => (
          <AppButton
            key={id}
            title={`Показать кнопку ${quoteName(label)}`}
            variant="secondary"
            onPress={() => show(id)}
          />
        ))}
      {!isOn && <AppButton title="Включить бота" onPress={onSwitchOn} />}
    </SettingsCard>
  );
}
