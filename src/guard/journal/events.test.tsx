/*
 * Runs the journal's hooks against a test service, to check that the cached list stays right when
 * events leave it. One test covers paging after a removal, the other an event that was removed
 * elsewhere.
 */
import { waitFor } from '@testing-library/react-native';
import type { GuardEvent } from '@/records/settings/guard';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { useDeleteEvent, useGuardEvents, useRestoreEvent } from './events';

const service = testService();

test.each([
  ['each at a time of its own', 1],
  ['three at a time', 3],
])(
  'the journal goes on after its first page, also when an event has left that: %s',
  async (_, together) => {
    // One `now` for all events, so that those of a group share exactly the same moment.
    const now = Date.now();
    // With 52 events the first page of 50 leaves two. In groups of three, events 48, 49 and 50
    // share minute 16, so the page ends in the middle of a group and the next one must overlap it.
    const guardEvents = Array.from({ length: 52 }, (_, minutes) => ({
      group_id: String(TOWN),
      text: `${minutes}`,
      created_at: new Date(now - Math.floor(minutes / together) * 60_000).toISOString(),
    }));
    await signInTestAccount(service.url, { data: { ...connectedAccount(), guardEvents } });
    const { result } = await renderSignedIn(() => ({
      journal: useGuardEvents(String(TOWN)),
      remove: useDeleteEvent(String(TOWN)),
    }));
    const getEvents = () => result.current.journal.data?.events ?? [];
    await waitFor(() => expect(getEvents()).toHaveLength(50));
    await result.current.remove(getEvents()[7] as GuardEvent);
    // 49 shows that the event was cut from the cache without a refetch, which would have filled
    // the page to 50 again.
    await waitFor(() => expect(getEvents()).toHaveLength(49));
    // The next page repeats event 49, as the cursor includes its moment; the journal drops repeats
    // by id, so the list ends in 50 and 51.
    await result.current.journal.fetchNextPage();
    await waitFor(() =>
      expect(
        getEvents()
          .map(({ text }) => text)
          .slice(-2),
      ).toEqual(['50', '51']),
    );
  },
);

test('an event that a colleague has removed leaves the journal when its comment can’t be restored', async () => {
  const guardEvents = [{ group_id: String(TOWN), text: 'Слон' }];
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), guardEvents },
  });
  const { result } = await renderSignedIn(() => ({
    journal: useGuardEvents(String(TOWN)),
    restore: useRestoreEvent(String(TOWN)),
  }));
  await waitFor(() => expect(result.current.journal.data?.events).toHaveLength(1));
  const event = result.current.journal.data?.events[0] as GuardEvent;
  // Sent past the hooks, so the cached journal still holds the event.
  await account.request('DELETE', `/vk/comment-guard/${TOWN}/events/${event.id}`);
  await expect(result.current.restore(event)).rejects.toThrow();
  // The failed restore changes no cached event itself; the event goes because the guard's queries
  // are invalidated after a failure, too.
  await waitFor(() => expect(result.current.journal.data?.events).toHaveLength(0));
});
