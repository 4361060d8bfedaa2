import { onToast } from '@/core/toast';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { useUpdateTemplate } from './templates';

const service = testService();

test('what was written in a template that another device has deleted is on the clipboard', async () => {
  await signInTestAccount(service.url, { data: connectedAccount() });
  const told: string[] = [];
  onToast(({ message }) => told.push(message));
  const { result } = await renderSignedIn(useUpdateTemplate);
  const change = { id: '01890000-0000-7000-8000-000000000001', patch: { text: 'Куда сходить' } };
  await expect(result.current.mutateAsync(change)).rejects.toThrow();
  expect(global.testDevice.clipboard).toBe('Куда сходить');
  expect(told).toEqual(['Шаблон удалили. Ваш текст скопирован: вставьте его в новый шаблон']);
});
