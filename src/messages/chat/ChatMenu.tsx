import Ban from 'lucide-react-native/icons/ban';
import EllipsisVertical from 'lucide-react-native/icons/ellipsis-vertical';
import Paperclip from 'lucide-react-native/icons/paperclip';
import Search from 'lucide-react-native/icons/search';
import Star from 'lucide-react-native/icons/star';
import Trash from 'lucide-react-native/icons/trash-2';
import User from 'lucide-react-native/icons/user';
import { useState } from 'react';
import { IconButton } from '@/ui/kit/IconButton';
import { MenuSheet } from '@/ui/sheets/MenuSheet';

type Props = {
  /** A group chat has no person behind it. */
  isGroup: boolean;
  isImportant: boolean;
  /** Its history is being deleted. */
  isClearing: boolean;
  onMarkImportant: (isImportant: boolean) => void;
  onShowAttachments: () => void;
  onShowSearch: () => void;
  onClearHistory: () => void;
  /** Asks for a confirmation first. */
  onBlock: () => void;
  onOpenPeer: () => void;
};

/** What can be done with the conversation that is open. */
export function ChatMenu({
  isGroup,
  isImportant,
  isClearing,
  onMarkImportant,
  onShowAttachments,
  onShowSearch,
  onClearHistory,
  onBlock,
  onOpenPeer,
}: Props) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <IconButton
        icon={EllipsisVertical}
        label="Действия с диалогом"
        onPress={() => setIsOpen(true)}
      />
      <MenuSheet
        value={isOpen || null}
        actions={() => [
          {
            label: isImportant ? 'Снять важность' : 'Отметить как важный',
            icon: Star,
            onPress: () => onMarkImportant(!isImportant),
          },
          { label: 'Показать вложения', icon: Paperclip, onPress: onShowAttachments },
          { label: 'Поиск по диалогу', icon: Search, onPress: onShowSearch },
          {
            label: 'Очистить историю',
            icon: Trash,
            isDestructive: true,
            disabled: isClearing,
            question: {
              title: 'Очистить историю',
              message: `Вся переписка${isGroup ? '' : ' с этим пользователем'} будет удалена. Это действие нельзя отменить.`,
              yes: 'Очистить',
            },
            onPress: onClearHistory,
          },
          ...(isGroup
            ? []
            : [
                {
                  label: 'Заблокировать пользователя',
                  icon: Ban,
                  isDestructive: true,
                  onPress: onBlock,
                },
                { label: 'Ссылка на профиль', icon: User, onPress: onOpenPeer },
              ]),
        ]}
        onClose={() => setIsOpen(false)}
      />
    </>
  );
}
