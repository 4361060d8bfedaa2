/*
 * Runs the mention tool against a fake VK with a few known pages. The table pairs texts with their
 * expected results, and the other tests check how often VK is asked and what happens when it
 * refuses.
 */
import { resolveVkMentions } from './resolveVkMentions';

/**
 * Screen names with the type and id that VK resolves them to. Three kinds of community share id 5,
 * and all are expected to become `club5`.
 */
const names: Record<string, unknown> = {
  durov: ['user', 1],
  dk_oktyabr: ['group', 5],
  mayak: ['page', 5],
  salut: ['event', 5],
  app: ['application', 9],
};

/** Answers as VK does, and notes what it was asked. */
function vk() {
  const asked: string[] = [];
  const call = async (method: string, params: Record<string, unknown>) => {
    // Takes the first parameter whatever its name, so the fake doesn't depend on how the tool
    // calls it.
    const [value] = Object.values(params);
    asked.push(`${method} ${value}`);
    if (method === 'utils.resolveScreenName') {
      const [type, object_id] = (names[String(value)] ?? []) as [string?, number?];
      return type ? { type, object_id } : [];
    }
    // User 404 doesn't exist, which is why the link to `id404` has to stay as typed.
    if (method === 'users.get') return value === 404 ? [] : [{ first_name: 'Анна', last_name: '' }];
    return { groups: [{ name: ' Клуб [12+] «Волна» ' }] };
  };
  return { asked, call };
}

/**
 * The name from the fake with its outer spaces trimmed and its square brackets made round, since
 * those would clash with the brackets of the mention.
 */
const CLUB = '[club5|Клуб (12+) «Волна»]';

test.each([
  ['Мы тут: https://vk.com/club5, и vk.ru/public05/.', `Мы тут: ${CLUB}, и ${CLUB}.`],
  ['m.vk.com/dk_oktyabr (www.vk.com/Event5)', `${CLUB} (${CLUB})`],
  ['vk.com/mayak и vk.com/salut', `${CLUB} и ${CLUB}`],
  ['Пишите vk.com/durov!', 'Пишите [id1|Анна]!'],
  ['Уже есть [vk.com/club5|клуб] и [club5|сайт vk.com/club5 тут]', null],
  ['https://example.com/vk.com/club5 a.ru/?to=vk.com/club5 my-vk.com/club5 my.vk.com/club5', null],
  ['vk.com/club5?w=1 vk.com/club5#a vk.com/club5/photos vk.com/club5-1 @vk.com/club5', null],
  ['vk.com/wall-5_1 vk.com/7days vk.com/a VK.com/club5', null],
  ['vk.com/app vk.com/nobody vk.com/id404', null],
  ['', null],
])('%s', async (text, expected) => {
  // Null in the table means that the text must come back unchanged.
  expect(await resolveVkMentions(text, vk().call)).toBe(expected ?? text);
});

test('asks once for a page that is linked several times', async () => {
  const { asked, call } = vk();
  await resolveVkMentions('vk.com/durov https://vk.com/durov/ m.vk.ru/durov', call);
  expect(asked).toEqual(['utils.resolveScreenName durov', 'users.get 1']);
});

test('a refusal by VK fails the whole tool', async () => {
  const call = async (method: string) => {
    // Only the user lookup fails, so the link to the club could be resolved, yet the whole call
    // has to reject.
    if (method === 'users.get') throw new Error('Слишком много запросов');
    return vk().call(method, { id: 5 });
  };
  await expect(resolveVkMentions('vk.com/club5 vk.com/id1', call)).rejects.toThrow('Слишком много');
});
