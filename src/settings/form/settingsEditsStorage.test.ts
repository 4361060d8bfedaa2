import { formFromServer } from '@/core/settings/settingsForm';
import { settingsEditsStorage } from './settingsEditsStorage';

test('unsaved settings lie in the secure storage of the phone until they are dropped', async () => {
  const record = formFromServer(null);
  const edits = (utmSource: string) =>
    ({ value: { ...record, utmSource }, bases: [record] }) as const;
  const shelf = settingsEditsStorage();
  void shelf.keep(edits('первое'));
  await shelf.keep(edits('второе'));
  expect(await shelf.read()).toEqual(edits('второе'));
  void shelf.keep(edits('третье'));
  await shelf.drop();
  expect(await shelf.read()).toBeUndefined();
});
