import { waitFor } from '@testing-library/react-native';
import { queryClient } from '@/core/cache/sessionCache';
import { toTeamGarageId } from '@/garage/data/scope/garageScope';
import { personalDraftStore } from '@/garage/data/scopeDraftStore';
import { revokeSharedGarageScope } from '@/garage/data/team/revokeSharedGarageScope';
import {
  authorizeSharedGarageScope,
  beginSharedGarageVerification,
  captureSharedGarageLease,
  subscribeSharedGarageEvents,
} from '@/garage/data/team/sharedGarageAccess';
import { teamDraftStore } from '@/garage/data/team/sharedGarageDraftStorage';
import { newDraft } from '../draft/composerDraft';
import { bringOwnDrafts, loadDraftBackups, saveDraftBackup } from './draftBackups';
import { recoverTeamDrafts } from './recoverTeamDrafts';

test('a text left in the composer of a team’s garage outlives the access to it', async () => {
  subscribeSharedGarageEvents(recoverTeamDrafts);
  const lease = captureSharedGarageLease('shared:1:2');
  const shared = teamDraftStore(lease);
  await saveDraftBackup(
    {
      ...newDraft(),
      id: 'left',
      text: 'Мой текст',
      attachments: [{ type: 'photo', url: '/uploads/team.jpg' }],
      media: { uploads: [] },
      targetGroup: '5',
    },
    shared,
  );
  revokeSharedGarageScope(lease, queryClient, { reason: 'focus' });
  await waitFor(() => expect([...global.testDevice.plain.keys()].join()).not.toContain(shared.key));
  const own = personalDraftStore();
  await waitFor(async () =>
    expect(await loadDraftBackups(own)).toMatchObject([
      { text: 'Мой текст', attachments: [], targetGroup: null },
    ]),
  );
  // An editor who has no garage of his own opens that of another team, and later this one again.
  for (const [communityId, count] of [
    ['3', 0],
    ['2', 1],
  ] as const) {
    const scopeKey = toTeamGarageId('1', communityId);
    authorizeSharedGarageScope(scopeKey, beginSharedGarageVerification(lease.account));
    const team = teamDraftStore(captureSharedGarageLease(scopeKey));
    await bringOwnDrafts(team, communityId);
    expect(await loadDraftBackups(team)).toHaveLength(count);
  }
});
