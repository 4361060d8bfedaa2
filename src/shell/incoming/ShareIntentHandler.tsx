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
import {
  clearSharedContent,
  getSharedContent,
  type SharedContentItem,
} from '@/platform/sharedContent';
import { runSerially } from '@/platform/store/runSerially';
import { draftOfShare } from './draftOfShare';
import { isRepeatedShare, rememberShare } from './repeatedShare';
import { showKeyHint } from './showKeyHint';

type Props = { getActiveTab: () => TabKey };

/** Takes in what other apps share: posts and pictures as a new draft, VK keys for the connection. */
export function ShareIntentHandler({ getActiveTab }: Props) {
  const { activeOverlay, openOverlay, leaveOverlays, setPendingDraft, goToTab } =
    useTabNavigation();

  const openKey = useEffectEvent((match: VkKeyMatch) => {
    const open = () => {
      pushSharedKey(match);
      openOverlay('setup', { step: 'community_key', group_id: match.groupId });
    };
    // The connection itself takes the key where it stands.
    if (activeOverlay === 'setup') open();
    else leaveOverlays(open);
  });

  const openDraft = useEffectEvent((draft: CreativityDraft) =>
    leaveOverlays(() => {
      // The garage asks before the draft takes the place of another.
      setPendingDraft(draft);
      if (getActiveTab() !== 'garage') goToTab('garage');
    }),
  );

  useEffect(() => {
    const session = captureAccountSession();
    async function take(isStart: boolean) {
      // Left in place for the account that comes next.
      if (!isAccountSessionCurrent(session)) return;
      const items = await getSharedContent();
      if (items.length === 0) return;
      if (isStart && (await isRepeatedShare(items))) {
        clearSharedContent();
        toast.info('Этим вы уже делились. Чтобы начать новый пост, поделитесь ещё раз');
        return;
      }
      const text = textOf(items);
      const route = routeSharedText(text);
      const draft = route.kind === 'draft' ? await draftOfShare(text, items) : undefined;
      if (!isAccountSessionCurrent(session)) return;
      clearSharedContent();
      void rememberShare(items);
      if (route.kind === 'key') openKey(route.match);
      else if (route.kind !== 'draft') showKeyHint(route.kind);
      else if (draft) openDraft(draft);
    }
    // What could not be taken stays in place until the app is opened again.
    const takeInTurn = (isStart: boolean) =>
      void runSerially('shares', () => take(isStart)).catch((error: Error) => {
        console.warn('Share not taken:', error.message);
        toast.error('Не удалось открыть то, чем вы поделились');
      });

    takeInTurn(true);
    const returning = AppState.addEventListener('change', (state) => {
      if (state === 'active') takeInTurn(false);
    });
    return () => returning.remove();
  }, []);

  return null;
}

const textOf = (items: SharedContentItem[]) =>
  items.flatMap(({ text, weblink }) => text || weblink || []).join('\n');
