import { StyleSheet, View } from 'react-native';
import { useCommunityKeyPrompt } from '@/connect/key/useCommunityKeyPrompt';
import { useOnlineSwitch } from '@/messages/data/onlineStatus';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { ToggleSwitch } from '@/ui/kit/ToggleSwitch';
import { Spacing } from '@/ui/tokens';

/** Switches the community's "online" status, which promises quick replies to its messages. */
export function OnlineSwitch({ groupId }: { groupId: string }) {
  const { value, toggle, error, retry } = useOnlineSwitch(groupId, useCommunityKeyPrompt());
  if (error) {
    return (
      <AppLink
        title="Онлайн? Узнать"
        accessibilityLabel={`${error}. Повторить`}
        variant="note"
        onPress={retry}
        style={styles.unknown}
      />
    );
  }
  return (
    <View style={styles.row}>
      <AppText variant="note" tone="sub">
        Онлайн
      </AppText>
      <ToggleSwitch
        value={value}
        onValueChange={(enable) => void toggle(enable)}
        accessibilityLabel="Сообщество онлайн"
      />
    </View>
  );
}

const styles = StyleSheet.create({
  unknown: { marginRight: Spacing.xs },
  row: { flexDirection: 'row', alignItems: 'center', gap: Spacing.xs, marginRight: Spacing.xs },
});
