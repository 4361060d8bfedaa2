import { formFromServer } from '@/core/settings/settingsForm';
import { createSettingsEditsStorage } from './settingsEdits';

test('unsaved settings lie in the secure storage of the phone until they are dropped', async () => {
  const record = formFromServer(null);
  const edits = (utmSource: string) =>
    ({ value: { ...record, utmSource }, bases: [record] }) as const;
  const storage = createSettingsEditsStorage();
  void storage.keep(edits('первое'));
  await storage.keep(edits('второе'));
  expect(await storage.read()).toEqual(edits('второе'));
  void storage.keep(edits('третье'));
  await storage.drop();
  expect(await storage.read()).toBeUndefined();
});
