import MessageCircle from 'lucide-react-native/icons/message-circle';
import { useSupportStore } from '@/navigation/supportStore';
import { HubRow } from '@/ui/settings/HubRow';

export function SupportRow() {
  const open = useSupportStore((state) => state.open);
  return (
    <HubRow
      icon={MessageCircle}
      title="Поддержка"
      subtitle="Вопрос, баг или идея — ответим на почту"
      onPress={open}
    />
  );
}
