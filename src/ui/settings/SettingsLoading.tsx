import type { ReactNode } from 'react';
import { useSettings } from '@/core/settings/settings';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { RefreshProblem } from '@/ui/list/RefreshProblem';
import { useQueryProblem } from '@/ui/list/useQueryProblem';
import { ListSkeleton } from '@/ui/skeletons/ListSkeleton';

type Props = {
  skeleton?: ReactNode;
  /** Other content stands beside it, so the problem takes only a line. */
  isInline?: boolean;
};

/** In place of what needs the settings: a skeleton until they are there, or why they can't be loaded. */
export function SettingsLoading({ skeleton = <ListSkeleton />, isInline = false }: Props) {
  const { problem, retry } = useQueryProblem(useSettings({ snapshot: true }));
  if (problem === null) return skeleton;
  if (isInline) return <RefreshProblem text={problem} onRetry={retry} />;
  return <ErrorBanner message={problem} onRetry={retry} />;
}
