/*
 * Checks how `useFoundPosts` pages through a wall of 40 posts at a test service: 30 on the first
 * page, 10 on the second. `setUpWall` returns the account, through which the wall is changed, and
 * `open`, which mounts the hook with an equal feed each time. One test shifts the wall between two
 * pages, the other checks when the loaded pages are cut back.
 */
import { waitFor } from '@testing-library/react-native';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../../service/demo/communities';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { wallPost } from '../../../service/vk/wallRecords';
import { useFoundPosts } from './foundPosts';

const service = testService();

/** An account with a parser of a wall of 40 posts. */
async function setUpWall() {
  const parserId = '01890000-0000-7000-8000-000000000001';
  const source_url = `https://vk.com/club${TOWN}`;
  // The dates fall as the ids rise, so post 1 is the newest one.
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
  const open = () =>
    renderSignedIn(() => useFoundPosts({ kind: 'wall', parserId, asked: [source_url] }));
  return { account, open };
}

test('a post deleted from a wall between two pages hides no other one', async () => {
  const { account, open } = await setUpWall();
  const { result } = await open();
  await waitFor(() => expect(result.current.data?.posts).toHaveLength(30));
  // The others move up: post 31 goes from offset 30 to 29, so a page from offset 30 would skip it.
  await account.vk('wall.delete', { owner_id: -TOWN, post_id: 1 });
  await result.current.fetchNextPage();
  // Still 40, as the first page was loaded with the deleted post in it.
  await waitFor(() => expect(result.current.data?.posts).toHaveLength(40));
});

test('a feed that is open in two places stays as long as it is when one of them is closed', async () => {
  const { open } = await setUpWall();
  const tab = await open();
  await waitFor(() => expect(tab.result.current.data?.posts).toHaveLength(30));
  await tab.result.current.fetchNextPage();
  const page = await open();
  await waitFor(() => expect(page.result.current.data?.posts).toHaveLength(40));
  await page.unmount();
  // A refetch asks again for the pages that are held, so 40 shows that both were kept for the tab.
  expect((await tab.result.current.refetch()).data?.posts).toHaveLength(40);
  await tab.unmount();
  const again = await open();
  // Nobody was left watching, so only the first page remained.
  expect(again.result.current.data?.posts).toHaveLength(30);
});
