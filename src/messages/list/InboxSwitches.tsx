import { useCommunityKeyPrompt } from '@/connect/key/useCommunityKeyPrompt';
import { useOnlineSwitch } from '../data/onlineStatus';
import { useKeepMessagesUnread } from '../data/useKeepMessagesUnread';
import { MessageToggleRow } from './MessageToggleRow';

/** The settings for all messages of a community. */
export function InboxSwitches({ groupId }: { groupId: string }) {
  const online = useOnlineSwitch(groupId, useCommunityKeyPrompt());
  const keepUnread = useKeepMessagesUnread(groupId);
  return (
    <>
      <MessageToggleRow
        label="Сообщество онлайн"
        value={online.value}
        busy={online.isLoading}
        onChange={(enable) => void online.toggle(enable)}
        error={online.error}
        onRetry={online.retry}
      />
      <MessageToggleRow
        label="Закрывать непрочитанным"
        subtitle="Открытые диалоги останутся непрочитанными"
        value={keepUnread.enabled}
        busy={keepUnread.busy}
        retainSwitchWhileBusy
        onChange={keepUnread.setEnabled}
        error={keepUnread.error}
        onRetry={keepUnread.retry}
      />
    </>
  );
}
