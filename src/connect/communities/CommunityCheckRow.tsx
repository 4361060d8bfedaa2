import { Image } from 'expo-image';
import { StyleSheet, View } from 'react-native';
import type { VkEditorGroup } from '@/records/vk/vkConnect';
import { pluralize } from '@/ui/format/formatNumber';
import { AppPress } from '@/ui/kit/AppPress';
import { AppText } from '@/ui/kit/AppText';
import { CheckMark } from '@/ui/kit/CheckMark';
import { Radius, Spacing } from '@/ui/tokens';

type Props = {
  group: VkEditorGroup & { checked: boolean };
  disabled: boolean;
  onToggle: () => void;
};

export function CommunityCheckRow({ group, disabled, onToggle }: Props) {
  const { name, photo_100, members_count, connected, checked } = group;
  const note = connected
    ? 'уже подключено'
    : pluralize(members_count, 'подписчик', 'подписчика', 'подписчиков');
  return (
    <AppPress
      accessibilityRole="checkbox"
      accessibilityLabel={`${name}, ${note}`}
      aria-checked={checked}
      haptic="selection"
      disabled={connected || disabled}
      onPress={onToggle}
      style={styles.row}
    >
      <CheckMark checked={checked} />
      <View style={styles.texts}>
        <AppText variant="row">{name}</AppText>
        <AppText variant="note" tone="sub">
          {note}
        </AppText>
      </View>
      {photo_100 ? <Image source={photo_100} contentFit="cover" style={styles.avatar} /> : null}
    </AppPress>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: Spacing.md,
    paddingVertical: Spacing.md,
  },
  texts: { flex: 1, gap: 2 },
  avatar: { width: 40, height: 40, borderRadius: Radius.full },
});
