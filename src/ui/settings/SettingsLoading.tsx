import { useSettings } from '@/core/settings/settings';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { useQueryProblem } from '@/ui/list/useQueryProblem';
import { ListSkeleton } from '@/ui/skeletons/ListSkeleton';

/** For a screen that needs the settings: a skeleton until they are there, or why they can't be loaded. */
export function SettingsLoading() {
  const { problem, retry } = useQueryProblem(useSettings({ snapshot: true }));
  return problem === null ? <ListSkeleton /> : <ErrorBanner message={problem} onRetry={retry} />;
}
