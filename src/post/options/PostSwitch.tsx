import { CheckRow } from '@/ui/kit/CheckRow';
import { type PostOption, postSwitches } from './postSwitches';

type Props = {
  option: PostOption;
  isOn: boolean;
  onChange: (isOn: boolean) => void;
  disabled?: boolean;
};

/** One of the `postSwitches`, with the same name, help and question in every editor. */
export function PostSwitch({ option, isOn, onChange, disabled }: Props) {
  const { label, topic, confirm } = postSwitches[option];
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
