import { useEffect } from 'react';
import { GroupChoice } from '@/post/group/GroupChoice';
import type { Composer } from '../draft/createComposer';
import { useTarget } from './useTarget';

export function TargetLine({ composer }: { composer: Composer }) {
  const { target, canChoose } = useTarget(composer);
  const id = target?.group_id;

  // biome-ignore lint/correctness/useExhaustiveDependencies: `id` triggers it when the target has changed.
  useEffect(() => composer.adaptToTarget(), [composer, id]);

  if (!target && !canChoose) return null;
  return (
    <GroupChoice
      groupId={id ?? null}
      name={target?.display_name ?? 'сообщество не выбрано'}
      canChange={canChoose}
      onChange={composer.chooseGroup}
    />
  );
}
