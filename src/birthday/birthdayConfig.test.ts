import { QueryClient } from '@tanstack/react-query';
import { signInTestAccount } from '@/testing/testSignIn';
import { TOWN } from '../../service/demo/communities';
import { connectedAccount } from '../../service/demo/connectedAccount';
import { testService } from '../../service/testing/testService';
import { saveBirthdayConfig } from './birthdayConfig';

const service = testService();

test('a text of blanks is saved as none, so that the standard one is published', async () => {
  await signInTestAccount(service.url, { data: connectedAccount() });
  const save = (text: string) =>
    saveBirthdayConfig(new QueryClient(), String(TOWN), (form) => ({ ...form, text }));
  expect(await save(' \n ')).toMatchObject({ text: '' });
  expect(await save(' Ура!\n')).toMatchObject({ text: ' Ура!\n' });
});
