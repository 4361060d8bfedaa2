/*
 * Checks that a draft kept under a team's garage moves to the account's own drafts when the lease
 * is revoked. The rescue has to be subscribed before the revocation, because it runs on that
 * event.
 */
import { waitFor } from '@testing-library/react-native';
import { queryClient } from '@/core/cache/sessionCache';
import { captureAccountSession } from '@/core/session/accountSession';
import { revokeSharedGarageScope } from '@/garage/data/shared/revokeSharedGarageScope';
import {
  captureSharedGarageLease,
  subscribeSharedGarageEvents,
} from '@/garage/data/shared/sharedGarageAccess';
import { newDraft } from './composerDraft';
import { loadDraftBackup, personalDrafts, saveDraftBackup, sharedDrafts } from './draftBackups';
import { rescueSharedDrafts } from './rescueSharedDrafts';

test('a text left in the composer of a team’s garage outlives the access to it', async () => {
  subscribeSharedGarageEvents(rescueSharedDrafts);
  const lease = captureSharedGarageLease('shared:1:2');
  const [own, shared] = [personalDrafts(captureAccountSession()), sharedDrafts(lease)];
  await saveDraftBackup(
    {
      ...newDraft(),
      creationDraftId: 'left',
      text: 'Мой текст',
      attachments: [{ type: 'photo', url: '/uploads/team.jpg' }],
      savedGarageId: 'of the team',
      savedTargetGroup: '5',
      scheduleCreated: false,
    },
    shared,
  );
  revokeSharedGarageScope(lease, queryClient, { reason: 'focus' });
  // Rescue and deletion run asynchronously in one queue, the rescue first, so the own draft can be
  // read once the shared key is gone.
  await waitFor(() => expect(global.testDevice.plain.has(shared.key)).toBe(false));
  const rescued = await loadDraftBackup(own);
  // Only the draft's id and text are carried over, so the photo is gone and community 5 has become
  // null.
  expect(rescued).toMatchObject({ text: 'Мой текст', attachments: [], savedTargetGroup: null });
  expect(rescued).not.toHaveProperty('savedGarageId');
});
