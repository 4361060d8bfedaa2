import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { hasCommunityToken } from '@/core/api/vkProxy';
import { findCommunity } from '@/core/community/communityIds';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { isDeepEqual } from '@/core/isDeepEqual';
import type { GroupDraft } from '@/core/settings/settingsForm';
import type { BotConfigV2 } from '@/records/bot/bot';
import { effectiveBotConfig } from '@/records/bot/botConfig';
import { communityName } from '@/records/settings/communityName';
import type { GroupEntry } from '@/records/settings/settings';
import { AppButton } from '@/ui/kit/AppButton';
import { AppGroup } from '@/ui/kit/AppGroup';
import { AppText } from '@/ui/kit/AppText';
import { AppToggle } from '@/ui/kit/AppToggle';
import { SettingsCard } from '@/ui/settings/SettingsCard';
import { useAppTheme } from '@/ui/ThemeProvider';
import { Spacing } from '@/ui/tokens';
import { useSettingsForm } from '../form/SettingsFormProvider';
import { SettingsSubScreen } from '../SettingsSubScreen';
import { BotOffCard } from './BotOffCard';
import { enabledBranchTitles } from './botStatus';
import { BotBuilder } from './constructor/BotBuilder';
import { BotFlowProvider } from './data/botFlow';
import { useBotConfigDraft } from './data/useBotConfigDraft';
import { useBotToggle } from './data/useBotToggle';
import { useIsBotTested } from './data/useConnectionTest';
import { BotJournalScreen } from './journal/BotJournalScreen';

const behaviourNotes = [
  'Бот задаёт вопросы по очереди, а ответы попадают туда, куда вы выбрали у кнопки',
  'Если вы поменяли вопросы, пока человек отвечает, он доотвечает по-старому, а новые вопросы увидят следующие',
  'Если человек пишет что-то своё, а бот ждал нажатия кнопки, бот промолчит — сообщение уже видно вам',
  'Вы ответили человеку сами — бот замолкает. Если ответы шли в Гараж, собранное сохранится черновиком',
  'Человек пропал на 6 часов — заявка закрывается. Если ответы шли в Гараж, собранное сохранится черновиком',
  'Текст и фотографии можно прислать несколькими сообщениями, затем нажать «Готово»',
  'От одного человека — до трёх заявок в сутки; новости принимаются без ограничения',
  'Приветствие — только если сообщество не писало человеку последние 30 дней',
];

type Props = {
  groupId: string;
  onBack: () => void;
  /** Opens the community's card, where its id and its key are. */
  onOpenCard: () => void;
};

/** The secretary bot of one community: whether it is ready and on, and what people did with it. */
export function BotCommunityScreen(props: Props) {
  return (
    <BotFlowProvider groupId={props.groupId}>
      <BotPage {...props} />
    </BotFlowProvider>
  );
}

function BotPage({ groupId, onBack, onOpenCard }: Props) {
  const { settings } = useSettingsForm();
  const { group, cfg, loading, error, retry } = useBotConfigDraft(groupId);
  const toggle = useBotToggle();
  const isTested = useIsBotTested(groupId);
  const [isJournalOpen, setIsJournalOpen] = useState(false);
  const [areNotesOpen, setAreNotesOpen] = useState(false);
  if (!group) return null;

  const frame = {
    title: `Бот · ${communityName(group)}`,
    topic: 'secretary_bot',
    onBack,
    guard: false,
  } as const;
  if (!cfg) {
    return (
      <SettingsSubScreen {...frame}>
        <SettingsCard>
          <AppText tone="sub" accessibilityRole={loading ? undefined : 'alert'}>
            {loading ? 'Загружаем настройки бота…' : describeFailure(error)}
          </AppText>
          {!loading && <AppButton title="Повторить" variant="secondary" onPress={retry} />}
        </SettingsCard>
      </SettingsSubScreen>
    );
  }
  if (isJournalOpen) {
    return <BotJournalScreen groupId={groupId} onBack={() => setIsJournalOpen(false)} />;
  }

  const isOn = group.bot_enabled;
  const isReady = hasCommunityToken(settings, groupId);
  const saved = findCommunity(settings?.groups, groupId);
  const unsaved = describeUnsaved(group, saved);
  return (
    <SettingsSubScreen {...frame} keyboard>
      <AppGroup>
        <AppToggle
          title="Бот отвечает в сообщениях"
          subtitle={isReady && !isTested ? describeState(isOn, cfg) : undefined}
          value={isOn}
          onValueChange={(next) => void toggle(groupId, next, cfg)}
        />
        {(isTested || !isReady || unsaved) && (
          <View style={styles.state}>
            {isTested && (
              <View style={styles.line}>
                <Spinner />
                <AppText tone="sub" style={styles.label}>
                  Проверяем подключение…
                </AppText>
              </View>
            )}
            {!isReady && (
              <>
                <AppText tone="err">Не сохранён ключ сообщества</AppText>
                <AppButton title="Исправить" variant="secondary" onPress={onOpenCard} />
              </>
            )}
            {unsaved && <AppText tone="warn">{unsaved}</AppText>}
          </View>
        )}
      </AppGroup>

      {!(isReady && isOn) && (
        <AppText tone="sub" style={styles.preview}>
          {isReady ? 'Так будет после включения бота' : 'Так будет, когда бот заработает'}
        </AppText>
      )}
      <BotBuilder groupId={groupId} config={cfg}>
        {group.bot && isReady && !saved?.bot_enabled && (
          <BotOffCard
            groupId={groupId}
            config={cfg}
            isOn={isOn}
            isNew={!saved?.bot}
            onSwitchOn={() => void toggle(groupId, true, cfg)}
          />
        )}
        {!group.bot && !group.botSchemaError && (
          <SettingsCard>
            <AppText tone="sub">
              Настройки взяты из общих настроек аккаунта; после сохранения у этого сообщества будут
              свои
            </AppText>
          </SettingsCard>
        )}
      </BotBuilder>

      <SettingsCard>
        <AppButton
          title="Как бот себя ведёт"
          variant="secondary"
          expanded={areNotesOpen}
          onPress={() => setAreNotesOpen(!areNotesOpen)}
        />
        {areNotesOpen &&
          behaviourNotes.map((note) => (
            <AppText key={note} tone="sub">
              {note}
            </AppText>
          ))}
        <AppButton
          title="Что делали люди →"
          variant="secondary"
          onPress={() => setIsJournalOpen(true)}
        />
      </SettingsCard>
    </SettingsSubScreen>
  );
}

function Spinner() {
  const { ink } = useAppTheme();
  return <ActivityIndicator size="small" color={ink.accent} />;
}

function describeState(isOn: boolean, bot: BotConfigV2): string {
  if (!isOn) return 'Бот выключен: сообщения просто приходят вам';
  const buttons = enabledBranchTitles(bot).join(', ');
  return buttons ? `Встречает: ${buttons}` : 'Встречает и передаёт сообщения вам';
}

function describeFailure(error: unknown): string {
  const title = 'Не удалось загрузить настройки бота';
  const reason = extractErrorMessage(error);
  return reason.startsWith(title) ? reason : `${title}. ${reason}`;
}

/** Says how the bot at VK differs from what the form shows. */
function describeUnsaved(group: GroupDraft, saved: GroupEntry | undefined): string | undefined {
  if (!saved) return undefined;
  const isSwitched = saved.bot_enabled !== group.bot_enabled;
  if (!isSwitched && isDeepEqual(group.bot, effectiveBotConfig(saved))) return undefined;
  if (saved.bot_enabled) return 'Есть несохранённые правки — бот в ВК пока отвечает по-старому';
  return group.bot_enabled
    ? 'Бот начнёт отвечать, когда вы нажмёте «Сохранить»'
    : 'Есть несохранённые правки';
}

const styles = StyleSheet.create({
  state: { gap: Spacing.md, paddingHorizontal: Spacing.lg, paddingVertical: Spacing.md },
  preview: { marginHorizontal: Spacing.lg, marginVertical: Spacing.sm },
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  label: { flexShrink: 1 },
});
