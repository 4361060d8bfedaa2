import type { HelpTopic } from '@/ui/help/helpBeacons';
import { confirmAdminSignature } from './confirmAdminSignature';

export type PostOption = 'signed' | 'closeComments' | 'muteNotifications' | 'replacePrevious';

type SwitchOption = {
  label: string;
  topic?: HelpTopic;
  /** Asks for confirmation before it is switched on. */
  confirm?: (onAgreed: () => void) => void;
};

/** The options of a post that are either on or off. */
export const postSwitches: Record<PostOption, SwitchOption> = {
  signed: { label: 'Подпись админа', confirm: confirmAdminSignature },
  closeComments: { label: 'Закрыть комментарии' },
  muteNotifications: { label: 'Без уведомлений', topic: 'post_mute_notifications' },
  replacePrevious: {
    label: 'На стене только последний пост серии',
    topic: 'post_replace_previous',
  },
};
