/*
 * Takes over a stored list of old drafts twice and expects two drafts in the new place and the old
 * key gone.
 */
import { accountStorageKey } from '@/core/session/accountSession';
import { personalWorkPlace } from '@/garage/data/workPlaceOf';
import { loadDraftBackups } from './draftBackups';
import { takeOverOldDrafts } from './takeOverOldDrafts';

test('drafts left by an earlier version of the app are the person’s own, once', async () => {
  const key = accountStorageKey('@creativity_draft_backup');
  const photo = { type: 'photo', url: '/uploads/pie.jpg' };
  // The second draft lacks attachments and a community, which must be filled in; the null entry
  // must be skipped without stopping the others.
  const left = [
    { creationDraftId: 'a', text: 'Ярмарка', attachments: [photo], savedTargetGroup: '5' },
    { creationDraftId: 'b', text: 'Концерт' },
    null,
  ];
  global.testDevice.plain.set(key, JSON.stringify(left));
  await takeOverOldDrafts();
  // Finds the old key deleted and returns early, so nothing is doubled.
  await takeOverOldDrafts();
  expect(await loadDraftBackups(personalWorkPlace())).toMatchObject([
    { text: 'Ярмарка', attachments: [photo], targetGroup: '5' },
    { text: 'Концерт', attachments: [], targetGroup: null },
  ]);
  expect(global.testDevice.plain.has(key)).toBe(false);
});
