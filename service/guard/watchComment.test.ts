/*
 * Checks, against a running test service, that earlier violations count toward a ban only within
 * the community where they happened.
 */
import { KITCHEN, TOWN } from '../demo/communities';
import { connectedAccount, connectedGroups } from '../demo/connectedAccount';
import { testAccount } from '../testing/testAccount';
import { testService } from '../testing/testService';

const service = testService();

test('who is banned for a repeated violation has repeated it in the same community', async () => {
  const action = { reply: '', ban: 'week', ban_on_repeat: true } as const;
  const comment_guard = { enabled: true, links_external: true, links_action: action };
  const groups = connectedGroups().map((group) => ({ ...group, comment_guard }));
  const account = await testAccount(service.url, { data: connectedAccount({ groups }) });
  const countBans = async () => {
    const path = `/vk/comment-guard/${KITCHEN}/banned`;
    return (await account.request<{ count: number }>('GET', path)).count;
  };
  const bans: number[] = [];
  // The path counts KITCHEN's bans only. The same person's violation in TOWN comes first: if it
  // counted as an earlier one for KITCHEN, the second step would already ban and the result would
  // be 0, 1, 1.
  for (const group of [TOWN, KITCHEN, KITCHEN]) {
    await account.happens('comments', { group, person: 2, post: 1200, text: 'skidki.example' });
    bans.push(await countBans());
  }
  expect(bans).toEqual([0, 0, 1]);
});
