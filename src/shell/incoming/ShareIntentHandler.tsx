import { useEffect, useEffectEvent } from 'react';
import { AppState } from 'react-native';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { toast } from '@/core/toast';
import { routeSharedText } from '@/core/vkSetup/routeSharedText';
import { pushSharedKey } from '@/core/vkSetup/sharedKeys';
import type { VkKeyMatch } from '@/core/vkSetup/vkKeys';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import type { TabKey } from '@/navigation/routes';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { showAlert } from '@/platform/dialogs/alert';
import {
  clearSharedContent,
  getSharedContent,
  type SharedContentItem,
} from '@/platform/sharedContent';
import { runSerially } from '@/platform/store/runSerially';
import { createSharedDraft } from './createSharedDraft';
import { isRepeatedShare, rememberShare } from './repeatedShare';

type Props = { getActiveTab: () => TabKey };

/** Receives what other apps share: texts and pictures become a new draft, VK keys go to the setup wizard. */
export function ShareIntentHandler({ getActiveTab }: Props) {
  const { activeOverlay, openOverlay, leaveOverlays, setPendingDraft, goToTab } =
    useTabNavigation();

  const openKey = useEffectEvent((match: VkKeyMatch) => {
    const open = () => {
      pushSharedKey(match);
      openOverlay('setup', { step: 'community_key', group_id: match.groupId });
    };
    // An open setup wizard handles the key itself.
    if (activeOverlay === 'setup') open();
    else leaveOverlays(open);
  });

  const openDraft = useEffectEvent((draft: CreativityDraft) =>
    leaveOverlays(() => {
      // The garage asks before this draft replaces another one.
      setPendingDraft(draft);
      if (getActiveTab() !== 'garage') goToTab('garage');
    }),
  );

  useEffect(() => {
    const session = captureAccountSession();
    async function handleShare(isStart: boolean) {
      // Signed out meanwhile: the next account receives it.
      if (!isAccountSessionCurrent(session)) return;
      const items = await getSharedContent();
      if (items.length === 0) return;
      if (isStart && (await isRepeatedShare(items))) {
        clearSharedContent();
        toast.info('Этим вы уже делились. Чтобы начать новый пост, поделитесь ещё раз');
        return;
      }
      const text = joinTexts(items);
      const route = routeSharedText(text);
      const draft = route.kind === 'draft' ? await createSharedDraft(text, items) : undefined;
      if (!isAccountSessionCurrent(session)) return;
      clearSharedContent();
      void rememberShare(items);
      if (route.kind === 'key') openKey(route.match);
      else if (route.kind !== 'draft') showKeyHint(route.kind);
      else if (draft) openDraft(draft);
    }
    // After a failure the shared content is kept, and the next return to the app retries it.
    const queueShare = (isStart: boolean) =>
      void runSerially('shares', () => handleShare(isStart)).catch((error: Error) => {
        console.warn('Share not taken:', error.message);
        toast.error('Не удалось открыть то, чем вы поделились');
      });

    queueShare(true);
    const returning = AppState.addEventListener('change', (state) => {
      if (state === 'active') queueShare(false);
    });
    return () => returning.remove();
  }, []);

  return null;
}

const joinTexts = (items: SharedContentItem[]) =>
  items.flatMap(({ text, weblink }) => text || weblink || []).join('\n');

export const MANUAL_KEY_SHARED_TEXT =
  'Ключ сообщества вставьте в Настройки → Сообщества VK → нужное сообщество → Ключ сообщества. Личную страницу подключайте кнопкой «Войти через ВКонтакте».';
export const LEGACY_KEY_SHARED_TITLE = 'Личные ключи больше не вставляются';
export const LEGACY_KEY_SHARED_TEXT =
  'Войдите кнопкой «Войти через ВКонтакте»: в мастере подключения или в Настройки → Вход ВКонтакте.';

/** Says where a shared key belongs that can't be taken as it is. */
export function showKeyHint(kind: 'manual_key' | 'legacy_user_key'): void {
  if (kind === 'manual_key') showAlert('Добавление ключа сообщества', MANUAL_KEY_SHARED_TEXT);
  else showAlert(LEGACY_KEY_SHARED_TITLE, LEGACY_KEY_SHARED_TEXT);
}
