import { ActivityIndicator } from 'react-native';
import { useCommunityKeyPrompt } from '@/connect/key/useCommunityKeyPrompt';
import { AppRow } from '@/ui/kit/AppRow';
import { ToggleSwitch } from '@/ui/kit/ToggleSwitch';
import { RefreshProblem } from '@/ui/list/RefreshProblem';
import { useAppTheme } from '@/ui/ThemeProvider';
import { useOnlineSwitch } from '../data/onlineStatus';
import { useKeepMessagesUnread } from '../data/useKeepMessagesUnread';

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

type MessageToggleRowProps = {
  label: string;
  subtitle?: string;
  value: boolean;
  busy: boolean;
  /** The switch stays in sight while it is busy. */
  retainSwitchWhileBusy?: boolean;
  onChange: (value: boolean) => void;
  error: string | undefined;
  onRetry: () => void;
};

function MessageToggleRow({
  label,
  subtitle,
  value,
  busy,
  retainSwitchWhileBusy = false,
  onChange,
  error,
  onRetry,
}: MessageToggleRowProps) {
  const { ink } = useAppTheme();
  return (
    <>
      <AppRow
        title={label}
        titleLines={0}
        subtitle={subtitle}
        subtitleLines={0}
        right={
          busy && !retainSwitchWhileBusy ? (
            <ActivityIndicator color={ink.accent} accessibilityLabel="Загрузка" />
          ) : (
            <ToggleSwitch
              value={value}
              disabled={busy || error !== undefined}
              onValueChange={onChange}
              accessibilityLabel={label}
            />
          )
        }
      />
      {error && <RefreshProblem text={error} onRetry={onRetry} />}
    </>
  );
}
