/*
 * Connects one long-lived list of links to React. Hooks supply the communities, settings and
 * requests; effects hand them to the list, which calls back through its host to send, parse or
 * navigate. The host is set in a layout effect, so it is in place before the ordinary effects
 * restore the list or move its links.
 */
import { useEffect, useLayoutEffect, useState } from 'react';
import { Keyboard } from 'react-native';
import { linkUsed } from '@/composer/save/usedLinks';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/communityIds';
import { useSettings } from '@/core/settings/settings';
import { toast } from '@/core/toast';
import { missingConnection } from '@/core/vkSetup/setupStatus';
import { accountDraftStore } from '@/drafts/draftStore';
import { publishPost } from '@/garage/data/writes/publishPost';
import { useCreatePost } from '@/garage/data/writes/useCreatePost';
import { useTabNavigation } from '@/navigation/TabNavigationContext';
import { useShowSettings } from '@/navigation/useShowSettings';
import { isHomeInFront } from '../isHomeInFront';
import { createLinkList } from './createLinkList';
import { homeCommunityChosen } from './homeCommunityChosen';
import { useParseTelegram, useParseVk } from './parsedPost';

/** After this time the keyboard is closed, which opens with the composer and would hide the new post. */
const KEYBOARD_MS = 400;

/** The list of links for this screen and account. */
export function useLinkList() {
  const { data: settings } = useSettings({ snapshot: true });
  const { activeGroup, groups, refusedId } = useActiveGroup();
  const navigation = useTabNavigation();
  const showSettings = useShowSettings();
  const { mutateAsync: parseVk } = useParseVk();
  const { mutateAsync: parseTelegram } = useParseTelegram();
  // Kept in state so that later renders reuse the same list; a new one would lose track of what is
  // being sent.
  const [list] = useState(() => createLinkList(accountDraftStore('home_links')));
  const { mutateAsync: createPost } = useCreatePost((body) => {
    // The community may have been given its number since the link was entered.
    const channels = body.channels.map((channel) => ({
      ...channel,
      target_id: findCommunity(groups, channel.target_id)?.group_id ?? channel.target_id,
    }));
    // The signal is asked for at each post, so the request gets the one that the list holds at
    // that moment.
    return publishPost({ ...body, channels }, undefined, list.getSendingSignal());
  });

  // Settings that haven't loaded can't tell which step is missing, so they are checked first. A
  // missing step opens the setup at that step.
  function askForCommunity() {
    if (!settings) return toast.info('Сообщества ещё загружаются. Нажмите ещё раз');
    const step = missingConnection(settings);
    if (!step) return toast.error('Нет активной группы');
    toast.info(
      step === 'personal_key' ? 'Сначала войдите через ВКонтакте' : 'Сначала добавьте сообщество',
    );
    navigation.openOverlay('setup', { step });
  }

  // Has no dependency list on purpose: the host is replaced after each render, so the list doesn't
  // call functions that hold old groups or navigation.
  useLayoutEffect(() => {
    list.setHost({
      community: activeGroup,
      isConnected: ({ group_id }) => findCommunity(groups, group_id) !== undefined,
      createPost,
      parse: { vk: parseVk, telegram: parseTelegram },
      askForCommunity,
      isInFront: isHomeInFront(navigation),
      // The draft is set before the tab changes, so it is already waiting when the garage opens.
      openComposer(draft) {
        navigation.setPendingDraft(draft);
        navigation.goToTab('garage');
        setTimeout(() => Keyboard.dismiss(), KEYBOARD_MS);
      },
      openTelegramSettings: () => showSettings('telegram'),
    });
  });

  const includeSource = settings?.default_include_source ?? false;
  useEffect(() => list.setIncludeSource(includeSource), [list, includeSource]);
  // Nothing moves until both the refused id and a community to replace it are known.
  useEffect(() => {
    if (activeGroup && refusedId) list.moveTo(activeGroup, refusedId);
  }, [list, activeGroup, refusedId]);
  // The restoring isn't awaited, so the listeners are added at once and miss no event while drafts
  // are being read.
  useEffect(() => {
    void list.restore();
    const stops = [linkUsed.listen(list.removeUsed), homeCommunityChosen.listen(list.moveTo)];
    return () => {
      for (const stop of stops) stop();
    };
  }, [list]);

  return list;
}
