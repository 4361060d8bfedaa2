import { PostSwitch } from '@/post/options/PostSwitch';
import { CheckRow } from '@/ui/kit/CheckRow';

type Switches = { isClosed: boolean; isSigned: boolean };

type Props = {
  fields: Switches;
  disabled: boolean;
  /** The post on the wall names its author: until that is saved otherwise, the signature means his name. */
  hasSigner?: boolean;
  onChange: (change: Partial<Switches>) => void;
};

/** Whether comments are closed and whether the post names its author. */
export function WallSwitches({ fields, disabled, hasSigner, onChange }: Props) {
  return (
    <>
      <PostSwitch
        option="close_comments"
        isOn={fields.isClosed}
        disabled={disabled}
        onChange={(isClosed) => onChange({ isClosed })}
      />
      {hasSigner ? (
        <CheckRow
          label="Подпись автора"
          checked={fields.isSigned}
          disabled={disabled}
          onToggle={() => onChange({ isSigned: !fields.isSigned })}
        />
      ) : (
        <PostSwitch
          option="signed"
          isOn={fields.isSigned}
          disabled={disabled}
          onChange={(isSigned) => onChange({ isSigned })}
        />
      )}
    </>
  );
}
