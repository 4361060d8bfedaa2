import { isCancel } from 'axios';
import { wasRefused } from '@/core/api/outcome';
import { quoteName } from '@/core/community/communityNames';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { toast } from '@/core/toast';
import { replaceDraft } from '@/drafts/draftStore';
import { isUnfinished, type UnfinishedMedia } from '@/drafts/media/unfinishedMedia';
import type { UnsavedEdits } from '@/editor/session/unsavedEdits';
import { GARAGE_KEY } from '@/garage/data/scope/garageScope';
import { applyGaragePatch, isEmptyPatch } from '@/garage/data/writes/garagePatch';
import { fireExpandGarageSection } from '@/navigation/navigationEvents';
import { showAlert } from '@/platform/dialogs/alert';
import { showStoryResultError } from '@/post/story/storyErrors';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { quoteText } from '@/text/quoteText';
import type { OpenDraft } from '../draft/ComposerState';
import type { OpenRequest } from '../recovery/draftBackups';
import type { DraftReader } from './draftReader';
import { makeSeries } from './makeSeries';
import type { SavedItem, SaveOutcome } from './saveRules';
import { sourceUsed } from './sourceUsed';

/** Where the user wants to be once his post is stored. */
export type After = 'closed' | 'editing' | 'here';

/**
 * What follows once it is known what has become of a draft that was sent: the outcome is told, and what was
 * written since goes on as an edit of the stored post, or as a new draft.
 */
export function createDraftEnding(
  open: OpenDraft,
  { timer, changesSince, isAnother }: DraftReader,
) {
  const { store, place, flush, host, isOpen, startAfresh } = open;
  const isShared = () => host().scope.kind === 'shared';

  const placeOf = ({ sent: { target_group } }: OpenRequest) =>
    host().groups.find(({ group_id }) => group_id === target_group)?.display_name ?? 'VK';

  /** The garage that opens next shows the active community: a post of another one is not to be missed there. */
  const placeIn = (request: OpenRequest) =>
    isShared() || request.sent.target_group === host().activeGroupId
      ? ''
      : ` ${quoteName(placeOf(request))}`;

  /** Whoever has just opened an empty composer after a start must not take it for what he writes now. */
  const nameOf = ({ sent }: OpenRequest, after: After) => {
    const name = after === 'here' && quoteText(sent.text);
    return name ? `: ${name}` : '';
  };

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
        const { item, days } = await tellSaved(outcome.item, request, after);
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
    const how = isEmptyPatch(changes) ? '' : ' без последних правок';
    toast.success(`${done}${how}${nameOf(request, after)}`);
    if (hasMore || isUnfinished(mediaLeft(request))) beginAnother();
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
    after: After,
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
        toast.success(
          `${what} добавлена в гараж${placeIn(request)}${how}${nameOf(request, after)}`,
        );
        return { item };
      }
      toast.success(`${what} в гараже${placeIn(request)} + ${series.count} по расписанию`);
      return series;
    } catch (error) {
      if (isCancel(error)) throw error;
      // A series that may have been made is not offered a second time.
      const isRefused = wasRefused(error);
      const how = isRefused ? ', но без расписания' : '';
      toast.error(`${what} в гараже${how}. ${extractErrorMessage(error)}`);
      return isRefused ? { item, days: draft.scheduleText } : { item };
    } finally {
      for (const queryKey of [GARAGE_KEY, ['posts']])
        void host().cache.invalidateQueries({ queryKey });
    }
  }

  async function leaveStored(item: SavedItem, request: OpenRequest, after: After, series = '') {
    if (isAnother(request)) return beginAnother();
    if (series || isUnfinished(mediaLeft(request)) || !isEmptyPatch(changesSince(request))) {
      return continueInEditor(item, request, series);
    }
    end(after, item.id);
  }

  /** A save by hand has asked about media that are not through; when the app looks by itself, more can have come. */
  function mediaLeft({ without = [] }: OpenRequest): UnfinishedMedia {
    const { task, media } = store.getState();
    if (task !== 'checking') return { uploads: [] };
    return { ...media, uploads: media.uploads.filter(({ id }) => !without.includes(id)) };
  }

  /** The draft is over. */
  function end(after: After, id?: string) {
    const { onBack, showGarage, onCreated } = host();
    startAfresh();
    void flush();
    if (!isOpen() || after === 'here') return;
    if (after === 'editing' && id) return onCreated(id);
    onBack();
    if (id && !isShared()) showGarage();
  }

  /** The post has gone its way as it was sent; what stands here now is another one. */
  function beginAnother() {
    store.setState({ id: generateUuidv7(), request: undefined });
    void flush();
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
      media: mediaLeft(request),
      series,
      isTold: true,
    };
    await replaceDraft(place, store.getState().id, edits);
    const wasOpen = isOpen();
    const { onCreated } = host();
    startAfresh();
    if (wasOpen) onCreated(id, post);
    else toast.info('Последние правки новости ждут в её редакторе');
  }

  return { finish, beginAnother, continueInEditor, placeOf };
}
