import { type ReactNode, useState } from 'react';
import { findCommunity, isDisconnected } from '@/core/community/communityIds';
import { isFromService, useSettings } from '@/core/settings/settings';
import { useShowSettings } from '@/navigation/useShowSettings';
import { EmptyState } from '@/ui/list/EmptyState';

type Props = {
  gid: string;
  /** The page's title. */
  page: string;
  children: ReactNode;
};

/** Shows a community's page, or why there is none: an older notification can be about one that was disconnected since. */
export function ConnectedCommunity({ gid, page, children }: Props) {
  const settings = useSettings({ snapshot: true });
  const showSettings = useShowSettings();
  const groups = settings.data?.groups ?? [];
  const isConnected = findCommunity(groups, gid) !== undefined;
  const isKnown = isConnected || isDisconnected(groups, gid);
  /**
   * As the service has told: the phone's copy can be older. An open page stays when another device disconnects the
   * community, for it may hold unsaved changes.
   */
  const [wasConnected, setWasConnected] = useState<boolean>();
  if (isKnown && isFromService(settings) && !wasConnected && wasConnected !== isConnected) {
    setWasConnected(isConnected);
  }
  if (wasConnected !== false) return children;
  return (
    <EmptyState
      title="Сообщество не подключено"
      subtitle={`Подключите его в Настройки → Сообщества VK, чтобы открыть «${page}»`}
      action={{
        title: 'Открыть сообщества',
        onPress: () => showSettings('settings', { focus: 'communities' }),
      }}
    />
  );
}
