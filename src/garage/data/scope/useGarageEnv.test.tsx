import { waitFor } from '@testing-library/react-native';
import { renderGarage, signInTestEditor } from '@/testing/testGarage';
import { testService } from '../../../../service/testing/testService';
import { setSharedGarageOverride } from '../team/sharedGarageAccess';
import { useGarageEnv } from './useGarageEnv';

const service = testService();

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
