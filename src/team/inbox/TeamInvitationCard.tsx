import { View } from 'react-native';
import type { TeamInvitation } from '@/records/team';
import { formatTeamDate } from '@/team/kit/formatTeamDate';
import { TeamHint } from '@/team/kit/TeamHint';
import { TeamSection } from '@/team/kit/TeamSection';
import { TeamTextAction } from '@/team/kit/TeamTextAction';
import { teamStyles } from '@/team/kit/teamStyles';
import { AppButton } from '@/ui/kit/AppButton';
import { AppText } from '@/ui/kit/AppText';
import { isExpired } from './isExpired';

type Props = {
  invitation: TeamInvitation;
  /** The account's address is confirmed, which accepting needs. */
  verified: boolean;
  busy: boolean;
  onAccept: () => void;
  onDecline: () => void;
  /** Stands below a title of the list, and so has none itself. */
  grouped?: boolean;
};

export function TeamInvitationCard({
  invitation,
  verified,
  busy,
  onAccept,
  onDecline,
  grouped = false,
}: Props) {
  const { workspace_name, community_names, expires_at } = invitation;
  const groups = community_names.length === 1 ? 'группу' : 'группы';
  return (
    <View>
      <TeamSection title={grouped ? '' : `Приглашение в команду «${workspace_name}»`}>
        {grouped && (
          <AppText variant="heading" style={teamStyles.row}>
            Команда «{workspace_name}»
          </AppText>
        )}
        <TeamHint>
          Вместе с владельцем вы будете вести {groups} «{community_names.join('», «')}».
        </TeamHint>
        <TeamHint>Действует до {formatTeamDate(expires_at)}.</TeamHint>
        {!verified && <TeamHint>Сначала подтвердите почту.</TeamHint>}
      </TeamSection>
      <View style={teamStyles.action}>
        <AppButton
          title="Принять"
          onPress={onAccept}
          disabled={busy || !verified || isExpired(invitation)}
        />
        <TeamTextAction inline title="Отклонить" onPress={onDecline} disabled={busy} />
      </View>
    </View>
  );
}
