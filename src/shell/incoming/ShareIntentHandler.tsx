import { useEffect, useEffectEvent, useState } from 'react';
import { AppState } from 'react-native';
import { logFailure } from '@/core/errors/localLog';
import { captureAccountSession, isAccountSessionCurrent } from '@/core/session/accountSession';
import { toast } from '@/core/toast';
import { joinSharedTexts, routeSharedText } from '@/core/vkSetup/routeSharedText';
import { pushSharedKey } from '@/core/vkSetup/sharedKeys';
import { showKeyHint } from '@/core/vkSetup/showKeyHint';
import type { VkKeyMatch } from '@/core/vkSetup/vkKeys';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import type { TabKey } from '@/navigation/routes';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { hashText } from '@/platform/hashText';
import {
  clearSharedContent,
  getSharedContent,
  type SharedContentItem,
} from '@/platform/sharedContent';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { runSerially } from '@/platform/store/runSerially';
import { createSharedDraft } from './createSharedDraft';

/** How long a share that was taken before is offered again. */
const OFFER_MS = 10_000;

type Props = { getActiveTab: () => TabKey };

/** Receives what other apps share: texts and pictures become a new draft, VK keys go to the setup wizard. */
export function ShareIntentHandler({ getActiveTab }: Props) {
  const { activeOverlay, openOverlay, leaveOverlays, setPendingDraft, goToTab } =
    useTabNavigation();

  // Passed on once the wizard is there: one that was just closing would take the key with it.
  const [openedKey, setOpenedKey] = useState<VkKeyMatch>();
  useEffect(() => {
    if (openedKey) pushSharedKey(openedKey);
  }, [openedKey]);

  const openKey = useEffectEvent((match: VkKeyMatch) => {
    const open = () => {
      openOverlay('setup', { step: 'community_key', group_id: match.groupId });
      setOpenedKey(match);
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
    let isOffered = false;
    /** The shared files must stay until the user has had time to accept. */
    function offerAgain(items: SharedContentItem[]) {
      if (isOffered) return;
      isOffered = true;
      const action = { label: 'Начать пост', onPress: () => queueShare('accepted') };
      toast.info('Этим вы уже делились. Нужен ещё один пост?', action, OFFER_MS);
      setTimeout(() => {
        if (isOffered) clearSharedContent(items);
        isOffered = false;
      }, OFFER_MS);
    }
    async function handleShare(reason: 'start' | 'return' | 'accepted') {
      // Signed out meanwhile: the next account receives it.
      if (!isAccountSessionCurrent(session)) return;
      const items = await getSharedContent();
      if (items.length === 0) return;
      const mayBeRepeated = reason === 'start' || (reason === 'return' && isOffered);
      if (mayBeRepeated && (await isRepeatedShare(items))) return offerAgain(items);
      isOffered = false;
      const text = joinSharedTexts(items);
      const route = routeSharedText(text);
      const draft = route.kind === 'draft' ? await createSharedDraft(text, items) : undefined;
      if (!isAccountSessionCurrent(session)) return;
      clearSharedContent(items);
      void rememberShare(items);
      if (route.kind === 'key') openKey(route.match);
      else if (route.kind !== 'draft') showKeyHint(route.kind);
      else if (draft) openDraft(draft);
    }
    // After a failure the shared content is kept, and the next return to the app retries it.
    const queueShare = (reason: Parameters<typeof handleShare>[0]) =>
      void runSerially('shares', () => handleShare(reason)).catch((error: Error) => {
        logFailure('Share not taken:', error);
        toast.error('Не удалось открыть то, чем вы поделились');
      });

    queueShare('start');
    const returning = AppState.addEventListener('change', (state) => {
      if (state === 'active') queueShare('return');
    });
    return () => returning.remove();
  }, []);

  return null;
}

const STORAGE_KEY = 'last_share';

const hashShare = (items: SharedContentItem[]) =>
  hashText(JSON.stringify(items.map(({ source }) => source)));

/**
 * When Android restarts the app from the list of recent apps, it delivers the share that once started it
 * again.
 */
async function isRepeatedShare(items: SharedContentItem[]): Promise<boolean> {
  try {
    return (await getDeviceItem(STORAGE_KEY)) === (await hashShare(items));
  } catch {
    return false;
  }
}

async function rememberShare(items: SharedContentItem[]): Promise<void> {
  try {
    await setDeviceItem(STORAGE_KEY, await hashShare(items));
  } catch (error) {
    logFailure('Share not remembered:', error);
  }
}
