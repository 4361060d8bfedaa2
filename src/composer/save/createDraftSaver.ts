import { isCancel } from 'axios';
import { verifyWrite } from '@/core/api/writeOutcome';
import { quoteName } from '@/core/community/communityNames';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { toast } from '@/core/toast';
import { NO_SCHEDULING_TEXT } from '@/garage/data/scope/garageRights';
import { isEmptyPatch } from '@/garage/data/writes/garagePatch';
import { publishOnce } from '@/garage/data/writes/publishOnce';
import { showAlert } from '@/platform/dialogs/alert';
import { ORD_DISABLED_HINT } from '@/post/ads/ordDraftFields';
import { ENDS_BEFORE_START_TEXT, endsBeforeStart } from '@/post/ads/placementEnd';
import { serviceNow } from '@/records/serviceClock';
import { quoteText } from '@/text/quoteText';
import { showConfirm } from '@/ui/showConfirm';
import type { ComposerState } from '../draft/ComposerState';
import type { OpenDraft } from '../draft/createOpenDraft';
import type { PendingRequest, SaveAttempt } from '../recovery/draftBackups';
import { createDraftReader } from './createDraftReader';
import { countSeries } from './createDraftSeries';
import { type AfterSave, createOutcomeHandler } from './createOutcomeHandler';
import { createPersonalPostMaker, createTeamPostMaker, type MadePost } from './postMakers';
import { draftProblem, publicationDelay, readSentPost, type SaveOutcome } from './saveRules';

const toAttempt = ({ immediate, sent }: SaveAttempt): SaveAttempt => ({ immediate, sent });

/**
 * Creates a post from a draft, idempotently: before each retry it checks whether an earlier attempt has
 * arrived. It goes on after the composer has closed. `createOutcomeHandler` does what follows.
 */
export function createDraftSaver(open: OpenDraft) {
  const { store, text, flush, host, target, isOpen } = open;
  const reader = createDraftReader(open);
  const { buildPayload, toUpdate, getChangesSince, isDifferentPost } = reader;
  const { finish, turnIntoNewDraft, continueInEditor, getGroupName } = createOutcomeHandler(
    open,
    reader,
  );
  const isShared = () => host().scope.kind === 'shared';
  const maker = () =>
    isShared() ? createTeamPostMaker(host().api) : createPersonalPostMaker(host().createPost);

  async function runTask(task: ComposerState['task'], run: () => Promise<void>) {
    store.setState({ task });
    try {
      await run();
    } catch (error) {
      // On another screen the user wouldn't know what the error is about.
      const about = isOpen() ? '' : 'Пост остался черновиком. ';
      if (!isCancel(error)) toast.error(about + extractErrorMessage(error));
    }
    store.setState({ task: null });
  }

  async function saveDraft(immediate: boolean, closeAfterSave = true): Promise<void> {
    const { draft, task, isUploading } = store.getState();
    const shownTarget = target();
    if (task || isUploading || !shownTarget) return;
    if (draftProblem(text.read(), draft, shownTarget, host())) return;
    if (immediate && !host().canPublishDrafts) return;
    // From here on the post belongs to the community on screen, even if the active one changes.
    store.setState({ targetGroup: shownTarget.group_id });
    await runTask('saving', async () => {
      if (!(await host().confirmMedia()) || !(await confirmLostRights(open))) return;
      await save(immediate, closeAfterSave ? 'close' : 'openEditor');
    });
  }

  async function save(immediate: boolean, after: AfterSave): Promise<void> {
    const { draft, media, request: last } = store.getState();
    if (immediate && draft.editorOptions.is_ad && !host().ordEnabled)
      return toast.error(ORD_DISABLED_HINT);
    const readDelay = () => (immediate ? 0 : publicationDelay(draft, serviceNow()));
    const delay = readDelay();
    if (typeof delay === 'object') return toast.error(delay.problem);
    const isGoingOut = immediate || draft.timerEnabled;
    if (isGoingOut && endsBeforeStart(draft.editorOptions, serviceNow() + delay * 1000))
      return toast.error(ENDS_BEFORE_START_TEXT);
    // An invalid schedule must fail here, before anything is created.
    if (!immediate) await countSeries(host().api, draft);

    const { known, since } = last ?? (await maker().prepare());
    let request: PendingRequest | undefined;
    const made = await publishOnce({
      earlierId: last?.id,
      find: async () => (last ? maker().find(last) : null),
      buildBody() {
        // The requests before this one can have taken a while.
        const delayNow = readDelay();
        if (typeof delayNow === 'object') throw new Error(delayNow.problem);
        return buildPayload(immediate, delayNow);
      },
      async store(id) {
        request = {
          ...{ id, known, since, immediate, sent: toUpdate() },
          without: media.uploads.map((upload) => upload.id),
          earlier: last && [...(last.earlier ?? []), last].map(toAttempt),
        };
        store.setState({ request });
        await flush();
      },
      restore: () => store.setState({ request: last }),
      createPost: (payload) => maker().make(payload, request as PendingRequest),
    });
    // The service has created the post from an earlier attempt.
    if (made.request !== request) return handleEarlierAttempt(made, immediate, after);
    await finish(made.outcome, request, after);
  }

  /** An earlier attempt has arrived after all: `save` must not create a second post of it. */
  async function handleEarlierAttempt(
    { outcome, request }: MadePost,
    immediate: boolean,
    after: AfterSave,
  ): Promise<void> {
    const isPublished = outcome.kind === 'published';
    const isElsewhere = isPublished && getChangesSince(request).target_group !== undefined;
    if (isElsewhere || (outcome.kind !== 'failed' && isDifferentPost(request))) {
      if (isPublished) {
        const what = `В ${quoteName(getGroupName(request))} уже вышел пост ${quoteText(request.sent.text)}`;
        showAlert('Прошлая отправка тоже дошла', what);
      }
      turnIntoNewDraft();
      return save(immediate, after);
    }
    return finish(...(await applyLaterChanges(outcome, request, immediate)), after);
  }

  /** Applies what the user has changed since to the post of an earlier attempt, and publishes it if wanted. */
  async function applyLaterChanges(
    outcome: SaveOutcome,
    request: PendingRequest,
    immediate: boolean,
  ): Promise<[SaveOutcome, PendingRequest]> {
    if (outcome.kind !== 'saved') return [outcome, request];
    const { api } = host();
    const changes = getChangesSince(request);
    let { item } = outcome;
    try {
      if (!isEmptyPatch(changes)) {
        const { id, edit_rev } = await api.patch(item.id, changes, item.revision);
        item = { id, revision: edit_rev };
      }
      const sent = { ...request.sent, ...changes };
      if (!immediate)
        return [
          { ...outcome, item },
          { ...request, sent },
        ];
      const post = await verifyWrite(api.sendNow(item.id, item.revision), async () => {
        const now = await api.getFresh(item.id);
        return now.status === 'sent' ? now : undefined;
      });
      return [readSentPost(post), { ...request, immediate, sent }];
    } catch (error) {
      // The post's editor shows its state, and keeps the edits for a retry.
      const { scheduleEnabled, scheduleText } = store.getState().draft;
      await continueInEditor(item, request, scheduleEnabled ? scheduleText : '');
      throw error;
    }
  }

  return {
    saveDraft,

    /** After a restart: checks the outcome of a request that was sent before. */
    async checkRequest() {
      const { request } = store.getState();
      if (!request) return;
      await runTask('checking', async () => {
        // If the check fails, the next save repeats it.
        const made = await maker()
          .find(request)
          .catch(() => null);
        if (made) await finish(made.outcome, made.request, 'stay');
      });
    },
  };
}

/**
 * The owner of a team can withdraw a right while an editor writes. Then the post is saved without what it needs that
 * right for, but only if the user agrees; false when he doesn't.
 */
async function confirmLostRights({ store, host }: OpenDraft): Promise<boolean> {
  const { canPublish, adsAllowed, areRightsKnown } = host();
  if (!areRightsKnown) return true;
  const { draft } = store.getState();
  if (draft.timerEnabled && !canPublish) {
    const isAgreed = await showConfirm({
      title: 'Сохранить без времени?',
      message: NO_SCHEDULING_TEXT,
      yes: 'Без времени',
    });
    if (!isAgreed) return false;
    store.setState({ draft: { ...store.getState().draft, timerEnabled: false } });
  }
  if (draft.editorOptions.is_ad && !adsAllowed) {
    const isAgreed = await showConfirm({
      title: 'Снять пометку о рекламе?',
      message: 'Владелец больше не разрешает редакторам рекламу. Пост сохранится без этой пометки.',
      yes: 'Снять пометку',
    });
    if (!isAgreed) return false;
    const now = store.getState().draft;
    store.setState({ draft: { ...now, editorOptions: { ...now.editorOptions, is_ad: false } } });
  }
  return true;
}
