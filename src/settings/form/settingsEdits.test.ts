import { formFromServer } from '@/core/settings/settingsForm';
import { createSettingsEditsStorage } from './settingsEdits';

test('unsaved settings lie in the secure storage of the phone until they are dropped', async () => {
  const record = formFromServer(null);
  const edits = (utmSource: string) =>
    ({ value: { ...record, utmSource }, bases: [record] }) as const;
  const storage = createSettingsEditsStorage();
  void storage.save(edits('первое'));
  await storage.save(edits('второе'));
  expect(await storage.read()).toEqual(edits('второе'));
  void storage.save(edits('третье'));
  await storage.delete();
  expect(await storage.read()).toBeUndefined();
});
