import { SettingsReadSchema } from '@/records/settings/settings';
import { captureAccountSession, changeAccountSession } from '../session/accountSession';
import { deleteStoredSettings, readStoredSettings, writeStoredSettings } from './storedSettings';

const record = (fields: object) => SettingsReadSchema.parse({ vk_token: 'key', ...fields });

test('the copy keeps the address that it knows, and none is left for an account that is gone', async () => {
  const session = captureAccountSession();
  await writeStoredSettings(record({ backend_host: 'my.example', backend_port: 81 }), session);
  await writeStoredSettings(record({ backend_host: 'localhost', tg_enabled: true }), session);
  expect(await readStoredSettings(session)).toMatchObject({
    backend_host: 'my.example',
    backend_port: 81,
    tg_enabled: true,
  });

  const late = writeStoredSettings(record({ vk_token: 'other' }), session);
  changeAccountSession('next');
  await Promise.all([deleteStoredSettings(session), late]);
  expect([...testDevice.secure.values()]).toEqual([]);
  await expect(readStoredSettings(session)).rejects.toThrow('Account session changed');
});
