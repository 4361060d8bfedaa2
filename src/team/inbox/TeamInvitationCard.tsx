/*
 * Shows one invitation with its team, groups and expiry date, and the two answers to it. It holds
 * no state: the answers call back to the parent, which passes busy to disable both while an action
 * runs.
 */
import { StyleSheet, View } from 'react-native';
import { quoteName } from '@/core/community/communityNames';
import type { TeamInvitation } from '@/records/team';
import { isExpired } from '@/team/data/isExpired';
import { formatTeamDate } from '@/team/kit/formatTeamDate';
import { TeamHint } from '@/team/kit/TeamHint';
import { TeamSection } from '@/team/kit/TeamSection';
import { teamStyles } from '@/team/kit/teamStyles';
import { AppButton } from '@/ui/kit/AppButton';
import { AppLink } from '@/ui/kit/AppLink';
import { AppText } from '@/ui/kit/AppText';
import { Spacing } from '@/ui/tokens';

type Props = {
  invitation: TeamInvitation;
  /** The account's address is confirmed, which accepting needs. */
  verified: boolean;
  busy: boolean;
  onAccept: () => void;
  /**
   * Declining stays possible with an unconfirmed address and after the expiry date; those two
   * block accepting only.
   */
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
  // One name takes the singular. Several take the plural, and so does an empty list, where the
  // joined names are an empty string and the word for the team's groups in general fills in.
  const groups = community_names.length === 1 ? 'группу' : 'группы';
  // The team's name appears once: as the section's title, or as a heading inside the row when
  // grouped. Expiry is worked out at render, so the button can outlast it until the next one;
  // TeamInbox checks again on the press.
  return (
    <View>
      <TeamSection title={grouped ? '' : `Приглашение в команду ${quoteName(workspace_name)}`}>
        <View style={[teamStyles.row, styles.texts]}>
          {grouped && <AppText variant="heading">{`Команда ${quoteName(workspace_name)}`}</AppText>}
          <TeamHint>
            {`Вместе с владельцем вы будете вести ${groups} ${community_names.map(quoteName).join(', ') || 'команды'}.`}
          </TeamHint>
          <TeamHint>{`Действует до ${formatTeamDate(expires_at)}.`}</TeamHint>
          {!verified && <TeamHint>Сначала подтвердите почту.</TeamHint>}
        </View>
      </TeamSection>
      <View style={[teamStyles.action, styles.answers]}>
        <View style={styles.accept}>
          <AppButton
            title="Принять"
            onPress={onAccept}
            disabled={busy || !verified || isExpired(invitation)}
          />
        </View>
        <AppLink title="Отклонить" onPress={onDecline} disabled={busy} style={styles.decline} />
      </View>
    </View>
  );
}

/**
 * The accept button starts at a width of 160 and takes the spare room of its line, so it fills the
 * line when the link wraps.
 */
const styles = StyleSheet.create({
  texts: { gap: Spacing.sm },
  // With large letters the second answer moves below the first.
  answers: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: Spacing.lg },
  accept: { flexGrow: 1, flexBasis: 160 },
  decline: { alignSelf: 'center' },
});
