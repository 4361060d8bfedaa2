import { PostSwitch } from '@/post/options/PostSwitch';

type Switches = { isClosed: boolean; isSigned: boolean };

type Props = {
  fields: Switches;
  disabled: boolean;
  onChange: (change: Partial<Switches>) => void;
};

/** What a community decides for each post on its wall: whether readers may comment, and who has signed it. */
export function WallSwitches({ fields, disabled, onChange }: Props) {
  return (
    <>
      <PostSwitch
        option="closeComments"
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
