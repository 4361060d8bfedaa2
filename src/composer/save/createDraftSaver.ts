import { isCancel } from 'axios';
import { verifyWrite, wasRefused } from '@/core/api/outcome';
import { quoteName } from '@/core/community/communityNames';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { toast } from '@/core/toast';
import { isEmptyPatch } from '@/garage/data/writes/garagePatch';
import { showAlert } from '@/platform/dialogs/alert';
import { generateUuidv7 } from '@/records/idsAndTimes';
import { quoteText } from '@/text/quoteText';
import type { ComposerState, OpenDraft } from '../draft/ComposerState';
import { ORD_DISABLED_HINT } from '../draft/ordDraftFields';
import type { OpenRequest, Try } from '../recovery/draftBackups';
import { type After, createDraftEnding } from './createDraftEnding';
import { draftReader } from './draftReader';
import { countSeries } from './makeSeries';
import { type MadePost, personalMaker, teamMaker } from './postMakers';
import { draftProblem, publicationDelay, type SaveOutcome, sentOutcome } from './saveRules';

const tryOf = ({ immediate, sent }: Try): Try => ({ immediate, sent });

const saving = new Set<OpenDraft['store']>();

/** A save goes on when its composer has closed; the draft comes back only if it fails. */
export const isBeingSaved = (draftId: string) =>
  [...saving].some((store) => store.getState().id === draftId);

/**
 * Makes a post of a draft, once, whichever replies get lost, and goes on with it when the composer has
 * closed. What follows is up to `createDraftEnding`.
 */
export function createDraftSaver(open: OpenDraft) {
  const { store, text, flush, host, target, isOpen } = open;
  const reader = draftReader(open);
  const { payloadOf, timer, asUpdate, changesSince, isAnother } = reader;
  const { finish, beginAnother, continueInEditor, placeOf } = createDraftEnding(open, reader);
  const isShared = () => host().scope.kind === 'shared';
  const maker = () => (isShared() ? teamMaker(host().api) : personalMaker(host().createPost));

  async function runTask(task: ComposerState['task'], run: () => Promise<void>) {
    store.setState({ task });
    saving.add(store);
    try {
      await run();
    } catch (error) {
      // Elsewhere in the app nobody would know what the reason is about.
      const about = isOpen() ? '' : 'Новость осталась в черновике. ';
      if (!isCancel(error)) toast.error(about + extractErrorMessage(error));
    }
    saving.delete(store);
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
    const { draft, media, request: last } = store.getState();
    if (immediate && draft.isAd && !host().ordEnabled) return toast.error(ORD_DISABLED_HINT);
    const delay = immediate ? 0 : publicationDelay(timer(), Date.now());
    if (typeof delay === 'object') return toast.error(delay.problem);
    // A schedule that the service does not understand is told before anything is made.
    if (!immediate) await countSeries(host().api, draft);

    const found = last && (await maker().find(last));
    if (found) return meetEarlier(found, immediate, after);

    const payload = payloadOf(immediate, delay);
    const { known } = last ?? (await maker().begin());
    const request: OpenRequest = {
      id: last?.id ?? generateUuidv7(),
      known,
      immediate,
      sent: asUpdate(),
      without: media.uploads.map(({ id }) => id),
      earlier: last && [...(last.earlier ?? []), last].map(tryOf),
    };
    store.setState({ request });
    await flush();
    const made = await maker()
      .make(payload, request)
      .catch((error) => {
        // The tries before it can arrive yet.
        if (wasRefused(error)) store.setState({ request: last });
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
        const what = `В ${quoteName(placeOf(request))} уже вышел пост ${quoteText(request.sent.text)}`;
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
          { ...outcome, item },
          { ...request, sent },
        ];
      const post = await verifyWrite(api.sendNow(item.id, item.revision), async () => {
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
