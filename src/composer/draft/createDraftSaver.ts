import { isCancel } from 'axios';
import type { StoreApi } from 'zustand';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { isEmptyPatch, isSame } from '@/core/revisions/writeState';
import { refusalStatus } from '@/core/service/outcome';
import type { UnsavedEdits } from '@/editor/session/unsavedEdits';
import { GARAGE_KEY } from '@/garage/data/scope/garageScope';
import { createSeriesOnce } from '@/garage/data/writes/createSeriesOnce';
import { applyGaragePatch } from '@/garage/data/writes/garageUpdate';
import { showAlert } from '@/platform/alert';
import type { DraftText } from '@/post/text/createDraftText';
import { replaceWork, type WorkPlace } from '@/post/unsaved/unsavedWork';
import type { GarageUpdate } from '@/records/garage';
import { generateUuidv7 } from '@/records/stamps';
import { toast } from '@/ui/toast';
import { buildPostPayload } from './buildPostPayload';
import type { ComposerHost, ComposerState, Target } from './ComposerState';
import type { OpenRequest } from './draftBackups';
import { isSameText } from './isSameText';
import { ORD_DISABLED_HINT } from './ordDraftFields';
import { personalMaker, teamMaker } from './postMakers';
import {
  draftProblem,
  publicationDelay,
  type SavedItem,
  type SaveOutcome,
  sentOutcome,
  updateOfPayload,
} from './saveRules';

type OpenDraft = {
  store: StoreApi<ComposerState>;
  text: DraftText;
  place: WorkPlace;
  /** Brings the device's copy of the draft up to date. */
  secure: () => Promise<void>;
  host: () => ComposerHost;
  target: () => Target | null;
  isOpen: () => boolean;
  startAfresh: () => void;
};

/** Where the user wants to be once his post is stored. */
type After = 'closed' | 'editing' | 'here';

const beingSaved = new Set<string>();

/** A save goes on when its composer has closed; the draft comes back only if it fails. */
export const isBeingSaved = (draftId: string) => beingSaved.has(draftId);

/** Makes a post of a draft, once, and tells every outcome, whether the composer is still open or not. */
export function createDraftSaver({ store, text, place, secure, host, ...draft }: OpenDraft) {
  const isShared = () => host().scope.kind === 'shared';
  const maker = () => (isShared() ? teamMaker(host().api) : personalMaker(host().createPost));

  function payloadOf(immediate: boolean, delaySeconds: number) {
    const { draft: written } = store.getState();
    return buildPostPayload({
      ...written,
      ...written.editorOptions,
      text: text.read(),
      targetId: draft.target()?.group_id ?? '',
      immediate,
      delaySeconds,
      sourceTemplate: written.sourceText,
      sourceGroupName: written.authorName,
    });
  }

  /** The time that the user may set here. */
  function timer() {
    const { timerEnabled, dateStr, timeStr } = store.getState().draft;
    return { timerEnabled: timerEnabled && host().canPublish, dateStr, timeStr };
  }

  /** What has been written since the post was sent. */
  function changesSince({ sent }: OpenRequest): GarageUpdate {
    const now = updateOfPayload(payloadOf(false, 0), timer());
    const changed = Object.entries(now).filter(
      ([key, value]) => !isSame(value, sent[key as keyof GarageUpdate]),
    );
    return Object.fromEntries(changed);
  }

  async function runTask(task: ComposerState['task'], run: () => Promise<void>) {
    const { id } = store.getState();
    store.setState({ task });
    beingSaved.add(id);
    try {
      await run();
    } catch (error) {
      // Elsewhere in the app nobody would know what the reason is about.
      const about = draft.isOpen() ? '' : 'Новость осталась в черновике. ';
      if (!isCancel(error)) toast.error(about + extractErrorMessage(error));
    }
    beingSaved.delete(id);
    store.setState({ task: null });
  }

  async function saveDraft(immediate: boolean, closeAfterSave = true): Promise<void> {
    const { draft: written, task, isUploading } = store.getState();
    const target = draft.target();
    if (task || isUploading || !target || draftProblem(text.read(), written)) return;
    if (immediate && isShared()) return;
    // From here on the post belongs to the community that the screen shows, whichever the account turns to.
    store.setState({ targetGroup: target.group_id });
    await runTask('saving', async () => {
      if (!(await host().confirmMedia())) return;
      await save(immediate, closeAfterSave ? 'closed' : 'editing');
    });
  }

  async function save(immediate: boolean, after: After) {
    const { draft: written, request: last } = store.getState();
    if (immediate && written.isAd && !host().ordEnabled) return toast.error(ORD_DISABLED_HINT);
    const delay = immediate ? 0 : publicationDelay(timer(), Date.now());
    if (typeof delay === 'object') return toast.error(delay.problem);
    if (!immediate) await countSeries();

    const earlier = last && (await maker().find(last));
    if (last && earlier) return goOn(earlier, last, { immediate, after });

    const payload = payloadOf(immediate, delay);
    const request: OpenRequest = {
      // Should the last try arrive yet, this one makes no second post.
      id: last?.immediate === immediate ? last.id : generateUuidv7(),
      immediate,
      sentAt: Date.now(),
      sent: updateOfPayload(payload, timer()),
    };
    store.setState({ request });
    await secure();
    const outcome = await maker()
      .make(payload, request)
      .catch((error) => {
        if (refusalStatus(error)) store.setState({ request: undefined });
        throw error;
      });
    await finish(outcome, request, after);
  }

  /** The last try has arrived after all: what the user wants now is done to that post. */
  async function goOn(
    outcome: SaveOutcome,
    request: OpenRequest,
    { immediate, after }: { immediate: boolean; after: After },
  ): Promise<void> {
    const changes = changesSince(request);
    const isStored = outcome.kind === 'saved';
    if (isStored && !isSameText(request.sent.text, text.read())) {
      beginAnother();
      return save(immediate, after);
    }
    if (!isStored || (!immediate && isEmptyPatch(changes))) return finish(outcome, request, after);
    const { api } = host();
    const sent = { ...request.sent, ...changes };
    let { item } = outcome;
    try {
      if (!isEmptyPatch(changes)) {
        const { id, edit_rev } = await api.patch(item.id, changes, item.revision);
        item = { id, revision: edit_rev };
      }
      const now = immediate ? sentOutcome(await api.sendNow(item.id)) : { ...outcome, item };
      return finish(now, { ...request, immediate, sent }, after);
    } catch (error) {
      toast.error(extractErrorMessage(error));
      await continueInEditor(item, request);
    }
  }

  async function finish(outcome: SaveOutcome, request: OpenRequest, after: After) {
    if (outcome.kind === 'failed') {
      store.setState({ request: undefined });
      return toast.error(outcome.message);
    }
    if (outcome.kind === 'published') {
      const { text: words, attachments } = changesSince(request);
      const hasMore = words !== undefined || attachments !== undefined;
      toast.success(`Новость отправлена в VK${hasMore ? ' без последних правок' : ''}`);
      const { showGarage } = host();
      if (hasMore) beginAnother();
      else end(after);
      return tellPublished(outcome, showGarage);
    }
    const { item } = outcome;
    let series = '';
    if (outcome.kind === 'refused') toast.error(outcome.message, undefined, 10_000);
    else series = await tellSaved(item);
    if (!isSameText(request.sent.text, text.read())) return beginAnother();
    if (!isEmptyPatch(changesSince(request)) || series)
      return continueInEditor(item, request, series);
    if (outcome.kind === 'refused') end('closed');
    else end(after, item.id);
  }

  function tellPublished(
    { warning, storyFailure }: Extract<SaveOutcome, { kind: 'published' }>,
    showGarage: () => void,
  ) {
    if (warning) showAlert('Пост вышел, но есть замечание', warning);
    if (!storyFailure) return;
    showAlert('Пост вышел, история не вышла', storyFailure, [
      { text: 'Открыть в Гараже', onPress: showGarage },
      { text: 'Понятно', style: 'cancel' },
    ]);
  }

  /** Makes the series too, if one was asked for; returns its days when the user has to try again. */
  async function tellSaved(item: SavedItem): Promise<string> {
    const { draft: written } = store.getState();
    const what = written.editorOptions.story.story_only ? 'История' : 'Новость';
    try {
      const count = await countSeries();
      if (count === null) {
        toast.success(`${what} добавлена в гараж`);
        return '';
      }
      const { scheduleText: schedule_text, replacePrevious, isAd: is_ad } = written;
      const schedule = { schedule_text, is_ad, replace_previous: replacePrevious };
      const root = await createSeriesOnce(
        host().api,
        { garage_item_id: item.id, ...schedule },
        { edit_rev: item.revision },
      );
      item.revision = root?.edit_rev;
      refreshLists();
      toast.success(`${what} в гараже + ${count} по расписанию`);
      return '';
    } catch (error) {
      if (isCancel(error)) throw error;
      toast.error(`${what} в гараже без расписания. ${extractErrorMessage(error)}`);
      // A series that may have been made is not offered a second time.
      return refusalStatus(error) ? written.scheduleText : '';
    }
  }

  /** How many posts the schedule makes; null without one. Throws what the service can't understand. */
  async function countSeries(): Promise<number | null> {
    const { scheduleEnabled, scheduleText } = store.getState().draft;
    if (!scheduleEnabled || !scheduleText.trim()) return null;
    const { error, count } = await host().api.scheduleValidate({ schedule_text: scheduleText });
    if (error) throw new Error(error);
    return count;
  }

  function refreshLists() {
    for (const queryKey of [GARAGE_KEY, ['posts']])
      void host().cache.invalidateQueries({ queryKey });
  }

  /** The draft is over. */
  function end(after: After, id?: string) {
    const { onBack, showGarage, onCreated } = host();
    draft.startAfresh();
    void secure();
    if (!draft.isOpen() || after === 'here') return;
    if (after === 'editing' && id) return onCreated(id);
    onBack?.();
    if (id && !isShared()) showGarage();
  }

  /** The post has gone its way as it was sent; what stands here now is another one. */
  function beginAnother() {
    store.setState({ id: generateUuidv7(), request: undefined, targetGroup: null });
    void secure();
  }

  /** The post is stored: what was written since goes on as unsaved edits of it, in its own editor. */
  async function continueInEditor(item: SavedItem, request: OpenRequest, series = '') {
    const { id } = store.getState();
    const stored = await host().api.getFresh(item.id);
    const isSeen = !item.revision || item.revision === stored.edit_rev;
    const known = applyGaragePatch(stored, request.sent, stored.updated_at);
    const edits: UnsavedEdits = {
      id: item.id,
      base: isSeen ? stored : { ...known, edit_rev: item.revision ?? stored.edit_rev },
      changes: changesSince(request),
      media: { uploads: [] },
      series,
    };
    await replaceWork(place, id, edits);
    const wasOpen = draft.isOpen();
    const { onCreated } = host();
    draft.startAfresh();
    if (wasOpen) onCreated(item.id, stored);
    else toast.info('Последние правки новости ждут в её редакторе');
  }

  return {
    saveDraft,

    /** Learns what has become of a request that an earlier run of the app has sent. */
    async checkRequest() {
      const { request } = store.getState();
      if (!request) return;
      await runTask('checking', async () => {
        // Without an answer nothing stands in the way: the next save asks again.
        const outcome = await maker()
          .find(request)
          .catch(() => null);
        if (outcome) await finish(outcome, request, 'here');
      });
    },
  };
}
