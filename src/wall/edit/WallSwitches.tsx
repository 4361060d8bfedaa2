import { PostSwitch } from '@/post/options/PostSwitch';

type Switches = { isClosed: boolean; isSigned: boolean };

type Props = {
  fields: Switches;
  disabled: boolean;
  onChange: (change: Partial<Switches>) => void;
};

/** Whether comments are closed and whether the post names its author. */
export function WallSwitches({ fields, disabled, onChange }: Props) {
  return (
    <>
      <PostSwitch
        option="close_comments"
        isOn={fields.isClosed}
        disabled={disabled}
        onChange={(isClosed) => onChange({ isClosed })}
      />
      <PostSwitch
        option="signed"
        isOn={fields.isSigned}
        disabled={disabled}
        onChange={(isSigned) => onChange({ isSigned })}
      />
    </>
  );
}
