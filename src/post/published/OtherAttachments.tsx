import { StyleSheet, View } from 'react-native';
import { attachmentKinds, unknownKind } from '@/post/attachmentKinds';
import type { VkAttachment } from '@/records/vk/vk';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

type Fields = { title?: unknown; question?: unknown };

/** One line for each attachment that isn't a photo or video. */
export function OtherAttachments({ attachments }: { attachments: VkAttachment[] }) {
  const lines = attachments.flatMap((attachment) => {
    if (attachment.photo || attachment.video) return [];
    const kind = attachmentKinds[attachment.type] ?? unknownKind;
    const { title, question } = (attachment[attachment.type] ?? {}) as Fields;
    const name = [question, title].find((text) => typeof text === 'string' && text !== '');
    return { icon: kind.icon, text: name ? `${kind.name}: ${name}` : kind.name };
  });
  return lines.map(({ icon, text }, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: with index keys a recycled card reuses its lines.
    <View key={index} style={styles.line}>
      <AppIcon icon={icon} size={16} />
      <AppText variant="note" tone="sub" numberOfLines={2} style={styles.text}>
        {text}
      </AppText>
    </View>
  ));
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: Spacing.sm },
  text: { flex: 1 },
});
