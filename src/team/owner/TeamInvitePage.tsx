import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useStore } from 'zustand';
import { toggleItem } from '@/core/toggleItem';
import type { TeamCommunity } from '@/records/team';
import type { TeamTask } from '@/team/data/useTeamTask';
import { TeamHint } from '@/team/kit/TeamHint';
import { TeamSection } from '@/team/kit/TeamSection';
import { TeamTextAction } from '@/team/kit/TeamTextAction';
import { teamStyles } from '@/team/kit/teamStyles';
import { LabelledField } from '@/ui/form/LabelledField';
import { AppButton } from '@/ui/kit/AppButton';
import { CheckRow } from '@/ui/kit/CheckRow';
import { type InvitationBody, type InvitationForm, isEmailAddress } from './invitations';

/** The longest address that exists. */
const EMAIL_MAX = 254;

type Props = {
  form: InvitationForm;
  /** Undefined until they are loaded. */
  communities: readonly TeamCommunity[] | undefined;
  /** Shown until then: that they load, or why they don't. */
  communitiesStatus: ReactNode;
  task: TeamTask;
  onSend: (body: InvitationBody) => void;
  onCommunities: () => void;
};

export function TeamInvitePage({
  form,
  communities: loaded,
  communitiesStatus,
  task,
  onSend,
  onCommunities,
}: Props) {
  const { email, grants } = useStore(form.store);
  const { busy, error } = task;
  const communities = loaded ?? [];
  // A ticked community can have left the team since.
  const community_ids = communities.map(({ id }) => id).filter((id) => grants.includes(id));
  const toggle = (id: string) => form.change({ grants: toggleItem(grants, id) });
  return (
    <>
      <TeamSection hint="Редактор сможет писать, править и публиковать посты в отмеченных группах. Приглашение придёт в Гараж редактора, перед приёмом нужно подтвердить почту кодом. Аккаунт в RAZUDE у коллеги уже должен быть.">
        <View style={teamStyles.row}>
          <LabelledField
            label="Почта коллеги в RAZUDE"
            placeholder="Почта коллеги в RAZUDE"
            isLabelShown={false}
            keyboardType="email-address"
            max={EMAIL_MAX}
            value={email}
            onChangeText={(text) => form.change({ email: text })}
          />
        </View>
        <TeamHint>Какие сообщества открыть</TeamHint>
        {communities.map(({ id, name }) => (
          <CheckRow
            key={id}
            label={name}
            checked={grants.includes(id)}
            onToggle={() => toggle(id)}
            disabled={busy}
            showSeparator={false}
          />
        ))}
        {!loaded && communitiesStatus}
        {loaded?.length === 0 && (
          <View style={teamStyles.row}>
            <TeamHint>Сначала подключите сообщество</TeamHint>
            <TeamTextAction title="Открыть сообщества" inline onPress={onCommunities} />
          </View>
        )}
      </TeamSection>
      <View style={teamStyles.action}>
        <AppButton
          title="Отправить приглашение"
          loading={busy}
          disabled={busy || community_ids.length === 0 || !isEmailAddress(email.trim())}
          onPress={() => onSend({ email: email.trim(), community_ids })}
        />
        {error && <TeamHint error>{error}</TeamHint>}
      </View>
    </>
  );
}
