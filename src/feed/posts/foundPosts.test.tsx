import { waitFor } from '@testing-library/react-native';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { wallPost } from '../../../service/vk/wallRecords';
import { useFoundPosts } from './foundPosts';

const service = testService();

test('a post deleted from a wall between two pages hides no other one', async () => {
  const parserId = '01890000-0000-7000-8000-000000000001';
  const source_url = `https://vk.com/club${TOWN}`;
  const posts = Array.from({ length: 40 }, (_, index) =>
    wallPost({ id: index + 1, owner_id: -TOWN, date: 1_700_000_000 - index }),
  );
  const account = await signInTestAccount(service.url, {
    data: {
      ...connectedAccount(),
      parsers: [{ id: parserId, name: 'Стена', parser_type: 'vk_wall', source_url }],
      vk: { posts },
    },
  });
  const { result } = await renderSignedIn(() =>
    useFoundPosts({ kind: 'wall', parserId, asked: [source_url] }),
  );
  await waitFor(() => expect(result.current.data?.posts).toHaveLength(30));
  await account.vk('wall.delete', { owner_id: -TOWN, post_id: 1 });
  await result.current.fetchNextPage();
  await waitFor(() => expect(result.current.data?.posts).toHaveLength(40));
});
