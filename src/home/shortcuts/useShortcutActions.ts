import { useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { Linking } from 'react-native';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/communityIds';
import { logFailure } from '@/core/errors/localLog';
import { getLatestSettings, useSettings } from '@/core/settings/settings';
import { toast } from '@/core/toast';
import { useStableCallbacks } from '@/core/useStableCallbacks';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { fireSettingsTab } from '@/navigation/navigationEvents';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { hasLostTargets, LOST_TARGETS_TEXT } from '@/parsers/data/parserTargets';
import { useRunningParsers, useRunParser } from '@/parsers/data/useRunParser';
import { hasClipboardText, readClipboard } from '@/platform/clipboard';
import { showAlert } from '@/platform/dialogs/alert';
import type { Parser } from '@/records/parsers';
import type { PostAttachment } from '@/records/posts/postFields';
import { getKnown } from '@/records/recordReader';
import type { Shortcut } from '@/records/shortcuts';
import { normalizeWebUrl } from '@/text/links/normalizeWebUrl';
import { sanitizeText } from '@/ui/format/sanitizeText';
import { isHomeInFront } from '../isHomeInFront';
import { homeCommunityChosen } from '../links/homeCommunityChosen';
import { checkForUpdateInteractive } from '../update/checkForUpdateInteractive';
import { readParam } from './shortcuts';
import { usePublishNext } from './usePublishNext';

/** What a press on each shortcut does, and whether that is still under way. */
export function useShortcutActions() {
  const navigation = useTabNavigation();
  const { goToTab, setPendingDraft, openOverlay } = navigation;
  const client = useQueryClient();
  const { data: settings } = useSettings({ snapshot: true });
  const { activeGroupId, groups, setActiveGroupId } = useActiveGroup();
  const { isPublishing, publishNext, note } = usePublishNext();
  const { mutateAsync: runParser } = useRunParser();
  const running = useRunningParsers();
  const [isCheckingUpdate, setIsCheckingUpdate] = useState(false);

  function compose(draft: CreativityDraft) {
    setPendingDraft(draft);
    goToTab('garage');
  }

  const late = useStableCallbacks({
    /** Shows the garage, unless the user has gone somewhere else meanwhile. */
    showGarage() {
      if (isHomeInFront(navigation)) goToTab('garage');
    },
  });

  async function pasteIntoPost() {
    try {
      const text = draftTextFromClipboard((await hasClipboardText()) ? await readClipboard() : '');
      if (text) compose({ text });
      else toast.info('В буфере обмена нет текста');
    } catch (error) {
      logFailure('[shortcuts] clipboard read failed', error);
      toast.error('Не удалось прочитать буфер обмена');
    }
  }

  async function openAddress(shortcut: Shortcut) {
    const typed = readParam(shortcut, 'url');
    if (!typed) return tellMissing('не указана ссылка');
    const hasScheme = /^[a-z][a-z\d+.-]*:/i.test(typed);
    await Linking.openURL(normalizeWebUrl(typed) ?? (hasScheme ? typed : `https://${typed}`)).catch(
      () => showAlert('Ошибка', 'Не удалось открыть ссылку'),
    );
  }

  async function run(shortcut: Shortcut) {
    const id = readParam(shortcut, 'parser_id');
    if (!id) return tellMissing('не выбран парсер');
    if (running.includes(id)) return;
    let isTargetLost = false;
    const mayRun = async (parser: Parser) => {
      const { groups } = await getLatestSettings(client);
      isTargetLost = hasLostTargets(parser, groups);
      return !isTargetLost;
    };
    // `useRunParser` shows the outcome itself.
    await runParser({ id, mayRun }).catch(() => {});
    if (isTargetLost) toast.error(`${LOST_TARGETS_TEXT}. Выберите другое в настройках парсера`);
    else late.showGarage();
  }

  function openTemplate(shortcut: Shortcut) {
    const text = readParam(shortcut, 'template_text');
    if (!text) return tellMissing('не выбран шаблон');
    const attachments = readTemplateMedia(readParam(shortcut, 'template_attachments'));
    if (attachments) compose({ text, attachments });
    else toast.error('Вложения шаблона не читаются. Сохраните ярлык заново');
  }

  function switchGroup(shortcut: Shortcut) {
    const id = readParam(shortcut, 'group_id');
    if (!id) return toast.error('В ярлыке не выбрано сообщество');
    if (!settings) return toast.info('Секунду…', undefined, 1000);
    const group = findCommunity(groups, id);
    if (!group) return toast.error('Это сообщество больше не подключено');
    if (group.group_id === activeGroupId) return toast.info('Это сообщество уже активно');
    setActiveGroupId(group.group_id);
    homeCommunityChosen.fire(group);
  }

  async function checkUpdate() {
    setIsCheckingUpdate(true);
    await checkForUpdateInteractive();
    setIsCheckingUpdate(false);
  }

  const actions: Partial<Record<string, (shortcut: Shortcut) => unknown>> = {
    create_post: () => compose({ text: '' }),
    clipboard_post: pasteIntoPost,
    publish_next: publishNext,
    open_vk_group: openAddress,
    open_url: openAddress,
    run_parser: run,
    open_template: openTemplate,
    group_stats: () => openOverlay('stats'),
    trash() {
      fireSettingsTab('trash');
      goToTab('settings');
    },
    reach_calculator: () => openOverlay('reach_calculator'),
    community_messages(shortcut) {
      const group_id = readParam(shortcut, 'group_id');
      openOverlay('messages', group_id ? { group_id } : undefined);
    },
    pinned_post: () => openOverlay('pinned_post'),
    cover_editor: () => openOverlay('cover_editor'),
    switch_group: switchGroup,
    narodmon: () => openOverlay('narodmon'),
    ord_reports: () => openOverlay('ord_reports'),
    check_update: checkUpdate,
  };

  return {
    note,
    press(shortcut: Shortcut) {
      const act = getKnown(actions, shortcut.shortcut_type);
      if (act) void act(shortcut);
      else toast.info('Этот ярлык сделан в новой версии Razude. Обновите приложение');
    },
    isRunning: (shortcut: Shortcut): boolean =>
      ({
        publish_next: isPublishing,
        run_parser: running.includes(readParam(shortcut, 'parser_id')),
        check_update: isCheckingUpdate,
      })[shortcut.shortcut_type] ?? false,
  };
}

const tellMissing = (what: string) => toast.info(`В ярлыке ${what}`);

const draftTextFromClipboard = (value: unknown): string =>
  typeof value === 'string' ? sanitizeText(value).trim() : '';

/** The attachments of a template for the composer; undefined when they can't be read. */
export function readTemplateMedia(json: string): CreativityDraft['attachments'] {
  if (!json) return [];
  try {
    const list: (string | Partial<PostAttachment> | null)[] = JSON.parse(json);
    return list.flatMap((each) => {
      if (!each || typeof each === 'string') return each || [];
      return each.url ? { type: 'photo', ...each } : [];
    });
  } catch {
    return undefined;
  }
}
