import { createSeriesOnce, getTimezoneOffset } from '@/garage/data/writes/createSeriesOnce';
import type { ComposerHost } from '../draft/ComposerState';
import type { ComposerDraft } from '../draft/composerDraft';
import type { SavedItem } from './saveRules';

type Api = Pick<
  ComposerHost['api'],
  'scheduleValidate' | 'schedule' | 'getFresh' | 'list' | 'patch'
>;

/** How many posts the draft's schedule means; null without one. Throws if the service can't parse it. */
export async function countSeries(
  api: Pick<Api, 'scheduleValidate'>,
  { scheduleEnabled, scheduleText }: ComposerDraft,
): Promise<number | null> {
  if (!scheduleEnabled || !scheduleText.trim()) return null;
  const { error, count } = await api.scheduleValidate({
    schedule_text: scheduleText,
    tz_offset_minutes: getTimezoneOffset(),
  });
  if (error) throw new Error(error);
  return count;
}

/** Creates the posts of the schedule. Returns how many, and the stored post with its new revision. */
export async function createDraftSeries(
  api: Api,
  draft: ComposerDraft,
  { id, revision }: SavedItem,
): Promise<{ count: number; item: SavedItem } | null> {
  const count = await countSeries(api, draft);
  if (count === null) return null;
  const { scheduleText: schedule_text, replacePrevious, editorOptions } = draft;
  const root = await createSeriesOnce(
    api,
    {
      garage_item_id: id,
      schedule_text,
      is_ad: editorOptions.is_ad,
      replace_previous: replacePrevious,
    },
    { edit_rev: revision },
  );
  return { count, item: { id, revision: root?.edit_rev } };
}
