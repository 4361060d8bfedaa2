/*
 * Keeps the owner's choice of communities and connects the chosen ones to the team one after
 * another. The choices come from the service's offer and from the account's own settings, less
 * those already in the team. `connect` runs the whole series as one change of `task`, then
 * refreshes; failures of single communities are kept as messages beside the list or, once the
 * screen is no longer seen, told through `tellError`. Ticks, fresh connections and errors are
 * dropped as soon as the team's list holds their community.
 */
import { useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { useState } from 'react';
import { storeByNumber } from '@/communities/storeByNumber';
import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { findCommunity, getCommunityNumber, toName } from '@/core/community/communityIds';
import { tellError } from '@/core/errors/tellError';
import { useSettings } from '@/core/settings/settings';
import { toggleItem } from '@/core/toggleItem';
import type { TeamAvailableCommunity, TeamCommunity } from '@/records/team';
import { teamError } from '@/team/data/teamErrors';
import type { TeamTask } from '@/team/data/useTeamTask';
import type { OwnedTeam } from './ownedTeam';
import { connectCommunity } from './teamChanges';

/**
 * The id ties a message to its community, so that it can be removed once that one appears in the
 * team.
 */
type ConnectionError = { vkGroupId: number; message: string };

type Options = {
  team: OwnedTeam;
  communities: readonly TeamCommunity[];
  /** Undefined until they are loaded. */
  available: readonly TeamAvailableCommunity[] | undefined;
  task: TeamTask;
  refresh: () => Promise<unknown>;
};

/** Connects communities of the owner's account to his team. All ids here are VK's. */
export function useConnectCommunities({ team, communities, available, task, refresh }: Options) {
  const client = useQueryClient();
  const [ticked, setTicked] = useState<readonly number[]>([]);
  /** Connected just now: the team's list may not hold it yet. */
  const [connected, setConnected] = useState<readonly number[]>([]);
  const [errors, setErrors] = useState<readonly ConnectionError[]>([]);
  const [isConnecting, setIsConnecting] = useState(false);

  const present = communities.map(({ vk_group_id }) => vk_group_id);
  const isNew = (id: number) => !present.includes(id);
  const [lastPresent, setLastPresent] = useState('');
  // Sets state while rendering, which React allows only behind a condition that stops holding. The
  // joined text is compared because `present` is a new array each time: ids 5 and 7 give "5,7"
  // until the list really changes. Without this test the component would render without end.
  if (present.join() !== lastPresent) {
    setLastPresent(present.join());
    setTicked(ticked.filter(isNew));
    setConnected(connected.filter(isNew));
    setErrors(errors.filter(({ vkGroupId }) => isNew(vkGroupId)));
  }

  // The service offers only communities that are stored by their numbers. Those under a short name get theirs first.
  const { data: settings } = useSettings({ snapshot: true });
  // Adds communities whose stored id differs from their number. Left out are those without a known
  // number, those stored by number already and those that the service offers itself, which would
  // otherwise be listed twice.
  const named = (settings?.groups ?? []).flatMap(({ group_id, display_name }) => {
    const number = getCommunityNumber(group_id);
    const isOffered = available?.some(({ vk_group_id }) => String(vk_group_id) === number);
    if (!number || number === toName(group_id) || isOffered) return [];
    return { vk_group_id: Number(number), name: display_name };
  });
  // Does nothing when the community isn't in the settings or is stored by its number already, so
  // it can be called for every selected one.
  async function storeWithNumber(number: string) {
    const stored = findCommunity(settings?.groups, number)?.group_id;
    if (stored && stored !== number) await storeByNumber(client, stored, number);
  }

  // Stays empty until the offer has loaded, even if `named` has entries: until then it isn't known
  // which of them are offered anyway.
  const selectable = (available ? [...available, ...named] : []).filter(
    ({ vk_group_id }) => isNew(vk_group_id) && !connected.includes(vk_group_id),
  );
  // Taken from `selectable`, so a tick whose community has disappeared from the choice is never
  // sent.
  const selected = selectable.filter(({ vk_group_id }) => ticked.includes(vk_group_id));

  async function connectSelected() {
    // Runs over the selection as it was at the press; ticks changed meanwhile don't affect it.
    // That is why the updates below use the form with a function, which sees the current state.
    for (const [index, community] of selected.entries()) {
      const { vk_group_id, name } = community;
      try {
        // Must come before the connection, as the service has to know the community by its number.
        await storeWithNumber(String(vk_group_id));
        await connectCommunity(team, community);
        setTicked((all) => all.filter((id) => id !== vk_group_id));
        setConnected((all) => [...all, vk_group_id]);
      } catch (error) {
        // A cancelled request is no failure of this community: it ends the series and is left to
        // `task.change`.
        if (isCancel(error)) throw error;
        // While nobody knows what has become of one, the others are not tried.
        const isUnknown = isOutcomeUnknown(error);
        if (task.isSeen()) {
          const reason = isUnknown
            ? 'не удалось понять, подключилась ли группа. Обновите список и проверьте.'
            : teamError(error);
          const message = `${name}: ${reason}`;
          setErrors((all) => [...all, { vkGroupId: vk_group_id, message }]);
        } else {
          // With A, B and C selected and the outcome of B unknown, B and C are named, since the
          // series stops here. If B is plainly refused, only B is named and C is still tried.
          const missing = isUnknown ? selected.slice(index) : [community];
          const names = missing.map((each) => each.name).join(', ');
          tellError(error, `Не подключено к команде: ${names}`, teamError);
        }
        if (isUnknown) return;
      }
    }
  }

  return {
    selectable,
    selected,
    errors,
    isConnecting,
    toggle: (id: number) => setTicked((all) => toggleItem(all, id)),
    connect: () =>
      task.change('Сообщества не подключены', async () => {
        setErrors([]);
        setIsConnecting(true);
        try {
          await connectSelected();
          // Also reached when single communities failed, because `connectSelected` throws only for
          // a cancelled request or an error in its own handling.
          await refresh();
        } finally {
          setIsConnecting(false);
        }
      }),
    /** After a community was disconnected from the team: it can be chosen again. */
    offerAgain: (id: number) => setConnected((all) => all.filter((each) => each !== id)),
  };
}
