/*
 * Lists the pending invitations as cards and, while the address is unconfirmed, shows the form for
 * it. Requesting a code, confirming it and answering an invitation all pass through change, which
 * notes the subject and runs them on one task, so each blocks the others' buttons. A failure is
 * shown only while its subject is still unsettled. Confirming and answering end with a reload of
 * the client. In compact mode the list's own section is left out, and nothing at all is rendered
 * when there is nothing to tell.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { z } from 'zod';
import { isRateLimitPaused } from '@/core/api/rateLimit';
import { isOutcomeUnknown, verifyWrite } from '@/core/api/writeOutcome';
import { quoteName } from '@/core/community/communityNames';
import { toast } from '@/core/toast';
import { getKnown } from '@/records/recordReader';
import type { TeamInvitation, TeamState } from '@/records/team';
import { answerInvitation, type InvitationAnswer } from '@/team/data/answerInvitation';
import { isExpired } from '@/team/data/isExpired';
import type { TeamClient } from '@/team/data/teamClient';
import { teamError } from '@/team/data/teamErrors';
import { loadTeamState, useTeamInvitations } from '@/team/data/teamQueries';
import { useTeamTask } from '@/team/data/useTeamTask';
import { TeamHint } from '@/team/kit/TeamHint';
import { TeamSection } from '@/team/kit/TeamSection';
import { CardRefreshAction } from '@/ui/settings/CardRefreshAction';
import { useMounted } from '@/ui/useMounted';
import { EmailConfirmation } from './EmailConfirmation';
import { TeamInvitationCard } from './TeamInvitationCard';

type Props = {
  client: TeamClient;
  state: TeamState;
  /** Only while an invitation waits, for a banner on another screen. */
  compact?: boolean;
  onPendingChange?: (hasPending: boolean) => void;
  onAccepted?: (workspaceId: string) => Promise<unknown>;
};

/** The invitations of the account, and the confirmation of its address that they need. */
export function TeamInbox({ client, state, compact = false, onPendingChange, onAccepted }: Props) {
  const { email, email_verified } = state;
  const polled = compact ? 'teamInvitations' : 'team';
  const { data, error, isPending, refetch } = useTeamInvitations(client, polled);
  const pending = (data ?? []).filter((each) => each.state === 'pending');
  const hasPending = pending.length > 0;

  // As an effect event it sees the latest callback without being a dependency: the parent is told
  // on mount and when the value flips, not whenever it passes a new function.
  const tellPending = useEffectEvent((has: boolean) => onPendingChange?.(has));
  useEffect(() => tellPending(hasPending), [hasPending]);

  /** The code from the mail; null until one was requested. */
  const [code, setCode] = useState<string | null>(null);
  const task = useTeamTask(client);
  const isMounted = useMounted();
  // A separate task, so a refresh doesn't disable the cards or replace the error of an action.
  const refreshing = useTeamTask(client);
  /** What the last action was about, if its failure needs to be told only as long as that is still to be done. */
  const [subject, setSubject] = useState<string>();
  // If declining an invitation fails but a later load no longer has it as pending, the message
  // goes away. While the list itself has an error, the message stays, since the invitation's state
  // can't be told.
  const isOpen =
    !subject ||
    (subject === email ? !email_verified : error || pending.some(({ id }) => id === subject));
  const failure = isOpen && task.error;

  // The subject is set together with the start of the task, so that an error is judged by the
  // action it came from.
  function change(about: string, what: string, action: () => Promise<unknown>) {
    setSubject(about);
    return task.change(what, action);
  }

  const requestCode = () =>
    change(email, 'Код не отправлен', async () => {
      // A lost reply is handled like a success apart from the toast: the field still opens, since
      // the mail may well arrive. Any other error is thrown on before setCode, so a first request
      // that was refused leaves the field closed.
      try {
        await requestMailCode(client);
        // This is the code as of the press, so null means a first request, where the field that
        // appears is answer enough.
        if (code !== null) toast.success('Код отправлен ещё раз');
      } catch (error) {
        if (!isOutcomeUnknown(error)) throw error;
        toast.error('Неизвестно, отправлен ли код: ответ сервера не дошёл. Проверьте почту');
      }
      // The old code would leave no room for the new one, which may have been typed meanwhile.
      setCode((typed) => (typed === code ? '' : typed));
    });

  const confirm = () =>
    change(email, 'Почта не подтверждена', async () => {
      // A code counts once, so that after a lost reply the same one is refused. In a pause nothing could be loaded.
      const isConfirmed = async () => (await loadTeamState(client)).email_verified || undefined;
      // The check above loads the state anew, because email_verified here is still the value from
      // the render in which the button was pressed. It yields true or undefined, never false.
      const confirming = client.request('post', '/team/email/confirm', z.unknown(), { code });
      await verifyWrite(confirming, isConfirmed, { isUncertain: () => !isRateLimitPaused() });
      await client.reload();
    });

  // Runs in two tasks: the answer with its reload, then onAccepted. The flag isAccepted links
  // them, and it is set last in the first one, so an error on the way there keeps the second from
  // starting.
  async function answer(invitation: TeamInvitation, wanted: InvitationAnswer) {
    const { id, workspace_id, workspace_name } = invitation;
    const isAccepting = wanted === 'accept';
    const team = quoteName(workspace_name);
    const failure = `Приглашение в команду ${team} не ${isAccepting ? 'принято' : 'отклонено'}`;
    let isAccepted = false;
    await change(id, failure, async () => {
      // The card disables its button for an expired invitation, but time can run out between that
      // render and the press. Declining isn't held up by this.
      if (isAccepting && isExpired(invitation)) {
        toast.info(outcomeTexts.expired(team));
        return;
      }
      // The outcome can differ from what was wanted, for example revoked after a press on accept.
      const outcome = await answerInvitation(client, invitation, wanted);
      await client.reload();
      // Only a decline that ended as declined stays silent. A decline that finds the invitation
      // revoked says so, and an outcome without a text of its own gets the one for unknown.
      if (isAccepting || outcome !== 'declined')
        toast.info((getKnown(outcomeTexts, outcome) ?? outcomeTexts.unknown)(team));
      isAccepted = isAccepting && outcome === 'accepted';
    });
    // The user may have left during the requests, and must not be taken to the team from another
    // screen.
    if (!isAccepted || !onAccepted || !isMounted.current) return;
    // The invitation is no longer pending after this, so with its id as the subject a failure of
    // onAccepted would be hidden. Without a subject it is shown.
    setSubject(undefined);
    await task.run(() => onAccepted(workspace_id));
  }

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

/** The service may answer with nothing, and only the mail tells whether the code was sent. */
const requestMailCode = (client: TeamClient) =>
  client.request('post', '/team/email/request', z.unknown(), undefined, { _anyReply: true });

/**
 * Keyed by outcome. The text for declined says "already" because it appears only when the user
 * tried to accept.
 */
const outcomeTexts = {
  accepted: (team: string) => `Вы в команде ${team}`,
  declined: (team: string) => `Приглашение в команду ${team} уже отклонено`,
  revoked: (team: string) => `Приглашение в команду ${team} отозвано`,
  expired: (team: string) => `Приглашение в команду ${team} истекло`,
  unknown: (team: string) => `Приглашение в команду ${team} больше не ждёт ответа`,
};
