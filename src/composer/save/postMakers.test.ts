/*
 * Runs the personal post maker against a test service, to show which of two attempts with the same
 * content a created post is credited to.
 */
import { publishPost } from '@/garage/data/writes/publishPost';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { createPersonalPostMaker } from './postMakers';

const service = testService();

test('a post isn’t moved to the time of an earlier attempt that never arrived', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const content = { text: 'Ярмарка', attachments: [], target_group: String(TOWN) };
  const attempt = (minutes: number) => {
    const scheduled_at = new Date(Date.now() + minutes * 60_000).toISOString();
    return { immediate: false, sent: { ...content, scheduled_at } };
  };
  // Both attempts match the stored post in all but time, so only the distance to the planned time
  // decides: 36,000 seconds are 600 minutes, next to nothing from the last attempt and 595 minutes
  // from the earlier one.
  const request = { ...attempt(600), id: generateUuidv7(), earlier: [attempt(5)] };
  const channel = {
    type: 'portal' as const,
    target_id: content.target_group,
    post_immediately: false,
    delay_seconds: 36_000,
  };
  const payload = { text: content.text, attachments: [], channels: [channel] };
  const made = await createPersonalPostMaker(publishPost).make(payload as never, request);
  const [stored] = await account.garage();
  // Had the earlier attempt won, its time, five minutes ahead, would be the one kept.
  expect(Date.parse(stored?.scheduled_at ?? '')).toBeGreaterThan(Date.now() + 3_600_000);
  expect(made.request.sent).toEqual(request.sent);
});
