import { TOWN } from '../../service/demo/communities';
import type { TestAccount } from '../../service/testing/testAccount';
import type { User } from './User';

export async function openCover(user: User) {
  await user.press(user.page.getByRole('button', { name: 'Обложка', exact: true }));
}

/** The texts on the cover of the town, by which a design is recognised. */
export async function getCoverTexts(account: TestAccount) {
  const path = `/vk/cover/config?group_id=${TOWN}`;
  const { blocks } = await account.request<{ blocks: { text: string }[] }>('GET', path);
  return blocks.map(({ text }) => text);
}
