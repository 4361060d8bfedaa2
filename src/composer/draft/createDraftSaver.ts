import { isCancel } from 'axios';
import { quotedName } from '@/core/community/quotedName';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { refusalStatus, replyOrLook } from '@/core/service/outcome';
import { toast } from '@/core/toast';
import type { UnsavedEdits } from '@/editor/session/unsavedEdits';
import { GARAGE_KEY } from '@/garage/data/scope/garageScope';
import { applyGaragePatch, isEmptyPatch } from '@/garage/data/writes/garagePatch';
import { fireExpandGarageSection } from '@/navigation/buses';
import { showAlert } from '@/platform/dialogs/alert';
import { showStoryResultError } from '@/post/story/storyErrors';
import { replaceWork } from '@/post/unsaved/unsavedWork';
import { generateUuidv7 } from '@/records/stamps';
import { quoteText } from '@/text/quoteText';
import type { ComposerState, OpenDraft } from './ComposerState';
import type { OpenRequest, Try } from './draftBackups';
import { draftReader } from './draftReader';
import { isSameText } from './isSameText';
import { countSeries, makeSeries } from './makeSeries';
import { ORD_DISABLED_HINT } from './ordDraftFields';
import { type MadePost, personalMaker, teamMaker } from './postMakers';
import {
  draftProblem,
  publicationDelay,
  type SavedItem,
  type SaveOutcome,
  sentOutcome,
} from './saveRules';
import { sourceUsed } from './sourceUsed';

const tryOf = ({ immediate, sentAt, sent }: Try): Try => ({ immediate, sentAt, sent });

/** Where the user wants to be once his post is stored. */
type After = 'closed' | 'editing' | 'here';

const beingSaved = new Set<string>();

/** A save goes on when its composer has closed; the draft comes back only if it fails. */
export const isBeingSaved = (draftId: string) => beingSaved.has(draftId);

/**
 * Makes a post of a draft, once, and tells every outcome, whether the composer is still open or not. With
 * it the draft is over: what was written since is an edit of the stored post, or a new draft.
 */
export function createDraftSaver(open: OpenDraft) {
  const { store, text, place, secure, host, target, isOpen, startAfresh } = open;
  const { payloadOf, timer, stored, changesSince } = draftReader(open);
  const isShared = () => host().scope.kind === 'shared';
  const maker = () => (isShared() ? teamMaker(host().api) : personalMaker(host().createPost));
  /** Somebody has put another text in the place of the one that was sent. */
  const isAnother = ({ sent }: OpenRequest) => !isSameText(sent.text, text.read());

  const placeOf = ({ sent: { target_group } }: OpenRequest) =>
    host().groups.find(({ group_id }) => group_id === target_group)?.display_name ?? 'VK';

  /** The garage that opens next shows the active community: a post of another one is not to be missed there. */
  const placeIn = (request: OpenRequest) =>
    isShared() || request.sent.target_group === host().activeGroupId
      ? ''
      : ` ${quotedName(placeOf(request))}`;

  async function runTask(task: ComposerState['task'], run: () => Promise<void>) {
    const { id } = store.getState();
    store.setState({ task });
    beingSaved.add(id);
    try {
      await run();
    } catch (error) {
      // Elsewhere in the app nobody would know what the reason is about.
      const about = isOpen() ? '' : 'Новость осталась в черновике. ';
      if (!isCancel(error)) toast.error(about + extractErrorMessage(error));
    }
    beingSaved.delete(id);
    store.setState({ task: null });
  }

  async function saveDraft(immediate: boolean, closeAfterSave = true): Promise<void> {
    const { draft, task, isUploading } = store.getState();
    const shown = target();
    if (task || isUploading || !shown || draftProblem(text.read(), draft)) return;
    if (immediate && isShared()) return;
    // From here on the post belongs to the community that the screen shows, whichever the account turns to.
    store.setState({ targetGroup: shown.group_id });
    await runTask('saving', async () => {
      if (!(await host().confirmMedia())) return;
      await save(immediate, closeAfterSave ? 'closed' : 'editing');
    });
  }

  async function save(immediate: boolean, after: After): Promise<void> {
    const { draft, request: last } = store.getState();
    if (immediate && draft.isAd && !host().ordEnabled) return toast.error(ORD_DISABLED_HINT);
    const delay = immediate ? 0 : publicationDelay(timer(), Date.now());
    if (typeof delay === 'object') return toast.error(delay.problem);
    // A schedule that the service does not understand is told before anything is made.
    if (!immediate) await countSeries(host().api, draft);

    const found = last && (await maker().find(last));
    if (found) return meetEarlier(found, immediate, after);

    const payload = payloadOf(immediate, delay);
    const request: OpenRequest = {
      id: last?.id ?? generateUuidv7(),
      immediate,
      sentAt: Date.now(),
      sent: stored(),
      earlier: last && [...(last.earlier ?? []), last].map(tryOf),
    };
    store.setState({ request });
    await secure();
    const made = await maker()
      .make(payload, request)
      .catch((error) => {
        // The tries before it can arrive yet.
        if (refusalStatus(error)) store.setState({ request: last });
        throw error;
      });
    // It came too late: the post was made of an earlier try.
    if (made.request !== request) return meetEarlier(made, immediate, after);
    await finish(made.outcome, request, after);
  }

  /** An earlier try has arrived after all. */
  async function meetEarlier(
    { outcome, request }: MadePost,
    immediate: boolean,
    after: After,
  ): Promise<void> {
    const isOut = outcome.kind === 'published';
    const isElsewhere = isOut && changesSince(request).target_group !== undefined;
    if (isElsewhere || (outcome.kind !== 'failed' && isAnother(request))) {
      if (isOut) {
        const what = `В «${placeOf(request)}» уже вышел пост ${quoteText(request.sent.text)}`;
        showAlert('Прошлая отправка тоже дошла', what);
      }
      beginAnother();
      return save(immediate, after);
    }
    return finish(...(await catchUp(outcome, request, immediate)), after);
  }

  /** What the user wants now is done to the post that an earlier try has made. */
  async function catchUp(
    outcome: SaveOutcome,
    request: OpenRequest,
    immediate: boolean,
  ): Promise<[SaveOutcome, OpenRequest]> {
    if (outcome.kind !== 'saved') return [outcome, request];
    const { api } = host();
    const changes = changesSince(request);
    let { item } = outcome;
    try {
      if (!isEmptyPatch(changes)) {
        const { id, edit_rev } = await api.patch(item.id, changes, item.revision);
        item = { id, revision: edit_rev };
      }
      const sent = { ...request.sent, ...changes };
      if (!immediate)
        return [
          { kind: 'saved', item },
          { ...request, sent },
        ];
      const post = await replyOrLook(api.sendNow(item.id, item.revision), async () => {
        const now = await api.getFresh(item.id);
        return now.status === 'sent' ? now : undefined;
      });
      return [sentOutcome(post), { ...request, immediate, sent }];
    } catch (error) {
      // In its own editor the post shows how it stands, and the edits wait for another try.
      await continueInEditor(item, request);
      throw error;
    }
  }

  async function finish(outcome: SaveOutcome, request: OpenRequest, after: After) {
    const { source_url: source } = request.sent;
    if (outcome.kind !== 'failed' && source) sourceUsed.fire(source);
    switch (outcome.kind) {
      case 'failed':
        store.setState({ request: undefined });
        return toast.error(outcome.message);
      case 'published':
        return finishPublished(outcome, request, after);
      case 'refused':
        await leaveStored(outcome.item, request, 'closed');
        return tellRefused(outcome);
      case 'saved': {
        const { item, days } = await tellSaved(outcome.item, request);
        return leaveStored(item, request, after, days);
      }
    }
  }

  function tellRefused({ message, story }: Extract<SaveOutcome, { kind: 'refused' }>) {
    const { storyWays, showGarage } = host();
    if (story) showStoryResultError(story, { ...storyWays, onOpenGarage: showGarage });
    else toast.error(message, undefined, 10_000);
  }

  function finishPublished(
    { warning, storyFailure }: Extract<SaveOutcome, { kind: 'published' }>,
    request: OpenRequest,
    after: After,
  ) {
    const { showGarage } = host();
    const changes = changesSince(request);
    const { text: words, attachments, target_group: place } = changes;
    const hasMore = [words, attachments, place].some((change) => change !== undefined);
    const done = request.sent.story_only ? 'История опубликована' : 'Новость отправлена в VK';
    toast.success(`${done}${isEmptyPatch(changes) ? '' : ' без последних правок'}`);
    if (hasMore) beginAnother();
    else end(after);
    if (warning) showAlert('Пост вышел, но есть замечание', warning);
    if (!storyFailure) return;
    showAlert('Пост вышел, история не вышла', storyFailure, [
      { text: 'Открыть в Гараже', onPress: showGarage },
      { text: 'Понятно', style: 'cancel' },
    ]);
  }

  /** Makes the series too, if one was asked for; its days come back when the user has to try again. */
  async function tellSaved(
    item: SavedItem,
    request: OpenRequest,
  ): Promise<{ item: SavedItem; days?: string }> {
    const { draft } = store.getState();
    const what = draft.editorOptions.story.story_only ? 'История' : 'Новость';
    // On the way back the user sees where his post waits.
    const hasTime = timer().timerEnabled || draft.scheduleEnabled;
    fireExpandGarageSection(hasTime ? 'timer' : 'pending');
    try {
      const series = await makeSeries(host().api, draft, item);
      if (!series) {
        const isOlder = !isAnother(request) && !isEmptyPatch(changesSince(request));
        const how = isOlder ? ' без последних правок' : '';
        toast.success(`${what} добавлена в гараж${placeIn(request)}${how}`);
        return { item };
      }
      toast.success(`${what} в гараже${placeIn(request)} + ${series.count} по расписанию`);
      return series;
    } catch (error) {
      if (isCancel(error)) throw error;
      // A series that may have been made is not offered a second time.
      const isRefused = refusalStatus(error) !== undefined;
      const how = isRefused ? ', но без расписания' : '';
      toast.error(`${what} в гараже${how}. ${extractErrorMessage(error)}`);
      return isRefused ? { item, days: draft.scheduleText } : { item };
    } finally {
      for (const queryKey of [GARAGE_KEY, ['posts']])
        void host().cache.invalidateQueries({ queryKey });
    }
  }

  async function leaveStored(item: SavedItem, request: OpenRequest, after: After, days = '') {
    if (isAnother(request)) return beginAnother();
    if (days || !isEmptyPatch(changesSince(request))) return continueInEditor(item, request, days);
    end(after, item.id);
  }

  /** The draft is over. */
  function end(after: After, id?: string) {
    const { onBack, showGarage, onCreated } = host();
    startAfresh();
    void secure();
    if (!isOpen() || after === 'here') return;
    if (after === 'editing' && id) return onCreated(id);
    onBack();
    if (id && !isShared()) showGarage();
  }

  /** The post has gone its way as it was sent; what stands here now is another one. */
  function beginAnother() {
    store.setState({ id: generateUuidv7(), request: undefined });
    void secure();
  }

  /** What was written since the save began goes on as unsaved edits of the post, in its own editor. */
  async function continueInEditor({ id, revision }: SavedItem, request: OpenRequest, series = '') {
    const post = await host().api.getFresh(id);
    const isNewer = revision !== undefined && revision !== post.edit_rev;
    const made = applyGaragePatch(post, request.sent, post.updated_at);
    const edits: UnsavedEdits = {
      id,
      base: isNewer ? { ...made, edit_rev: revision } : post,
      changes: changesSince(request),
      media: { uploads: [] },
      series,
      isTold: true,
    };
    await replaceWork(place, store.getState().id, edits);
    const wasOpen = isOpen();
    const { onCreated } = host();
    startAfresh();
    if (wasOpen) onCreated(id, post);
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
        const made = await maker()
          .find(request)
          .catch(() => null);
        if (made) await finish(made.outcome, made.request, 'here');
      });
    },
  };
}
