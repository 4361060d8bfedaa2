/*
 * Runs the sheet hook beside the form's draft hook to check what a finished sheet leaves in the
 * form. Both tests take the same path: open the sheet, edit its copy, finish it, then read the
 * form's bot. The first also changes the form while the sheet is open, and the second follows an
 * emptied greeting.
 */
import { act, waitFor } from '@testing-library/react-native';
import type { BotConfigV2 } from '@/records/bot/bot';
import { renderSignedIn } from '@/testing/renderSignedIn';
import { signInTestAccount } from '@/testing/testSignIn';
import { demoBot } from '../../../../../service/demo/bots';
import { TOWN } from '../../../../../service/demo/communities';
import { connectedAccount, connectedGroups } from '../../../../../service/demo/connectedAccount';
import { testService } from '../../../../../service/testing/testService';
import { SettingsFormProvider } from '../../../form/SettingsFormProvider';
import { useBotConfigDraft } from '../../data/useBotConfigDraft';
import { patchScenario } from '../editBot';
import { useBotSheet } from './useBotSheet';

const service = testService();
const town = String(TOWN);

async function renderSheet() {
  const groups = connectedGroups().map((group) =>
    group.group_id === town ? { ...group, bot: demoBot() } : group,
  );
  await signInTestAccount(service.url, { data: connectedAccount({ groups }) });
  // Both hooks run under one provider, so what the sheet merges on finishing can be read from
  // `draft`.
  const { result } = await renderSignedIn(
    () => ({ draft: useBotConfigDraft(town), sheet: useBotSheet(town, () => {}) }),
    SettingsFormProvider,
  );
  // `open` takes the form's bot as its base and does nothing while there is none.
  await waitFor(() => expect(result.current.draft.cfg).toBeTruthy());
  return result;
}

test('a sheet brings only its own edits into a form that has changed meanwhile', async () => {
  const result = await renderSheet();
  // Returns a function of the bot, which suits both the sheet's `edit` and the form's `setBot`.
  const rename = (id: string, label: string) => (bot: BotConfigV2) =>
    patchScenario(bot, id, { label });

  await act(() => result.current.sheet.open({ pages: [{ scenarioId: 'news' }] }));
  await act(() => result.current.sheet.edit(rename('news', 'Новости')));
  // As after a save of another device.
  await act(() => result.current.draft.setBot(rename('ad', 'Рекламодателям')));
  // The sheet still holds the old label of `ad`. Finishing compares its copy with its base, finds
  // only `news` changed, and lays that over the newest bot; writing the whole copy back would undo
  // the other rename.
  await act(() => {
    const { sheet, finish } = result.current.sheet;
    if (sheet) finish(sheet);
  });
  const labels = result.current.draft.cfg?.scenarios.map(({ label }) => label);
  expect(labels).toEqual(['Рекламодателям', 'Новости', 'Частые вопросы']);
});

test('an emptied greeting is the usual one again: VK refuses a message without a text', async () => {
  const result = await renderSheet();
  // `field_ref` tells the sheet which field the message came from; an empty text is turned into
  // `null` only for a greeting or a `final_text`.
  const message = { field_ref: 'greeting', raw_text: 'Привет', text: 'Привет', buttons: [] };
  // Gives the sheet a base of 'Привет', so that the final `null` differs from it and is merged
  // into the form.
  await act(() => result.current.draft.setBot({ greeting: 'Привет' }));
  await act(() => result.current.sheet.open({ message }));
  await act(() => result.current.sheet.edit((bot) => ({ ...bot, greeting: '' })));
  await act(() => {
    const { sheet, finish } = result.current.sheet;
    if (sheet) finish(sheet);
  });
  expect(result.current.draft.cfg?.greeting).toBeNull();
});
