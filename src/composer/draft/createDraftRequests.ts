import type { StoreApi } from 'zustand';
import { api } from '@/core/service/api';
import { hasLanded } from '@/editor/session/editState';
import { GARAGE_KEY } from '@/garage/data/scope/garageScope';
import { createSeriesOnce } from '@/garage/data/writes/createSeriesOnce';
import { findPublication, PUBLISH_REQUEST_TIMEOUT } from '@/garage/data/writes/publishPost';
import { readWhenInDoubt } from '@/garage/data/writes/readWhenInDoubt';
import type { DraftText } from '@/post/text/createDraftText';
import type { GarageItem } from '@/records/garage';
import { generateUuidv7 } from '@/records/stamps';
import { buildPostPayload, type PostPayload } from './buildPostPayload';
import type { ComposerHost, ComposerState, Target } from './ComposerState';
import type { ComposerDraft } from './composerDraft';
import type { createDraftKeeper } from './createDraftKeeper';
import { createItemOnce } from './createItemOnce';
import {
  readSaveReply,
  type SavedItem,
  type SaveOutcome,
  sharedItemOfPayload,
  updateOfPayload,
} from './saveRules';

export type OpenDraft = {
  store: StoreApi<ComposerState>;
  text: DraftText;
  keeper: ReturnType<typeof createDraftKeeper>;
  host: () => ComposerHost;
  target: () => Target | null;
  isCurrent: () => boolean;
};

/** What the service is asked for a draft, each so that a lost reply leads to no second post. */
export function createDraftRequests({ store, text, keeper, host, target, isCurrent }: OpenDraft) {
  const isShared = () => host().scope.kind === 'shared';

  /** The draft without what the user may not set here. */
  function permitted(): ComposerDraft {
    const { draft } = store.getState();
    return host().canPublish ? draft : { ...draft, timerEnabled: false };
  }

  function payloadOf(immediate: boolean, delaySeconds: number): PostPayload {
    const { draft } = store.getState();
    return buildPostPayload({
      ...draft,
      ...draft.editorOptions,
      text: text.read(),
      targetId: target()?.group_id ?? '',
      immediate,
      delaySeconds,
      sourceTemplate: draft.sourceText,
      sourceGroupName: draft.authorName,
    });
  }

  /** What became of a try that had no known outcome: sent anew, it could make a second post. */
  async function findEarlier(): Promise<SaveOutcome | null> {
    const { openRequest, draft } = store.getState();
    const post = openRequest && (await findPublication(openRequest.id));
    return post ? readSaveReply(post, openRequest.immediate, draft.isAd) : null;
  }

  /** The signature is that of the draft as it is sent. */
  async function create(payload: PostPayload, signature: string): Promise<SaveOutcome> {
    if (!isShared()) return publish(payload, signature);
    await keeper.write();
    const item = await createItemOnce(host().api, sharedItemOfPayload(payload, permitted()));
    refreshLists();
    return { kind: 'saved', item: { id: item.id, revision: item.edit_rev } };
  }

  async function publish(payload: PostPayload, signature: string) {
    const immediate = payload.channels[0].post_immediately ?? false;
    const { openRequest: last, draft } = store.getState();
    // Sent again unchanged, it is the same publication: the earlier try may have arrived.
    const isSame = last?.signature === signature && last.immediate === immediate;
    const id = isSame ? last.id : generateUuidv7();
    store.setState({ openRequest: { id, signature, immediate } });
    await keeper.write();
    const reply = await host().createPost({ ...payload, client_request_id: id });
    return readSaveReply(reply, immediate, draft.isAd);
  }

  async function change({ id, revision }: SavedItem, payload: PostPayload): Promise<SaveOutcome> {
    const update = isShared()
      ? sharedItemOfPayload(payload, permitted())
      : updateOfPayload(payload, permitted());
    // The post is the first of its series by now, at the time that the series gave it.
    if (store.getState().scheduleCreated) delete update.scheduled_at;
    const patch = async () => {
      if (isShared()) return host().api.patch(id, update, revision);
      const config = { timeout: PUBLISH_REQUEST_TIMEOUT, params: { if_rev: revision } };
      return (await api.patch<GarageItem>(`/garage/${id}`, update, config)).data;
    };
    try {
      const { edit_rev } = await patch().catch(async (error) => {
        const stored = await readWhenInDoubt(error, host().api, id);
        if (stored && hasLanded(update, stored)) return stored;
        throw error;
      });
      return { kind: 'saved', item: { id, revision: edit_rev } };
    } finally {
      if (isCurrent()) refreshLists();
    }
  }

  function refreshLists() {
    for (const queryKey of [GARAGE_KEY, ['posts']])
      void host().cache.invalidateQueries({ queryKey });
  }

  /** Makes the posts of the schedule; null when there is none to make. */
  async function createSeries(): Promise<number | null> {
    const { draft, saved, scheduleCreated } = store.getState();
    const { scheduleEnabled, scheduleText: schedule_text, replacePrevious, isAd } = draft;
    if (!saved || scheduleCreated || !scheduleEnabled || !schedule_text.trim()) return null;
    const { error, count } = await host().api.scheduleValidate({ schedule_text });
    if (error) throw new Error(error);
    const { id, revision: known } = saved;
    const post = await createSeriesOnce(
      host().api,
      { garage_item_id: id, schedule_text, is_ad: isAd, replace_previous: replacePrevious },
      { edit_rev: known },
    );
    const revision = post?.edit_rev ?? (known && known + 1);
    store.setState({ scheduleCreated: true, saved: { id, revision } });
    refreshLists();
    return count;
  }

  return { isShared, permitted, payloadOf, findEarlier, create, change, createSeries };
}
