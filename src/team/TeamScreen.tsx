import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BackHandlerScope } from '@/ui/layout/BackHandlerScope';
import { useTeamApi } from './data/useTeamApi';
import { TeamPrivacyContext } from './data/useTeamPrivacy';
import { HiddenTeam } from './home/HiddenTeam';
import { TeamList } from './home/TeamList';
import { useOpenTeam } from './home/useOpenTeam';
import { TeamWorkspaceView } from './workspace/TeamWorkspaceView';

type Props = {
  onBack: () => void;
  /** Opens a team's garage for its editor, in place of the team's page. */
  onAccepted?: (workspaceId: string) => Promise<unknown>;
};

/** The teams of the account: invitations, the list, and one team opened in its place. */
export function TeamScreen({ onBack, onAccepted }: Props) {
  const client = useTeamApi();
  const home = useOpenTeam(client);
  const { open, isHidden } = home;
  const [isFormOpened, setIsFormOpened] = useState(false);
  if (!open) {
    return (
      <TeamList
        client={client}
        home={home}
        isFormOpened={isFormOpened}
        onOpenForm={() => setIsFormOpened(true)}
        onBack={onBack}
        onAccepted={onAccepted}
      />
    );
  }
  return (
    <View style={styles.fill}>
      {/* Stays mounted while it is hidden: what was typed must not be lost. */}
      <View
        aria-hidden={isHidden}
        collapsable={false}
        style={isHidden ? styles.hidden : styles.fill}
      >
        <BackHandlerScope active={!isHidden}>
          <TeamPrivacyContext value={!isHidden}>
            <TeamWorkspaceView
              key={`${open.id} ${open.role}`}
              workspace={open}
              onBack={home.closeTeam}
              onDenied={home.loseAccess}
              onUnavailable={home.checkAccess}
            />
          </TeamPrivacyContext>
        </BackHandlerScope>
      </View>
      {isHidden && (
        <HiddenTeam
          validating={home.validating}
          onVerify={() => void home.verify()}
          onClose={home.dropTeam}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 }, hidden: { display: 'none' } });
