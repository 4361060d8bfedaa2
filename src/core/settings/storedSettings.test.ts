import { SettingsReadSchema } from '@/records/settings/settings';
import { captureAccountSession, changeAccountSession } from '../session/accountSession';
import { deleteSettingsCopy, readSettingsCopy, writeSettingsCopy } from './storedSettings';

const record = (fields: object) => SettingsReadSchema.parse({ vk_token: 'key', ...fields });

test('the copy keeps the address that it knows, and none is left for an account that is gone', async () => {
  const session = captureAccountSession();
  await writeSettingsCopy(record({ backend_host: 'my.example', backend_port: 81 }), session);
  await writeSettingsCopy(record({ backend_host: 'localhost', tg_enabled: true }), session);
  expect(await readSettingsCopy(session)).toMatchObject({
    backend_host: 'my.example',
    backend_port: 81,
    tg_enabled: true,
  });

  const late = writeSettingsCopy(record({ vk_token: 'other' }), session);
  changeAccountSession('next');
  await Promise.all([deleteSettingsCopy(session), late]);
  expect([...testDevice.secure.values()]).toEqual([]);
  await expect(readSettingsCopy(session)).rejects.toThrow('Account session changed');
});
