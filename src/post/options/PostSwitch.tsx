import { CheckRow } from '@/ui/kit/CheckRow';
import type { OptionsEnv } from './OptionProps';
import { postSwitches, type SwitchKey } from './optionDefinitions';

type Props = {
  option: SwitchKey;
  isOn: boolean;
  /** Of the garage that the post is in, if any. */
  env?: OptionsEnv;
  onChange: (isOn: boolean) => void;
  disabled?: boolean;
  showSeparator?: boolean;
};

/** One of the `postSwitches`, with the same name, help and question in every editor. */
export function PostSwitch({ option, isOn, env, onChange, disabled, showSeparator }: Props) {
  const { label, topic, confirm } = postSwitches[option];
  const turnOn = () => onChange(true);
  return (
    <CheckRow
      label={label}
      topic={topic}
      checked={isOn}
      disabled={disabled}
      showSeparator={showSeparator}
      onToggle={() => {
        if (isOn) onChange(false);
        else if (confirm) confirm(turnOn, env);
        else turnOn();
      }}
    />
  );
}
