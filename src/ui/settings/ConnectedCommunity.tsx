import { type ReactNode, useState } from 'react';
import { findCommunity } from '@/core/community/communityIds';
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
  const isConnected = findCommunity(settings.data?.groups, gid) !== undefined;
  // An open page stays when another device disconnects the community: it may hold unsaved changes.
  const [isOpened, setIsOpened] = useState(isConnected);
  if (isConnected && !isOpened) setIsOpened(true);
  // The phone's copy of the settings can be older than the connection.
  const [isKnown, setIsKnown] = useState(false);
  if (!isKnown && isFromService(settings)) setIsKnown(true);
  if (isOpened || !isKnown) return children;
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
