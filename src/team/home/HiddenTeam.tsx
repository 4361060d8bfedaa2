/*
 * Stands in for a team's pages while its data is hidden, and offers to check the access again.
 * Going back doesn't close anything at once: it only opens a question, and onClose is called from
 * the destructive answer alone, because closing gives up unsaved changes.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { TeamHint } from '@/team/kit/TeamHint';
import { TeamSection } from '@/team/kit/TeamSection';
import { TeamShell } from '@/team/kit/TeamShell';
import { TeamTextAction } from '@/team/kit/TeamTextAction';
import { teamStyles } from '@/team/kit/teamStyles';
import { AppButton } from '@/ui/kit/AppButton';

type Props = { validating: boolean; onVerify: () => void; onClose: () => void };

/** Covers an open team until the service has confirmed that the user may still see it. */
export function HiddenTeam({ validating, onVerify, onClose }: Props) {
  // Set by the back button and cleared by the answer to stay. The question is added above the
  // notice, so the button for another check remains usable while it is open.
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
