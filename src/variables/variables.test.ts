import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { testService } from '../../service/testing/testService';
import { warnOfNoValue } from './variables';

const service = testService();
const variables = [
  { name: 'море', value: '6' },
  { name: 'ветер', value: '' },
];
const text = 'Вода {море}, ветер {ветер}, снег {снег}, нас {подписчики}. if (a) { b }';

test.each([
  ['one’s own garage', true, 0, 'увидят «{ветер}», «{снег}».'],
  ['a team’s garage', false, 0, 'Если у него нет «{море}», «{ветер}», читатели'],
  ['no connection', true, 9, 'Не удалось проверить'],
])(
  '%s: the question names the variables that readers may see',
  async (_where, canUse, failures, said) => {
    const account = await signInTestAccount(service.url, {
      data: { ...connectedAccount(), variables },
    });
    if (failures > 0) await account.fault({ path: '/variables', lost: 'request', times: failures });
    const place = { groupId: String(TOWN), canUseVariables: canUse };
    const question = await warnOfNoValue('Отправить?', text, place, 'Звоните: {море}');
    expect(question).toContain(said);
    expect(question).toMatch(/В комментарии [^.]+ увидят «\{море\}»\.$/);
    expect(await warnOfNoValue('Отправить?', 'Вода {подписчики}', place)).toMatch(
      failures > 0 ? /проверить/ : /^Отправить\?$/,
    );
  },
);
