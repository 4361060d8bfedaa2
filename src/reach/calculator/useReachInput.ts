import { useState } from 'react';
import type { ReachAutoData } from '@/records/reach';
import type { ReachInput } from '../model/calculateReach';

/** What the user has chosen in the calculator. */
export type ChosenInput = Omit<ReachInput, 'baseReach' | 'isVideoFormat'> & {
  /** Empty means the community's own figure. */
  typedBase: string;
};

/** The calculator's fields. They begin with the community's own figures, and again when those change. */
export function useReachInput(groupId: string | null, autoData: ReachAutoData | undefined) {
  const [chosen, setChosen] = useState<ChosenInput>({
    typedBase: '',
    formatKey: 'text',
    trendKey: 'stable',
    regularityKey: 'normal',
    reputationKey: 'normal',
    enabledPenalties: [],
    enabledBonuses: [],
    publishHour: 19,
  });
  const change = (changes: Partial<ChosenInput>) => setChosen({ ...chosen, ...changes });

  const [applied, setApplied] = useState('');
  const latest = autoData && [groupId, autoData.base_reach, autoData.trend_key].join();
  if (latest && latest !== applied) {
    setApplied(latest);
    change({
      typedBase: '',
      trendKey: autoData.trend_key || chosen.trendKey,
      regularityKey: autoData.regularity_key || chosen.regularityKey,
      reputationKey: autoData.reputation_key || chosen.reputationKey,
    });
  }
  return { chosen, change };
}
