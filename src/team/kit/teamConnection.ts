import type { TeamCommunity } from '@/records/team';

type Status = NonNullable<TeamCommunity['connection_status']>;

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
  if (!connection_status) return 'Статус доступа неизвестен — напишите в поддержку';
  return (owner ? ownerLabels : editorLabels)[connection_status];
}

/** False for an unknown status too. */
export const canRestoreTeamConnection = ({
  connection_status,
}: Pick<TeamCommunity, 'connection_status'>): boolean =>
  connection_status !== undefined && connection_status !== 'connected';
