import { createSeriesOnce, validateSeries } from '@/garage/data/writes/createSeriesOnce';
import { scheduledAt } from '@/post/options/postTimer';
import type { ComposerHost } from '../draft/ComposerState';
import type { ComposerDraft } from '../draft/composerDraft';
import type { SavedItem } from './saveRules';

type Api = Pick<
  ComposerHost['api'],
  'scheduleValidate' | 'schedule' | 'getFresh' | 'list' | 'patch'
>;

/** How many posts the draft's schedule means; null without one. Throws if there would be none. */
export async function countSeries(
  api: Pick<Api, 'scheduleValidate'>,
  { scheduleEnabled, scheduleText, editorOptions }: ComposerDraft,
): Promise<number | null> {
  if (!scheduleEnabled || !scheduleText.trim()) return null;
  return (await validateSeries(api, scheduleText, editorOptions)).count;
}

/** Whether each post of the series takes the place of the one before. A story isn't on the wall. */
export const replacesPrevious = ({ replacePrevious, editorOptions }: ComposerDraft): boolean =>
  replacePrevious && !editorOptions.story.story_only;

/** Creates the posts of the schedule. Returns how many, and the stored post with its new revision. */
export async function createDraftSeries(
  api: Api,
  draft: ComposerDraft,
  { id, revision }: SavedItem,
): Promise<{ count: number; item: SavedItem } | null> {
  const count = await countSeries(api, draft);
  if (count === null) return null;
  const { scheduleText: schedule_text, editorOptions } = draft;
  const root = await createSeriesOnce(
    api,
    {
      garage_item_id: id,
      schedule_text,
      is_ad: editorOptions.is_ad,
      replace_previous: replacesPrevious(draft),
    },
    { edit_rev: revision, scheduled_at: scheduledAt(draft) },
  );
  return { count, item: { id, revision: root?.edit_rev } };
}
