/*
 * Shows the community that the post goes to, lets the user pick another one, and makes the
 * composer adapt on mount and after each change of community.
 */
import { type RefObject, useEffect } from 'react';
import { GroupChoice } from '@/post/group/GroupChoice';
import { withTeam } from '@/post/group/withTeam';
import type { BottomSheetHandle } from '@/ui/sheets/AppBottomSheet';
import type { Composer } from '../draft/createComposer';
import { useComposerEnv } from './useComposerEnv';
import { useTarget } from './useTarget';

type Props = { composer: Composer; picker: RefObject<BottomSheetHandle | null> };

export function TargetLine({ composer, picker }: Props) {
  const { target, canChoose } = useTarget(composer);
  const { teamName } = useComposerEnv();
  // `useComposerEnv` can build a new target object on every render, so the effect depends on the
  // id instead.
  const id = target?.group_id;

  // biome-ignore lint/correctness/useExhaustiveDependencies: `id` triggers it when the target has changed.
  useEffect(() => composer.adaptToTarget(), [composer, id]);

  // Stands below the effect, which therefore runs even when no line is drawn.
  if (!target && !canChoose) return null;
  return (
    <GroupChoice
      groupId={id ?? null}
      name={target && withTeam(target.display_name, teamName)}
      picker={picker}
      canChange={canChoose}
      onChange={composer.chooseGroup}
    />
  );
}
