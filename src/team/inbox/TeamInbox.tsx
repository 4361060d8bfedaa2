import { useEffect, useEffectEvent, useState } from 'react';
import { z } from 'zod';
import { isRateLimitPaused } from '@/core/api/rateLimit';
import { verifyWrite } from '@/core/api/writeOutcome';
import { quoteName } from '@/core/community/communityNames';
import { toast } from '@/core/toast';
import type { TeamInvitation, TeamState } from '@/records/team';
import { answerInvitation, type InvitationAnswer } from '@/team/data/answerInvitation';
import { isExpired } from '@/team/data/isExpired';
import type { TeamClient } from '@/team/data/teamClient';
import { teamError } from '@/team/data/teamErrors';
import { useTeamInvitations } from '@/team/data/teamQueries';
import { useTeamTask } from '@/team/data/useTeamTask';
import { TeamHint } from '@/team/kit/TeamHint';
import { TeamSection } from '@/team/kit/TeamSection';
import { CardRefreshAction } from '@/ui/settings/CardRefreshAction';
import { EmailConfirmation } from './EmailConfirmation';
import { TeamInvitationCard } from './TeamInvitationCard';

type Props = {
  client: TeamClient;
  state: TeamState;
  /** Loads the state again, and what else the host shows, after each action. */
  refresh: () => Promise<TeamState | undefined>;
  /** Only while an invitation waits, for a banner on another screen. */
  compact?: boolean;
  onPendingChange?: (hasPending: boolean) => void;
  onAccepted?: (workspaceId: string) => Promise<unknown>;
};

/** The invitations of the account, and the confirmation of its address that they need. */
export function TeamInbox({
  client,
  state,
  refresh,
  compact = false,
  onPendingChange,
  onAccepted,
}: Props) {
  const { email, email_verified } = state;
  const polled = compact ? 'teamInvitations' : 'team';
  const { data, error, isPending, refetch } = useTeamInvitations(client, polled);
  const pending = (data ?? []).filter((each) => each.state === 'pending');
  const hasPending = pending.length > 0;

  const tellPending = useEffectEvent((has: boolean) => onPendingChange?.(has));
  useEffect(() => tellPending(hasPending), [hasPending]);

  /** The code from the mail; null until one was requested. */
  const [code, setCode] = useState<string | null>(null);
  const task = useTeamTask(client);
  const refreshing = useTeamTask(client);
  /** What the last action was about, if its failure needs to be told only as long as that is still to be done. */
  const [subject, setSubject] = useState<string>();
  const isOpen =
    !subject ||
    (subject === email ? !email_verified : error || pending.some(({ id }) => id === subject));
  const failure = isOpen && task.error;

  function act(about: string, action: () => Promise<unknown>) {
    setSubject(about);
    return task.run(action);
  }

  const requestCode = () =>
    act(email, async () => {
      await client.request('post', '/team/email/request', z.unknown());
      if (code !== null) toast.success('Код отправлен ещё раз');
      // The old code would leave no room for the new one, which may have been typed meanwhile.
      setCode((typed) => (typed === code ? '' : typed));
    });

  const confirm = () =>
    act(email, async () => {
      // A code counts once, so that after a lost reply the same one is refused. In a pause nothing could be loaded.
      const isConfirmed = async () => (await refresh())?.email_verified || undefined;
      const confirming = client.request('post', '/team/email/confirm', z.unknown(), { code });
      await verifyWrite(confirming, isConfirmed, { isUncertain: () => !isRateLimitPaused() });
      await refresh();
      await refetch();
    });

  const answer = (invitation: TeamInvitation, wanted: InvitationAnswer) =>
    act(invitation.id, async () => {
      if (wanted === 'accept' && isExpired(invitation)) {
        toast.info(outcomeTexts.expired(invitation.workspace_name));
        return;
      }
      const outcome = await answerInvitation(client, invitation, wanted);
      await refresh();
      await refetch();
      client.lifetime.assert();
      if (wanted === 'accept' || outcome !== 'declined') {
        toast.info(outcomeTexts[outcome](invitation.workspace_name));
      }
      if (wanted === 'accept' && outcome === 'accepted') {
        setSubject(undefined);
        await onAccepted?.(invitation.workspace_id);
      }
    });

  // While the invitations can't be loaded, nobody knows whether one still waits.
  if (compact && !hasPending && !(error && failure)) return null;
  return (
    <>
      {!email_verified && (
        <EmailConfirmation
          email={email}
          code={code}
          onChangeCode={setCode}
          busy={task.busy}
          onRequest={() => void requestCode()}
          onConfirm={() => void confirm()}
        />
      )}
      {!compact && (
        <TeamSection
          title="Приглашения"
          action={
            <CardRefreshAction
              label="Обновить приглашения"
              loading={refreshing.busy}
              disabled={task.busy}
              onPress={() => void refreshing.run(() => refetch())}
            />
          }
        >
          {isPending && <TeamHint>Загружаем приглашения…</TeamHint>}
          {error && <TeamHint error>{teamError(error)}</TeamHint>}
          {data && !error && !hasPending && (
            <TeamHint>
              Новых приглашений нет. Владелец команды приглашает по вашей почте {email}.
            </TeamHint>
          )}
        </TeamSection>
      )}
      {pending.map((invitation) => (
        <TeamInvitationCard
          key={invitation.id}
          invitation={invitation}
          verified={email_verified}
          busy={task.busy}
          grouped={!compact}
          onAccept={() => void answer(invitation, 'accept')}
          onDecline={() => void answer(invitation, 'decline')}
        />
      ))}
      {failure && (
        <TeamSection title="Не получилось">
          <TeamHint error>{failure}</TeamHint>
        </TeamSection>
      )}
    </>
  );
}

const outcomeTexts = {
  accepted: (team: string) => `Вы в команде ${quoteName(team)}`,
  declined: (team: string) => `Приглашение в команду ${quoteName(team)} уже отклонено`,
  revoked: (team: string) => `Приглашение в команду ${quoteName(team)} отозвано`,
  expired: (team: string) => `Приглашение в команду ${quoteName(team)} истекло`,
};
