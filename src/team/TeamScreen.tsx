import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppButton } from '@/ui/kit/AppButton';
import { BackHandlerScope } from '@/ui/layout/BackHandlerScope';
import { useTeamApi } from './data/useTeamApi';
import { TeamPrivacyContext } from './data/useTeamPrivacy';
import { TeamList } from './home/TeamList';
import { useOpenTeam } from './home/useOpenTeam';
import { TeamHint } from './kit/TeamHint';
import { TeamSection } from './kit/TeamSection';
import { TeamShell } from './kit/TeamShell';
import { TeamTextAction } from './kit/TeamTextAction';
import { teamStyles } from './kit/teamStyles';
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

type HiddenTeamProps = { validating: boolean; onVerify: () => void; onClose: () => void };

/** Covers an open team until the service has confirmed that the user may still see it. */
function HiddenTeam({ validating, onVerify, onClose }: HiddenTeamProps) {
  const [isAsking, setIsAsking] = useState(false);
  return (
    <TeamShell title="Проверяем доступ" onBack={() => setIsAsking(true)}>
      {isAsking && (
        <TeamSection title="Закрыть без сохранения?">
          <TeamHint>Несохранённые изменения пропадут.</TeamHint>
          <TeamTextAction title="Остаться" onPress={() => setIsAsking(false)} />
          <TeamTextAction destructive title="Закрыть без сохранения" onPress={onClose} />
        </TeamSection>
      )}
      <TeamSection title="Данные команды скрыты">
        <TeamHint>
          Проверяем, что доступ к команде у вас остался. Пока данные команды скрыты — несохранённые
          изменения никуда не делись.
        </TeamHint>
      </TeamSection>
      <View style={teamStyles.action}>
        <AppButton title="Проверить ещё раз" onPress={onVerify} loading={validating} />
      </View>
    </TeamShell>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 }, hidden: { display: 'none' } });
