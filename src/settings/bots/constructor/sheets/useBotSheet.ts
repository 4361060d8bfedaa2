import { useEffect, useState } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { normalizeGroupId } from '@/core/community/communityIds';
import { isDeepEqual } from '@/core/isDeepEqual';
import { flushPendingSaves } from '@/core/session/autosaveTimer';
import { usePersistedForm } from '@/drafts/usePersistedForm';
import type { BotConfigV2 } from '@/records/bot/bot';
import { effectiveBotConfig } from '@/records/bot/botConfig';
import type { SimulationMessage } from '@/records/bot/botRuns';
import { mergeBots } from '../../../form/mergeBots';
import { useSettingsForm } from '../../../form/SettingsFormProvider';
import { useBotConfigDraft } from '../../data/useBotConfigDraft';
import type { BotEdit } from '../botEditing';
import { patchBotField, readBotField } from '../botFields';

/** The questions of a button or of a nested list, or one of them. */
export type SheetPage = { scenarioId: string; stepId?: string };

/** What a sheet edits: the pages that lead to the open one, or a message of the test dialogue. */
type Content = { pages: SheetPage[] } | { message: SimulationMessage };

export type BotSheet = Content & {
  /** The bot when the sheet was opened. */
  base: BotConfigV2;
  copy: BotConfigV2;
  focus?: { field: string };
  /** Gets the bot with the edits of the sheet. */
  onDone?: (bot: BotConfigV2) => void;
};

export type OpenSheet = (
  content: Content,
  options?: Partial<Pick<BotSheet, 'base' | 'focus' | 'onDone'>>,
) => void;

/** The unfinished edits of a sheet: only the scenarios that it has changed, before and after. */
type SheetDraft = { content: Content; before: BotConfigV2; after: BotConfigV2 };

/** Lays edits over a bot that may have changed since they were begun. */
const rebase = (after: BotConfigV2, before: BotConfigV2, newest: BotConfigV2) =>
  mergeBots(after, [before], newest) as BotConfigV2;

const omitShared = (bot: BotConfigV2, other: BotConfigV2): BotConfigV2 => ({
  ...bot,
  scenarios: bot.scenarios.filter((scenario) => !other.scenarios.includes(scenario)),
});

/** VK refuses a message without a text, so an emptied greeting or ending is the bot's usual one again. */
function replaceEmptied(copy: BotConfigV2, { field_ref }: SimulationMessage): BotConfigV2 {
  const path = field_ref ?? '';
  const isEmptied = /^greeting$|\.final_text$/.test(path) && readBotField(copy, path) === '';
  return isEmptied ? patchBotField(copy, path, null) : copy;
}

function toDraft({ base, copy, ...sheet }: BotSheet): SheetDraft | null {
  if (isDeepEqual(base, copy)) return null;
  const content = 'pages' in sheet ? { pages: sheet.pages } : { message: sheet.message };
  return { content, before: omitShared(base, copy), after: omitShared(copy, base) };
}

/**
 * The open sheet of the constructor. It edits a copy of the bot, because the form below it may take over what another
 * device saves; its own changes are merged into the form at the end. Until then they are a draft on the device, with
 * which the sheet opens again after the app was killed.
 */
export function useBotSheet(groupId: string, onEdited: () => void) {
  const { cfg, setBot } = useBotConfigDraft(groupId);
  const { findGroup } = useSettingsForm();
  const [store] = useState(() => createStore<{ sheet: BotSheet | null }>(() => ({ sheet: null })));
  const draft = usePersistedForm('bot', normalizeGroupId(groupId), () => ({
    edits: null as SheetDraft | null,
  }));

  const [isRestored, setIsRestored] = useState(false);
  useEffect(() => {
    if (!draft || !cfg || isRestored) return;
    setIsRestored(true);
    const { edits } = draft.store.getState();
    if (!edits || store.getState().sheet) return;
    const copy = rebase(edits.after, edits.before, cfg);
    if (isDeepEqual(copy, cfg)) draft.change({ edits: null });
    else store.setState({ sheet: { ...edits.content, base: cfg, copy } });
  }, [draft, cfg, isRestored, store]);

  const update = (change: (sheet: BotSheet) => BotSheet) =>
    store.setState(({ sheet }) => ({ sheet: sheet && change(sheet) }));

  async function close() {
    store.setState({ sheet: null });
    // The draft goes only when the form has stored the edits that were merged into it.
    await flushPendingSaves();
    if (!store.getState().sheet) draft?.change({ edits: null });
  }

  return {
    sheet: useStore(store, ({ sheet }) => sheet),
    close: () => void close(),
    update,

    open: ((content, { base = cfg, ...options } = {}) => {
      if (base) store.setState({ sheet: { ...content, ...options, base, copy: base } });
    }) as OpenSheet,

    edit(change: BotEdit) {
      update((sheet) => ({ ...sheet, copy: change(sheet.copy) }));
      const { sheet } = store.getState();
      draft?.change({ edits: sheet && toDraft(sheet) });
    },

    finish(edited: BotSheet) {
      const { base, onDone = onEdited } = edited;
      const copy = 'message' in edited ? replaceEmptied(edited.copy, edited.message) : edited.copy;
      if (!isDeepEqual(copy, base)) {
        setBot((newest) => rebase(copy, base, newest));
        const bot = effectiveBotConfig(findGroup(groupId) ?? {});
        if (bot) onDone(bot);
      }
      void close();
    },
  };
}
