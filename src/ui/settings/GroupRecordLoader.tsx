import type { UseQueryResult } from '@tanstack/react-query';
import type { ReactNode } from 'react';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/communityIds';
import { quoteName } from '@/core/community/communityNames';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { SettingsSkeleton } from '@/ui/skeletons/SettingsSkeleton';

type Props<Read> = {
  gid: string;
  /** Of `useGroupRecord`. */
  query: UseQueryResult<Read>;
  /** Names the record in an error, such as "Правила". */
  what: string;
  children: (read: Read, readAt: number) => ReactNode;
};

/** Shows the page of a community's record once it is loaded. */
export function GroupRecordLoader<Read>({ gid, query, what, children }: Props<Read>) {
  const { groups } = useActiveGroup();
  const { data, dataUpdatedAt, error, refetch } = query;
  if (data) return children(data, dataUpdatedAt);
  if (!error) return <SettingsSkeleton />;
  const name = quoteName(findCommunity(groups, gid)?.display_name ?? gid);
  return (
    <ErrorBanner
      message={`${what} ${name} не загрузились. ${extractErrorMessage(error)}`}
      onRetry={() => void refetch()}
    />
  );
}
