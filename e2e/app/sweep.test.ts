/*
 * Plays a chosen set of troubles with requests as ordinary browser tests. Each row of `choice`
 * joins a journey, the request to disturb and the name of a trouble; the loop turns it into one
 * test and hands it to `play`. The verdict is the `problem` that comes back, and none is expected.
 */
import type { Journey } from '../../scripts/sweep/Journey';
import { journey as community } from '../../scripts/sweep/journeys/account/community';
import { journey as ordReport } from '../../scripts/sweep/journeys/account/ordReport';
import { journey as edit } from '../../scripts/sweep/journeys/garage/edit';
import { journey as sendWaiting } from '../../scripts/sweep/journeys/garage/sendWaiting';
import { journey as series } from '../../scripts/sweep/journeys/garage/series';
import { journey as withoutTime } from '../../scripts/sweep/journeys/garage/withoutTime';
import { journey as acceptInvitation } from '../../scripts/sweep/journeys/team/acceptInvitation';
import { journey as save } from '../../scripts/sweep/journeys/writing/save';
import { journey as send } from '../../scripts/sweep/journeys/writing/send';
import { play } from '../../scripts/sweep/play';
import { expect, test } from '../fixtures';

/** A few of the troubles that `npm run sweep` plays: the request after the press, and what happens to it. */
const choice: [name: string, journey: Journey, method: string, path: string, trouble: string][] = [
  ['a post being saved', save, 'POST', '/posts', 'killed after 500 ms'],
  ['a post being saved', save, 'POST', '/posts', 'sign-in over, refresh refused'],
  ['a post being sent', send, 'POST', '/posts', 'lost after'],
  ['an edit', edit, 'PATCH', '/garage/*', 'lost after'],
  ['an edit', edit, 'PATCH', '/garage/*', 'killed before it arrived'],
  ['a waiting post being sent', sendWaiting, 'POST', '/garage/*/send-now', 'lost after'],
  ['a series', series, 'POST', '/garage/schedule', '500 after it acted'],
  ['a planned post', withoutTime, 'PATCH', '/garage/*', 'a web page'],
  ['a report on an ad', ordReport, 'POST', '/ord/reports/*/submit', 'lost after'],
  ['a community being added', community, 'POST', '/settings', 'killed after 500 ms'],
  [
    'an invitation being accepted',
    acceptInvitation,
    'POST',
    '/team/invitations/*/accept',
    'lost after',
  ],
];

for (const [name, journey, method, path, trouble] of choice) {
  // The `page` and `account` fixtures are not used here: `play` gets the browser itself and the
  // service's address.
  test(`${name}: ${trouble}`, async ({ browser, baseURL: address = '' }) => {
    // Triples the time limit of the test.
    test.slow();
    // Points at the first request of this method and path after the press, so earlier ones of the
    // same kind are left alone.
    const step = { method, path, nth: 0, afterPress: true };
    const { problem, said } = await play({ journey, step, trouble }, { browser, address });
    // What the app told its user goes into the failure message, since `problem` alone does not
    // show it.
    expect(problem, `The app said: ${said.join(', ')}`).toBeUndefined();
  });
}
