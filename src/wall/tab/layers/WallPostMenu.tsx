import ChartColumn from 'lucide-react-native/icons/chart-column';
import Clock from 'lucide-react-native/icons/clock';
import Copy from 'lucide-react-native/icons/copy';
import ExternalLink from 'lucide-react-native/icons/external-link';
import Lock from 'lucide-react-native/icons/lock';
import LockOpen from 'lucide-react-native/icons/lock-open';
import Pencil from 'lucide-react-native/icons/pencil';
import Pin from 'lucide-react-native/icons/pin';
import PinOff from 'lucide-react-native/icons/pin-off';
import TimerOff from 'lucide-react-native/icons/timer-off';
import Trash from 'lucide-react-native/icons/trash-2';
import { toast } from '@/core/toast';
import { writeClipboard } from '@/platform/clipboard';
import type { WallPost } from '@/records/vk/vk';
import { openContentUrl } from '@/text/links/openContentUrl';
import { MenuSheet, type SheetAction } from '@/ui/sheets/MenuSheet';
import { areCommentsClosed, getPostKey, getWallPostUrl, isStillEditable } from '@/vk/wallPost';
import type { CommunityPost } from '../../data/communityPost';
import type { WallDeleteTimer } from '../../data/deleteTimers';
import type { PostWriteName } from '../../data/postWrites';
import { quotePost } from '../quotePost';

type Props = {
  post: CommunityPost | null;
  timer: WallDeleteTimer | undefined;
  onWrite: (post: CommunityPost, write: PostWriteName) => void;
  onStats: (post: CommunityPost) => void;
  onEdit: (post: CommunityPost) => void;
  onSchedule: (post: CommunityPost) => void;
  onCancelTimer: (post: CommunityPost, timer: WallDeleteTimer) => void;
  onClose: () => void;
};

/** The action menu of a published post. */
export function WallPostMenu({ post, onClose, ...on }: Props) {
  return (
    <MenuSheet
      value={post}
      title={quotePost}
      snapPoints={['90%']}
      actions={(shown) => getActions(shown, on)}
      onClose={onClose}
    />
  );
}

function getActions(
  post: CommunityPost,
  { timer, onWrite, onStats, onEdit, onSchedule, onCancelTimer }: Omit<Props, 'post' | 'onClose'>,
): SheetAction[] {
  const isPinned = post.is_pinned === 1;
  const isClosed = areCommentsClosed(post);
  const actions: SheetAction[] = [
    { label: 'Статистика', icon: ChartColumn, onPress: () => onStats(post) },
    {
      label: isPinned ? 'Открепить' : 'Закрепить',
      icon: isPinned ? PinOff : Pin,
      onPress: () => onWrite(post, isPinned ? 'unpin' : 'pin'),
    },
    ...(isStillEditable(post)
      ? [{ label: 'Редактировать', icon: Pencil, onPress: () => onEdit(post) }]
      : []),
    {
      label: 'Посмотреть в VK',
      icon: ExternalLink,
      onPress: () => void openContentUrl(getPostUrl(post)),
    },
    {
      label: isClosed ? 'Включить комментарии' : 'Отключить комментарии',
      icon: isClosed ? LockOpen : Lock,
      onPress: () => onWrite(post, isClosed ? 'openComments' : 'closeComments'),
    },
    { label: 'Скопировать ссылку', icon: Copy, onPress: () => void copyPostUrl(post) },
    {
      label: timer ? 'Изменить таймер удаления' : 'Удалить по таймеру',
      icon: Clock,
      onPress: () => onSchedule(post),
    },
  ];
  if (timer) {
    actions.push({
      label: 'Отменить таймер удаления',
      icon: TimerOff,
      isDestructive: true,
      question: {
        title: 'Отменить таймер удаления?',
        message: 'Запись останется на стене, автоматическое удаление будет отменено.',
        yes: 'Отменить таймер',
      },
      onPress: () => onCancelTimer(post, timer),
    });
  }
  actions.push({
    label: 'Удалить',
    icon: Trash,
    isDestructive: true,
    question: {
      title: 'Удалить запись?',
      message: `${quotePost(post)}\n\nЗапись будет удалена из стены сообщества.`,
      yes: 'Удалить',
    },
    onPress: () => onWrite(post, 'delete'),
  });
  return actions;
}

const getPostUrl = (post: WallPost) => getWallPostUrl(getPostKey(post));

async function copyPostUrl(post: WallPost) {
  try {
    await writeClipboard(getPostUrl(post));
    toast.success('Ссылка скопирована');
  } catch {
    toast.error('Не удалось скопировать ссылку');
  }
}
