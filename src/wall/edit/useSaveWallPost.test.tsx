import { waitFor } from '@testing-library/react-native';
import { createVkProxyApi } from '@/core/api/vkProxy';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { collectToasts } from '@/testing/testGarage';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { FIRST_PERSON } from '../../../service/demo/people';
import { testService } from '../../../service/testing/testService';
import { wallPost } from '../../../service/vk/wallRecords';
import type { CommunityPost } from '../data/communityPost';
import { findPost } from '../data/wallPosts';
import { stubOf } from '../pinned/pinnedPost';
import { useSaveWallPost } from './useSaveWallPost';
import { useWallPostForm, type WallPostForm } from './useWallPostForm';

const service = testService();
const vk = createVkProxyApi('admin');

test('a correction that never arrived is not called saved; the next try arrives, and the signature stays', async () => {
  const signed = { id: 900, owner_id: -TOWN, text: 'Ярморка', signer_id: FIRST_PERSON };
  const account = await signInTestAccount(service.url, {
    data: { ...connectedAccount(), vk: { posts: [wallPost(signed)] } },
  });
  const post = (await findPost(vk, stubOf(String(TOWN), -TOWN, 900))) as CommunityPost;
  const onClose = jest.fn();
  const { result } = await renderSignedIn(() => {
    const form = useWallPostForm(post) as WallPostForm;
    return { form, ...useSaveWallPost(vk, form, onClose) };
  });
  await waitFor(() => expect(result.current.form).toBeDefined());
  const { form } = result.current;
  const toasts = collectToasts();
  form.change({ text: 'Ярмарка' });

  await account.fault({ path: '/vk/proxy', vk: 'wall.edit', lost: 'request' });
  await result.current.save();
  expect(toasts).toEqual([expect.stringContaining('неизвестно, дошло ли изменение')]);
  expect(onClose).not.toHaveBeenCalled();
  expect([form.store.getState().text, form.isChanged()]).toEqual(['Ярмарка', true]);

  await result.current.save();
  expect(toasts.at(-1)).toBe('Запись обновлена');
  expect(onClose).toHaveBeenCalled();
  expect(await account.wall(TOWN)).toMatchObject([{ ...signed, text: 'Ярмарка' }]);
});
