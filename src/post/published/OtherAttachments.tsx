import type { LucideIcon } from 'lucide-react-native';
import ChartColumn from 'lucide-react-native/icons/chart-column';
import Link from 'lucide-react-native/icons/link';
import Music from 'lucide-react-native/icons/music';
import Paperclip from 'lucide-react-native/icons/paperclip';
import ShoppingBag from 'lucide-react-native/icons/shopping-bag';
import { StyleSheet, View } from 'react-native';
import type { VkAttachment } from '@/records/vk/vk';
import { AppIcon } from '@/ui/kit/AppIcon';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

type Fields = { title?: unknown; question?: unknown };

const KINDS: Record<string, { icon: LucideIcon; name: string }> = {
  link: { icon: Link, name: 'Ссылка' },
  poll: { icon: ChartColumn, name: 'Опрос' },
  doc: { icon: Paperclip, name: 'Документ' },
  audio: { icon: Music, name: 'Аудио' },
  market: { icon: ShoppingBag, name: 'Товар' },
};

/** One line for each thing that a post carries besides pictures, so that no post looks empty. */
export function OtherAttachments({ attachments }: { attachments: VkAttachment[] }) {
  const lines = attachments.flatMap((attachment) => {
    const kind = KINDS[attachment.type];
    if (!kind) return [];
    const { title, question } = (attachment[attachment.type] ?? {}) as Fields;
    const name = [question, title].find((text) => typeof text === 'string' && text !== '');
    return { ...kind, text: name ? `${kind.name}: ${name}` : kind.name };
  });
  return lines.map(({ icon, text }, index) => (
    // biome-ignore lint/suspicious/noArrayIndexKey: a recycled card keeps its lines and changes their texts.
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
