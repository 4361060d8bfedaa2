import { getKnown } from '@/records/recordReader';
import type { TeamConnection as Status, TeamCommunity } from '@/records/team';

const WORKS = 'Доступ к ВКонтакте работает';

const ownerLabels: Record<Status, string> = {
  connected: WORKS,
  login_required: 'Войдите во ВКонтакте заново',
  permissions_required: 'Нужна роль редактора или администратора в группе',
  reconnect_required: 'Нужно восстановить доступ: «⋯» → «Восстановить доступ ВК»',
};

const editorLabels: Record<Status, string> = {
  connected: WORKS,
  login_required: 'Владельцу нужно снова войти во ВКонтакте',
  permissions_required: 'Владельцу нужна роль редактора или администратора в группе',
  reconnect_required: 'Владельцу нужно восстановить доступ к ВКонтакте',
};

/** How the owner's VK access to a community is: posts of the team go out through it. */
export function teamConnectionLabel(
  { connection_status }: Pick<TeamCommunity, 'connection_status'>,
  owner = true,
): string {
  const labels = owner ? ownerLabels : editorLabels;
  return getKnown(labels, connection_status) ?? 'Статус доступа неизвестен — напишите в поддержку';
}

/** False for an unknown status too. */
export const canRestoreTeamConnection = ({
  connection_status,
}: Pick<TeamCommunity, 'connection_status'>): boolean =>
  connection_status !== 'connected' && getKnown(ownerLabels, connection_status) !== undefined;
