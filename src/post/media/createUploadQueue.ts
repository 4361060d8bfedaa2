import { isCancel } from 'axios';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { logFailure } from '@/core/errors/localLog';
import type { PostCommunity } from './CommunityApi';
import type { MediaApi } from './MediaApi';
import type { MediaAction, MediaState, MediaUpload } from './mediaState';
import { sendUpload } from './sendUpload';

type Host = {
  getState: () => MediaState;
  /** Changes the state, and then calls `startNext`. */
  dispatch: (action: MediaAction) => void;
  getEditor: () => { api: MediaApi; disabled: boolean; community?: PostCommunity };
  /** False once the post is closed or no longer this user's: late replies are dropped. */
  isCurrent: () => boolean;
  deleteCopy: (id: string) => void;
};

/** Sends the waiting uploads of a post one after another: on a slow line several at once would all come late. */
export function createUploadQueue(host: Host) {
  const { getState, dispatch, getEditor, isCurrent, deleteCopy } = host;
  const requests = new Map<string, AbortController>();

  function startNext() {
    const { disabled, community } = getEditor();
    if (!isCurrent() || disabled || requests.size > 0) return;
    const { id, upload } =
      getState().cards.find(
        ({ upload }) =>
          upload?.status === 'waiting' && (upload.kind !== 'poll' || community?.groupId),
      ) ?? {};
    if (!id || !upload) return;
    void send(id, upload);
    // The change of the state starts the next one.
    dispatch({ type: 'progressed', id, progress: 0 });
  }

  async function send(id: string, upload: MediaUpload) {
    const request = new AbortController();
    const isWanted = () => !request.signal.aborted && isCurrent();
    requests.set(id, request);
    let outcome: MediaAction;
    try {
      const known = upload.digest ? getState().uploaded[upload.digest] : undefined;
      const onProgress = (progress: number | undefined) => {
        if (isWanted()) dispatch({ type: 'progressed', id, progress });
      };
      const attachment = await (known ??
        sendUpload(getEditor(), upload, { signal: request.signal, onProgress }));
      outcome = { type: 'uploaded', id, attachment };
    } catch (error) {
      if (isWanted()) logFailure(`MediaEditor: ${upload.kind} upload failed`, error);
      outcome = isCancel(error)
        ? { type: 'failed', id, error: 'Загрузка прервана', isReported: true }
        : { type: 'failed', id, error: extractErrorMessage(error) };
    }
    if (requests.get(id) === request) requests.delete(id);
    if (!isWanted()) return;
    dispatch(outcome);
    if (!getState().cards.some((card) => card.id === id && card.upload)) deleteCopy(id);
  }

  function cancel(id: string) {
    requests.get(id)?.abort();
    requests.delete(id);
  }

  return {
    startNext,
    cancel,
    /** Stops the running uploads; `startNext` sends them again. */
    pause() {
      for (const id of [...requests.keys()]) cancel(id);
      dispatch({ type: 'paused' });
    },
  };
}
