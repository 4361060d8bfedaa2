import { TOWN } from '../../service/demo/communities';
import { FIRST_PERSON } from '../../service/demo/people';
import type { TestAccount } from '../../service/testing/testAccount';
import type { User } from './User';

/** Has written to the active community, which has yet to answer. */
const PERSON = 5;
const NAME = /^Артём Никитин,/;

export async function openInbox(user: User) {
  await user.press('Стена');
  await user.press('Действия со стеной');
  await user.press('Сообщения сообществу');
}

export async function openChat(user: User) {
  await openInbox(user);
  await user.press(NAME);
}

export const writeToTown = ({ account }: Pick<User, 'account'>) =>
  account.happens('writes', { group: TOWN, person: PERSON, text: 'Ау?' });

/** Whether the open chat shows it, and the field doesn't offer it again. */
export async function isWritten(user: User, placeholder: string, text: string) {
  const field = user.page.getByPlaceholder(placeholder);
  // The field can disappear between the two checks.
  const readValue = () => field.inputValue({ timeout: 500 }).catch(() => '');
  const isOffered = (await field.isVisible()) && (await readValue()) !== '';
  return !isOffered && (await user.sees(text));
}

type Message = { text: string; out: 0 | 1 };

/** The texts that the community (`out` 1) or the customer (0) has written, the oldest first. */
export async function textsInChat(account: TestAccount, out: 0 | 1 = 1) {
  const params = { peer_id: FIRST_PERSON + PERSON, count: 200 };
  const { items } = await account.vk<{ items: Message[] }>('messages.getHistory', params, TOWN);
  return items
    .filter((message) => message.out === out)
    .map(({ text }) => text)
    .reverse();
}
