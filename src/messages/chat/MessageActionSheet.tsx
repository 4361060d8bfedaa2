import Copy from 'lucide-react-native/icons/copy';
import Pen from 'lucide-react-native/icons/pen';
import Warehouse from 'lucide-react-native/icons/warehouse';
import { toast } from '@/core/toast';
import { writeClipboard } from '@/platform/clipboard';
import type { VkMessage } from '@/records/vk/vk';
import { MenuSheet } from '@/ui/sheets/MenuSheet';
import { extractMessageContent } from '../bubble/extractMessageContent';

type Props = {
  message: VkMessage | null;
  onToGarage: (message: VkMessage) => void;
  onToCreativity: (message: VkMessage) => void;
  onClose: () => void;
};

/** What can be done with one message. */
export function MessageActionSheet({ message, onToGarage, onToCreativity, onClose }: Props) {
  return (
    <MenuSheet
      value={message}
      actions={(shown) => [
        { label: 'В Гараж', icon: Warehouse, onPress: () => onToGarage(shown) },
        { label: 'В Креатив', icon: Pen, onPress: () => onToCreativity(shown) },
        { label: 'Копировать текст', icon: Copy, onPress: () => void copy(shown) },
      ]}
      onClose={onClose}
    />
  );
}

async function copy(message: VkMessage) {
  try {
    await writeClipboard(extractMessageContent(message).text);
    toast.success('Скопировано');
  } catch {
    toast.error('Не удалось скопировать');
  }
}
