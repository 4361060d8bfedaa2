import { isCancel } from 'axios';
import { clientErrorStatus } from '@/core/api/writeOutcome';
import { findCommunity } from '@/core/community/communityIds';
import { quoteName } from '@/core/community/communityNames';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { toast } from '@/core/toast';
import { replaceDraft } from '@/drafts/draftStore';
import { isUnfinished, type UnfinishedMedia } from '@/drafts/media/unfinishedMedia';
import type { UnsavedEdits } from '@/editor/session/unsavedEdits';
import { refetchNewPosts } from '@/garage/data/garageList';
import { applyGaragePatch, isEmptyPatch } from '@/garage/data/writes/garagePatch';
import { SeriesMayExistError } from '@/garage/data/writes/seriesHours';
import { fireExpandGarageSection, fireShowOwnGarage } from '@/navigation/navigationEvents';
import { showAlert } from '@/platform/dialogs/alert';
import { describeStoryFailure, showStoryResultError } from '@/post/story/storyErrors';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { quoteText } from '@/text/quoteText';
import type { OpenDraft } from '../draft/createOpenDraft';
import type { PendingRequest } from '../recovery/draftBackups';
import type { DraftReader } from './createDraftReader';
import { createDraftSeries, replacesPrevious } from './createDraftSeries';
import type { SavedItem, SaveOutcome } from './saveRules';
import { linkUsed } from './usedLinks';

/** What the screen does once the post is stored. "stay": the app has checked an earlier request by itself. */
export type AfterSave = 'close' | 'openEditor' | 'stay';

/**
 * What happens once the outcome of saving a draft is known: the user is told, and what he has written since
 * then goes on as an edit of the stored post, or as a new draft.
 */
export function createOutcomeHandler(
  open: OpenDraft,
  { getChangesSince, isDifferentPost }: DraftReader,
) {
  const { store, draftStore, flush, host, isOpen, resetDraft } = open;
  const isShared = () => host().scope.kind === 'shared';

  const getGroupName = ({ sent: { target_group } }: PendingRequest) =>
    findCommunity(host().groups, target_group)?.display_name ?? 'VK';

  /** The garage that opens next may show only the active community, so the toast names another one. */
  const describeOtherGroup = (request: PendingRequest) =>
    !isShared() && host().isElsewhere(request.sent.target_group ?? '')
      ? ` ${quoteName(getGroupName(request))}`
      : '';

  /**
   * After a background check, which can find a post of weeks ago, or once the composer was left, the toast quotes the
   * post: another text may be on screen.
   */
  const quotePost = ({ sent }: PendingRequest, after: AfterSave) => {
    const when = after === 'stay' ? ' ещё в прошлый раз' : '';
    const name = (when || !isOpen()) && quoteText(sent.text);
    return name ? `${when}: ${name}` : when;
  };

  /** "В VK" isn't offered with a series: after it, these are days that the user has added since. */
  function getDays(): string {
    const { scheduleEnabled, scheduleText } = store.getState().draft;
    return scheduleEnabled ? scheduleText.trim() : '';
  }

  async function finish(outcome: SaveOutcome, request: PendingRequest, after: AfterSave) {
    const { link } = store.getState();
    if (outcome.kind !== 'failed' && link) linkUsed.fire(link);
    // A post that is out without its story waits there too.
    const waits = outcome.kind === 'published' ? outcome.storyFailure : outcome.kind !== 'failed';
    if (waits && isOpen() && !isShared()) fireShowOwnGarage();
    switch (outcome.kind) {
      case 'failed':
        store.setState({ request: undefined });
        return toast.error(outcome.message);
      case 'published':
        return finishPublished(outcome, request, after);
      case 'refused':
        await leaveOrContinue(outcome.item, request, 'close', getDays());
        return tellRefused(outcome);
      case 'saved': {
        const { item, days } = await tellSaved(outcome.item, request, after);
        return leaveOrContinue(item, request, after, days);
      }
    }
  }

  function tellRefused({ message, story }: Extract<SaveOutcome, { kind: 'refused' }>) {
    const { storyErrorActions, showGarage } = host();
    if (story) showStoryResultError(story, { ...storyErrorActions, onOpenGarage: showGarage });
    else toast.error(message, undefined, 10_000);
  }

  function finishPublished(
    { warning, storyFailure }: Extract<SaveOutcome, { kind: 'published' }>,
    request: PendingRequest,
    after: AfterSave,
  ) {
    const { showGarage } = host();
    const changes = getChangesSince(request);
    const { text, attachments, target_group: group } = changes;
    const hasSeries = getDays() !== '';
    const hasMore = hasSeries || [text, attachments, group].some((change) => change !== undefined);
    const done = request.sent.story_only ? 'История опубликована' : 'Новость отправлена в VK';
    const how = isEmptyPatch(changes) && !hasSeries ? '' : ' без последних правок';
    toast.success(`${done}${how}${quotePost(request, after)}`);
    if (hasMore || isUnfinished(getMissingMedia(request))) turnIntoNewDraft();
    else endDraft(after);
    if (warning) showAlert('Пост вышел, но есть замечание', warning);
    if (!storyFailure) return;
    const { title, reason } = describeStoryFailure('Пост вышел, история не вышла', storyFailure);
    showAlert(title, reason ?? undefined, [
      { text: 'Открыть в Гараже', onPress: showGarage },
      { text: 'Понятно', style: 'cancel' },
    ]);
  }

  /** Creates the series as well, if there is one. Returns its `days` if the user has to retry that. */
  async function tellSaved(
    item: SavedItem,
    request: PendingRequest,
    after: AfterSave,
  ): Promise<{ item: SavedItem; days?: string }> {
    const { draft } = store.getState();
    const what = request.sent.story_only ? 'История' : 'Новость';
    // Expands the section of the garage in which the post is.
    const hasTime = draft.timerEnabled || draft.scheduleEnabled;
    fireExpandGarageSection(hasTime ? 'timer' : 'pending');
    try {
      const series = await createDraftSeries(host().api, draft, item);
      if (!series) {
        const isOlder = !isDifferentPost(request) && !isEmptyPatch(getChangesSince(request));
        const how = isOlder ? ' без последних правок' : '';
        toast.success(
          `${what} добавлена в гараж${describeOtherGroup(request)}${how}${quotePost(request, after)}`,
        );
        return { item };
      }
      toast.success(
        `${what} в гараже${describeOtherGroup(request)} + ${series.count} по расписанию${quotePost(request, after)}`,
      );
      return series;
    } catch (error) {
      if (isCancel(error)) throw error;
      const mayExist = error instanceof SeriesMayExistError;
      const how = mayExist ? '' : ', но без расписания';
      toast.error(`${what} в гараже${how}. ${extractErrorMessage(error)}`);
      return mayExist ? { item } : { item, days: draft.scheduleText };
    } finally {
      refetchNewPosts(host().cache);
    }
  }

  async function leaveOrContinue(
    item: SavedItem,
    request: PendingRequest,
    after: AfterSave,
    series = '',
  ) {
    if (isDifferentPost(request)) return turnIntoNewDraft();
    if (
      series ||
      isUnfinished(getMissingMedia(request)) ||
      !isEmptyPatch(getChangesSince(request))
    ) {
      return continueInEditor(item, request, series);
    }
    endDraft(after, item.id);
  }

  /**
   * Uploads that the sent post lacks. Before a manual save the user has agreed to leave them out; when the app
   * checks an earlier request by itself, there can be newer ones, which must be kept.
   */
  function getMissingMedia({ without = [] }: PendingRequest): UnfinishedMedia {
    const { task, media } = store.getState();
    if (task !== 'checking') return { uploads: [] };
    return { ...media, uploads: media.uploads.filter(({ id }) => !without.includes(id)) };
  }

  function endDraft(after: AfterSave, id?: string) {
    const { onBack, showGarage, onCreated } = host();
    resetDraft();
    void flush();
    if (!isOpen() || after === 'stay') return;
    if (after === 'openEditor' && id) return onCreated(id);
    onBack();
    if (id && !isShared()) showGarage();
  }

  /** The sent post is done; what the composer holds now gets a new id and becomes a draft of its own. */
  function turnIntoNewDraft() {
    // Neither may what belongs to the sent post come back into another one.
    const ended = { request: undefined, leftBehind: undefined, stepBack: undefined };
    store.setState({ id: generateUuidv7(), ...ended });
    void flush();
  }

  /** Opens the stored post in its editor, with what was written since the save as unsaved edits. */
  async function continueInEditor(
    { id, revision }: SavedItem,
    request: PendingRequest,
    series = '',
  ) {
    // A new post doesn't hold it: it comes with the request for the series, which is still to be made.
    const isReplacing = series && replacesPrevious(store.getState().draft);
    const forSeries = isReplacing ? { replace_previous: true } : {};
    const post = await host()
      .api.getFresh(id)
      .catch((error) => {
        if (clientErrorStatus(error) !== 404) throw error;
        // Otherwise every further save would look for it too.
        turnIntoNewDraft();
        throw new Error('Прежний вариант поста уже удалили. Этот можно сохранить как новый');
      });
    const isNewer = revision !== undefined && revision !== post.edit_rev;
    const made = applyGaragePatch(post, request.sent, post.updated_at);
    const edits: UnsavedEdits = {
      id,
      base: isNewer ? { ...made, edit_rev: revision } : post,
      changes: { ...getChangesSince(request), ...forSeries },
      media: getMissingMedia(request),
      series,
      isTold: true,
    };
    await replaceDraft(draftStore, store.getState().id, edits);
    const wasOpen = isOpen();
    const { onCreated } = host();
    resetDraft();
    if (wasOpen) onCreated(id, post);
    else toast.info('Последние правки поста ждут в его редакторе');
  }

  return { finish, turnIntoNewDraft, continueInEditor, getGroupName };
}
