import { waitFor } from '@testing-library/react-native';
import { Alert } from 'react-native';
import { onToast } from '@/core/toast';
import { fastForward } from '@/testing/fastForward';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { connectedAccount } from '../../../service/demo/connectedAccount';
import { testService } from '../../../service/testing/testService';
import { useCreateTemplate, useTemplatesList, useUpdateTemplate } from './templates';

const service = testService();

test('what was written in a template that another device has deleted is on the clipboard', async () => {
  await signInTestAccount(service.url, { data: connectedAccount() });
  const told: string[] = [];
  onToast(({ message }) => told.push(message));
  const { result } = await renderSignedIn(useUpdateTemplate);
  const seen = { title: 'Афиша', text: 'Куда', attachments: [] };
  const patch = { text: 'Куда сходить' };
  const change = { id: '01890000-0000-7000-8000-000000000001', patch, seen };
  await expect(result.current.mutateAsync(change)).rejects.toThrow();
  await waitFor(() =>
    expect(told).toEqual(['Шаблон удалили. Ваш текст скопирован: вставьте его в новый шаблон']),
  );
  expect(global.testDevice.clipboard).toBe('Куда сходить');
});

test('another photo that never arrived is not taken for the one that a template has', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const photo = (url: string) => [{ type: 'photo' as const, url }];
  const fields = { title: 'Афиша', text: 'Куда сходить', attachments: photo('/uploads/1.jpg') };
  const { id } = await account.request<{ id: string }>('POST', '/templates', fields);
  const told: string[] = [];
  onToast(({ message }) => told.push(message));
  const { result } = await renderSignedIn(useUpdateTemplate);
  const change = { id, patch: { attachments: photo('/uploads/2.jpg') }, seen: fields };
  await account.fault({ method: 'PATCH', path: '/templates/*', lost: 'request' });
  await expect(result.current.mutateAsync(change)).rejects.toThrow();
  await account.fault({ method: 'PATCH', path: '/templates/*', lost: 'reply' });
  await result.current.mutateAsync(change);
  expect(told).toEqual([expect.stringContaining('Нет связи'), 'Шаблон обновлён']);
});

test('a template saved again without a connection shows once, and is not called missing', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const told: string[] = [];
  onToast(({ message }) => told.push(message));
  const { result } = await renderSignedIn(() => ({
    ...useTemplatesList(),
    create: useCreateTemplate().mutateAsync,
  }));
  await waitFor(() => expect(result.current.isSuccess).toBe(true));
  await account.fault({ method: 'POST', path: '/templates', lost: 'reply', outage: 60_000 });
  const template = {
    body: { title: 'Афиша', text: 'Куда сходить', attachments: [] },
    attempts: { sent: [], known: [] },
    flush: async () => {},
  };
  const save = () => fastForward(result.current.create(template).catch(() => {}));
  await save();
  await save();
  const text = expect.stringContaining('Возможно, шаблон не создан');
  expect(told).toEqual([text, text]);
  expect(result.current.templates).toHaveLength(1);
  await account.clearFaults();
  await save();
  await waitFor(() => expect(result.current.templates[0]?.id).not.toContain('temp'));
  expect(result.current.templates).toHaveLength(1);
});

test('one’s own text, whose reply was lost, is written over without a question', async () => {
  const account = await signInTestAccount(service.url, { data: connectedAccount() });
  const seen = { title: 'Афиша', text: 'Куда', attachments: [] };
  const { id } = await account.request<{ id: string }>('POST', '/templates', seen);
  const { result } = await renderSignedIn(useUpdateTemplate);
  const save = (text: string) => result.current.mutateAsync({ id, patch: { text }, seen });
  await account.fault({ method: 'PATCH', path: '/templates/*', lost: 'reply', outage: 60_000 });
  await expect(fastForward(save('Куда сход'))).rejects.toThrow();
  await account.clearFaults();
  const asked = jest.spyOn(Alert, 'alert');
  await save('Куда сходить');
  expect(asked).not.toHaveBeenCalled();
});
