/*
 * Hands one community's rules query to a loader, whose callback passes the rules and their read
 * time to `RulesPage`.
 */
import { GroupRecordLoader } from '@/ui/settings/GroupRecordLoader';
import { useGuardConfig } from './guardConfig';
import { RulesPage } from './RulesPage';

export const RulesTab = ({ gid }: { gid: string }) => (
  <GroupRecordLoader gid={gid} query={useGuardConfig(gid)} what="Правила">
    {(read, readAt) => <RulesPage gid={gid} read={read} readAt={readAt} />}
  </GroupRecordLoader>
);
