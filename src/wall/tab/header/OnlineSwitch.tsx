import { StyleSheet, View } from 'react-native';
import { useCommunityKeyPrompt } from '@/connect/key/useCommunityKeyPrompt';
import { hasCommunityToken } from '@/core/api/vkProxy';
import { tellError } from '@/core/errors/tellError';
import { useSettings } from '@/core/settings/settings';
import { useOnlineStatus, useToggleOnline } from '@/messages/data/onlineStatus';
import { AppText } from '@/ui/kit/AppText';
import { ToggleSwitch } from '@/ui/kit/ToggleSwitch';
import { Spacing } from '@/ui/tokens';

/** Whether readers see that the community answers its messages at once. */
export function OnlineSwitch({ groupId }: { groupId: string }) {
  const { data: settings } = useSettings({ snapshot: true });
  const askForKey = useCommunityKeyPrompt();
  const { data: isOnline = false } = useOnlineStatus(groupId, hasCommunityToken(settings, groupId));
  const { mutateAsync, isPending, variables } = useToggleOnline();
  // Another community's switch is none of this one's business.
  const isChanging = isPending && variables.groupId === groupId;

  async function toggle(enable: boolean) {
    if (isChanging || askForKey(groupId, '«Онлайн»')) return;
    try {
      await mutateAsync({ groupId, enable });
    } catch (error) {
      tellError(error);
    }
  }

  return (
    <View style={styles.row}>
      <AppText variant="note" tone="sub">
        Онлайн
      </AppText>
      <ToggleSwitch
        value={isChanging ? variables.enable : isOnline}
        onValueChange={(enable) => void toggle(enable)}
        accessibilityLabel="Сообщество онлайн"
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs },
});
