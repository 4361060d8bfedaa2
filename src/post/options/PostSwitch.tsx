import type { HelpTopic } from '@/ui/help/helpBeacons';
import { CheckRow } from '@/ui/kit/CheckRow';
import { confirmAdminSignature } from './confirmAdminSignature';

type Switch = {
  label: string;
  topic?: HelpTopic;
  /** Asked before it is switched on. */
  confirm?: (onAgreed: () => void) => void;
};

const switches = {
  signed: { label: 'Подпись админа', confirm: confirmAdminSignature },
  closeComments: { label: 'Закрыть комментарии' },
  muteNotifications: { label: 'Без уведомлений', topic: 'post_mute_notifications' },
  replacePrevious: {
    label: 'На стене только последний пост серии',
    topic: 'post_replace_previous',
  },
} satisfies Record<string, Switch>;

type Props = {
  option: keyof typeof switches;
  isOn: boolean;
  onChange: (isOn: boolean) => void;
  disabled?: boolean;
};

/** An option of a post that is on or off: the same name, help and question wherever a post is written. */
export function PostSwitch({ option, isOn, onChange, disabled }: Props) {
  const { label, topic, confirm }: Switch = switches[option];
  const turnOn = () => onChange(true);
  return (
    <CheckRow
      label={label}
      topic={topic}
      checked={isOn}
      disabled={disabled}
      onToggle={() => {
        if (isOn) onChange(false);
        else if (confirm) confirm(turnOn);
        else turnOn();
      }}
    />
  );
}
