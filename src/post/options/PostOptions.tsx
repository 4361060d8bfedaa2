/*
 * Turns a list of option names into rows, in the order of the list. Options that the environment
 * doesn't offer are dropped, and for a story so are those outside `storyOptions`. Switches are
 * drawn from their definitions, the others from the nodes in `rows`.
 */
import { Fragment, type ReactNode } from 'react';
import { toast } from '@/core/toast';
import type { OptionProps } from './OptionProps';
import {
  isOffered,
  isSwitch,
  type OwnOption,
  type PostOption,
  postSwitches,
  type SwitchKey,
  storyOptions,
} from './optionDefinitions';
import { PostSwitch } from './PostSwitch';

type Props = OptionProps & {
  /**
   * Also sets the order on the screen. Each name may occur once, as it is the key of its row.
   */
  options: readonly PostOption[];
  /** The rows that differ between the editors. */
  rows: Partial<Record<OwnOption, ReactNode>>;
};

/** The options of a post, in the composer and in the editor of a stored post. */
export function PostOptions({ options, rows, ...props }: Props) {
  const { post, env } = props;
  return options
    .filter((option) => isOffered(option, env))
    .filter((option) => !post.story_only || storyOptions.includes(option))
    .map((option) =>
      isSwitch(option) ? (
        <SwitchOption key={option} option={option} {...props} />
      ) : (
        <Fragment key={option}>{rows[option]}</Fragment>
      ),
    );
}

function SwitchOption({ option, ...props }: OptionProps & { option: SwitchKey }) {
  const { isOn: readIsOn, refuse, Form } = postSwitches[option];
  // A definition can work out the state itself; otherwise only `true` is on, so a missing or null
  // field is off.
  const isOn = readIsOn ? readIsOn(props.post, props.env) : props.post[option] === true;

  function change(next: boolean) {
    // Asked only when switching on, so an option can be switched off whatever the post contains. A
    // refusal is shown as a message and the post isn't changed.
    const refusal = next && refuse?.(props.post);
    if (refusal) toast.info(refusal);
    else props.onChange({ [option]: next });
  }

  return (
    <>
      <PostSwitch
        option={option}
        isOn={isOn}
        env={props.env}
        showSeparator={!isOn || !Form}
        onChange={change}
      />
      {isOn && Form && <Form {...props} />}
    </>
  );
}
