import { waitFor } from '@testing-library/react-native';
import { renderGarage, signInTestEditor } from '@/testing/testGarage';
import { type RunningService, startService } from '../../../../service/startService';
import { setSharedGarageOverride } from '../shared/sharedGarageAccess';
import { useGarageEnv } from './useGarageEnv';

let service: RunningService;
beforeAll(async () => {
  service = await startService();
});
afterAll(() => service.close());

test('a refused ad shows at once in a team’s garage, whatever its profile says', async () => {
  const { owner, scope } = await signInTestEditor(service.url, []);
  await owner.request('PUT', `/team/workspaces/${scope.workspaceId}/editors-ads`, {
    editors_ads: true,
  });
  const { result, lease } = await renderGarage(() => useGarageEnv(), scope);
  await waitFor(() =>
    expect(result.current).toMatchObject({
      profileLoaded: true,
      adsAllowed: true,
      canPublish: true,
    }),
  );
  if (lease) setSharedGarageOverride(lease, 'ads');
  await waitFor(() => expect(result.current.adsAllowed).toBe(false));
});
