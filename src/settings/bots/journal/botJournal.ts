/*
 * Loads the bot journal of a community and checks the reply before the screen sees it. The
 * envelope is strict, since a wrong one voids the whole reply, while single conversations are
 * mended or dropped.
 */
import { useQuery } from '@tanstack/react-query';
import { api } from '@/core/api/api';
import { listOf, validateReply } from '@/core/api/validateReply';
import { isVkId, objects, recordReader, textOrNull } from '@/records/recordReader';

/**
 * The type and the check at run time both come from this list, so they cannot drift apart.
 */
const OUTCOME_KINDS = ['draft', 'lead', 'abandoned', 'operator', 'in_progress', 'other'] as const;

export type BotJournalOutcome = { kind: (typeof OUTCOME_KINDS)[number]; label: string };

/** What one person did with the bot, without the texts of the messages. */
export type BotJournalDialog = {
  peer_id: number;
  name: string | null;
  started_at: string;
  steps: { at: string; label: string }[];
  outcome: BotJournalOutcome;
};

type BotJournalReply = { enabled: boolean; dialogs: BotJournalDialog[] };

const readOutcome = recordReader<BotJournalOutcome>(() => true, {
  // A newer service may know more kinds.
  kind: 'other',
  label: '',
});

const readDialog = recordReader<BotJournalDialog>(({ peer_id }) => isVkId(peer_id), {
  peer_id: 0,
  name: textOrNull,
  started_at: '',
  steps: objects(),
  outcome: (value) => {
    // An outcome that cannot be read still leaves the conversation in the list, with an empty
    // label.
    const outcome = readOutcome(value) ?? { kind: 'other' as const, label: '' };
    // The type already promises a known kind, but the value comes from the network. Kind 'paid'
    // with the label "Оплачено" becomes 'other' and keeps that label.
    return OUTCOME_KINDS.includes(outcome.kind) ? outcome : { ...outcome, kind: 'other' };
  },
});

/**
 * A longer list makes the reply invalid; it is not cut to size.
 */
const MAX_DIALOGS = 50;

export const readBotJournal = recordReader<BotJournalReply>(
  ({ enabled, dialogs }) =>
    typeof enabled === 'boolean' && Array.isArray(dialogs) && dialogs.length <= MAX_DIALOGS,
  { enabled: false, dialogs: listOf(readDialog) },
);

/** The last conversations with a community's bot. */
export const useBotJournal = (groupId: string, isOn: boolean) =>
  useQuery({
    queryKey: ['botJournal', groupId],
    // The signal lets the query cancel a request that is no longer needed.
    queryFn: async ({ signal }) => {
      const path = `/bot/${encodeURIComponent(groupId)}/journal`;
      return validateReply((await api.get(path, { signal })).data, readBotJournal);
    },
    enabled: isOn,
    staleTime: 0,
    retry: false,
    meta: { silent: true },
  });
