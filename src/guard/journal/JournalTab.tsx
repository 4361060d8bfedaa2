/*
 * Lists the journal of one community and carries out what the user does with its events. The cards
 * only report presses; here each action is confirmed first, then run through its hook, and its
 * result is told in a toast or an error message. Which event has its ban picker open and which has
 * its text open is kept here as two ids, so there is at most one of each. The guard's config is a
 * separate query: it supplies the default ban terms, the observation notice and the explanation of
 * an empty list.
 */
import { isCancel } from 'axios';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useActiveGroup } from '@/core/community/activeGroup';
import { getFailureText, tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { showAlert } from '@/platform/dialogs/alert';
import type { BanTerm, GuardConfigRead, GuardEvent, GuardStats } from '@/records/settings/guard';
import { AppCard } from '@/ui/kit/AppCard';
import { AppText } from '@/ui/kit/AppText';
import type { EmptyText } from '@/ui/list/EmptyState';
import { QueryList } from '@/ui/list/QueryList';
import { showConfirm } from '@/ui/showConfirm';
import { Spacing } from '@/ui/tokens';
import { useBan } from '../data/bans';
import { confirmBan, DEFAULT_BAN_TERM } from '../data/banTerms';
import { defaultTermFor, getAuthorName, restoreAlertText } from '../guardTexts';
import { useGuardConfig } from '../rules/guardConfig';
import { useDeleteEvent, useGuardEvents, useRestoreEvent } from './events';
import { GuardEventCard } from './GuardEventCard';

/**
 * The question is the same for every event. Its message matters because removal touches the
 * journal alone: the comment isn't restored and the ban isn't lifted.
 */
const REMOVAL = {
  title: 'Убрать из журнала?',
  message:
    'Комментарий и блокировка во ВКонтакте останутся как есть. Это нарушение больше не будет считаться повторным.',
  yes: 'Убрать',
  isDestructive: true,
};

/** The journal of a community's guard. Comments can be restored from it, and their authors banned. */
export function JournalTab({ gid }: { gid: string }) {
  const { nameIfElsewhere } = useActiveGroup();
  const guard = useGuardConfig(gid);
  const config = guard.data?.config;
  const journal = useGuardEvents(gid);
  const ban = useBan(gid);
  const restore = useRestoreEvent(gid);
  const remove = useDeleteEvent(gid);
  /** The id of the event for whose author a ban is being chosen. */
  const [bannedFor, setBannedFor] = useState<string>();
  /** The id of the event whose comment is shown whole. */
  const [opened, setOpened] = useState<string>();
  // Before the first page arrives the list is empty and `failed` is 0. `stats` stays undefined, so
  // the header shows no figures.
  const { events = [], stats, failed = 0 } = journal.data ?? {};

  // Takes a promise that is already running, so callers must ask for confirmation before they call
  // it. It reports a failure itself and doesn't rethrow, so the handlers can be started with
  // `void`.
  async function run<T>(act: Promise<T>, describe: (result: T) => string, failure: string) {
    try {
      toast.success(nameIfElsewhere(describe(await act), gid));
    } catch (error) {
      tellError(error, failure);
    }
  }

  async function askToRestore(event: GuardEvent) {
    const question = { title: 'Восстановить', message: restoreAlertText(event), yes: 'Вернуть' };
    // A declined question ends here, before any request.
    if (!(await showConfirm(question))) return;
    const done = 'Комментарий восстановлен';
    await run(restore(event), () => done, 'Комментарий не восстановлен');
  }

  async function askToRemove(event: GuardEvent) {
    if (!(await showConfirm(REMOVAL))) return;
    try {
      // This doesn't go through `run`, because a failure is shown in an alert instead of being
      // passed to `tellError`.
      await remove(event);
      toast.success(nameIfElsewhere('Убрано из журнала', gid));
    } catch (error) {
      const failure = `Из журнала не убрано: ${getAuthorName(event)}`;
      // A cancelled request is no failure to report, so it stays silent.
      if (!isCancel(error)) showAlert('Не получилось', getFailureText(error, failure));
    }
  }

  async function askToBan(event: GuardEvent, term: BanTerm) {
    if (!(await confirmBan(term))) return;
    // The success text ends with the phrase that the ban resolves to. `bannedFor` is left as it
    // is: the card hides the picker by itself once the event's action is no longer `deleted`.
    await run(
      ban({ ownerId: event.from_id, term, eventId: event.id }),
      (phrase) => `Автор заблокирован ${phrase}`,
      `Автор не заблокирован: ${getAuthorName(event)}`,
    );
  }

  function renderEvent({ item: event }: { item: GuardEvent }) {
    // With one id for the whole list, opening the picker of event "b" while "a" is open closes
    // that of "a". `opened` works the same way for texts.
    const isOpen = bannedFor === event.id;
    return (
      <GuardEventCard
        gid={gid}
        event={event}
        isTextOpen={opened === event.id}
        onToggleText={() => setOpened(opened === event.id ? undefined : event.id)}
        onRestore={() => void askToRestore(event)}
        onRemove={() => void askToRemove(event)}
        ban={{
          defaultTerm: config ? defaultTermFor(config, event.rule) : DEFAULT_BAN_TERM,
          isOpen,
          onToggle: () => setBannedFor(isOpen ? undefined : event.id),
          // The picker passes only the term; the event comes from this closure.
          onConfirm: (term) => void askToBan(event, term),
        }}
      />
    );
  }

  // `extraData` names the state and config that `renderEvent` reads besides its item, so that rows
  // follow them even if the events are the same. While the config is pending `empty` is null, so
  // no explanation is given that could turn out wrong a moment later.
  return (
    <QueryList
      query={journal}
      items={events}
      keyExtractor={({ id }) => id}
      renderItem={renderEvent}
      extraData={[bannedFor, opened, config]}
      failed="Журнал не загрузился."
      hasOwnHeader
      header={<JournalHeader observe={config?.observe ?? false} stats={stats} failed={failed} />}
      empty={guard.isPending ? null : describeEmpty(guard.data, () => void guard.refetch())}
    />
  );
}

type HeaderProps = {
  observe: boolean;
  stats: GuardStats | undefined;
  /** How many comments could not be dealt with since yesterday. */
  failed: number;
};

/** The guard's figures for the last week, and its latest failures. */
function JournalHeader({ observe, stats, failed }: HeaderProps) {
  // The non-breaking spaces keep each figure on the same line as the word it belongs to.
  return (
    <View style={styles.header}>
      {observe && (
        <AppCard outline="warn">
          <AppText>Режим наблюдения — комментарии не удаляются</AppText>
        </AppCard>
      )}
      {stats && (
        <AppText variant="note" tone="sub">
          {`За 7 дней: удалено\u00A0${stats.deleted}, заблокировано\u00A0${stats.banned}`}
          {stats.observed > 0 && `, удалил\u00A0бы\u00A0${stats.observed}`}
        </AppText>
      )}
      {failed > 0 && (
        <AppCard outline="err">
          <AppText tone="err">
            {`Не удалось обработать ${failed} — проверьте ключ ВКонтакте в Настройках`}
          </AppText>
        </AppCard>
      )}
    </View>
  );
}

function describeEmpty(guard: GuardConfigRead | undefined, retry: () => void): EmptyText {
  // Without a config nobody can tell whether the guard is on, so the text says just that and
  // offers to load the config again.
  if (!guard) {
    const subtitle = 'Правила модератора не загрузились: неизвестно, включён ли он';
    return { title: 'Журнал пуст', subtitle, action: { title: 'Повторить', onPress: retry } };
  }
  // Checked before the key: a guard that is switched off needs switching on first, whether or not
  // a key is there.
  if (!guard.config.enabled) {
    return { title: 'Модератор выключен', subtitle: 'Включите его на вкладке «Правила»' };
  }
  // Only an enabled guard with a key has a journal that is simply empty; without the key the text
  // points to the settings.
  return guard.community_token_present
    ? { title: 'Журнал пуст', subtitle: 'Здесь появятся удалённые комментарии' }
    : {
        title: 'Модератор не работает',
        subtitle: 'Добавьте ключ сообщества: Настройки → Сообщества VK',
      };
}

const styles = StyleSheet.create({
  header: { gap: Spacing.md, paddingHorizontal: Spacing.lg, paddingVertical: Spacing.sm },
});
