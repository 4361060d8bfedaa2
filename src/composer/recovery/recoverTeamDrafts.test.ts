import { waitFor } from '@testing-library/react-native';
import { queryClient } from '@/core/cache/sessionCache';
import { personalDraftStore } from '@/garage/data/scopeDraftStore';
import { revokeSharedGarageScope } from '@/garage/data/team/revokeSharedGarageScope';
import {
  captureSharedGarageLease,
  subscribeSharedGarageEvents,
} from '@/garage/data/team/sharedGarageAccess';
import { teamDraftStore } from '@/garage/data/team/sharedGarageDraftStorage';
import { newDraft } from '../draft/composerDraft';
import { loadDraftBackups, saveDraftBackup } from './draftBackups';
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
});
