import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/communityIds';
import { quoteName } from '@/core/community/communityNames';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { ErrorBanner } from '@/ui/list/ErrorBanner';
import { SettingsSkeleton } from '@/ui/skeletons/SettingsSkeleton';
import { useGuardConfig } from './guardConfig';
import { RulesPage } from './RulesPage';

export function RulesTab({ gid }: { gid: string }) {
  const { groups } = useActiveGroup();
  const { data, dataUpdatedAt, error, refetch } = useGuardConfig(gid);
  if (data) return <RulesPage gid={gid} read={data} readAt={dataUpdatedAt} />;
  if (!error) return <SettingsSkeleton />;
  const name = quoteName(findCommunity(groups, gid)?.display_name ?? gid);
  return (
    <ErrorBanner
      message={`Правила ${name} не загрузились. ${extractErrorMessage(error)}`}
      onRetry={() => void refetch()}
    />
  );
}
