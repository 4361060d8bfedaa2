import { StyleSheet, View } from 'react-native';
import { HelpBeacon } from '@/ui/help/HelpBeacon';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

/** The way past the VK login for those who were invited to a team. */
export function EditorEntry({ onPress }: { onPress: () => void }) {
  return (
    <View>
      <View style={styles.line}>
        <AppLink title="Вход для редакторов" onPress={onPress} />
        <HelpBeacon topic="team_invite" />
      </View>
      <AppText variant="note" tone="sub">
        Вас пригласили в чужую команду — свой ВКонтакте подключать не нужно
      </AppText>
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm, minHeight: 44 },
});
