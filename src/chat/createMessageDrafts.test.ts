/*
 * Runs the message drafts against the device's store: what `open` restores, and what a save then
 * writes, deletes or tries again. Each test signs in first, because without that `open` restores
 * nothing and sets no key, and saves are skipped.
 */
import { flushPendingSaves } from '@/core/session/autosaveTimer';
import { useAuth } from '@/core/session/useAuth';
import { accountDraftStore } from '@/drafts/draftStore';
import { getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { createMessageDrafts } from './createMessageDrafts';

// An array whose entry has no `text`, a draft that is null, and JSON that breaks off: the first
// two are filtered out, the third fails to parse and gives no drafts.
test.each(['[{"id":"message","message":"Старое"}]', '{"a":null}', '{"a'])(
  'the device’s copy %s keeps no new message from being stored',
  async (stored) => {
    useAuth.setState({ isAuthenticated: true });
    const { key } = accountDraftStore('support');
    await setDeviceItem(key, stored);
    const drafts = createMessageDrafts('support');
    await drafts.open();
    drafts.change('chat', { text: 'Новое' });
    await drafts.flush();
    expect(await getDeviceItem(key)).toBe('{"chat":{"text":"Новое"}}');
  },
);

test('a draft that is sent or dropped right after the start doesn’t come back at the next one', async () => {
  useAuth.setState({ isAuthenticated: true });
  const { key } = accountDraftStore('support');
  await setDeviceItem(key, '{"chat":{"text":"Старое"}}');
  const drafts = createMessageDrafts('support');
  await drafts.open();
  drafts.drop('chat');
  // No draft is left, which differs from the text that was restored, so the item is deleted.
  await drafts.flush();
  expect(await getDeviceItem(key)).toBeNull();
});

test('a message typed on a full phone is stored once there is room', async () => {
  jest.spyOn(console, 'warn').mockImplementation();
  useAuth.setState({ isAuthenticated: true });
  const drafts = createMessageDrafts('support');
  await drafts.open();
  const full = jest.spyOn(testDevice.plain, 'set').mockImplementation(() => {
    throw new Error('database or disk is full');
  });
  drafts.change('chat', { text: 'Здравствуйте' });
  await drafts.flush();
  full.mockRestore();
  // The text hasn't changed since the failed save. It is written only because the failure made
  // `written` undefined; otherwise it would pass for stored and be skipped.
  await flushPendingSaves();
  expect(await getDeviceItem(accountDraftStore('support').key)).toContain('Здравствуйте');
});
