import { useEffect, useLayoutEffect, useRef, useState, useSyncExternalStore } from 'react';
import { useGarageApi } from '@/garage/data/useGarageApi';
import type { PostAttachment } from '@/records/postFields';
import { createMediaUploads, type MediaOwner } from './createMediaUploads';

type Options = Omit<MediaOwner, 'api'> & { attachments: PostAttachment[] };

/** Ties the uploads of a post to the editor that shows them. */
export function useMediaUploads({ attachments, ...options }: Options) {
  const { disabled, draftId } = options;
  const api = useGarageApi();
  const owner = useRef<MediaOwner>({ ...options, api });
  const [uploads] = useState(() => createMediaUploads(attachments, () => owner.current));
  const state = useSyncExternalStore(uploads.subscribe, uploads.getState);

  useLayoutEffect(() => {
    owner.current = { ...options, api };
  });
  useLayoutEffect(() => {
    uploads.open();
    return uploads.close;
  }, [uploads]);
  // Before the next event, so that nothing builds on a list that is no longer the owner's.
  useLayoutEffect(() => uploads.receive(attachments), [uploads, attachments]);
  useEffect(() => uploads.setDisabled(disabled), [uploads, disabled]);
  useEffect(() => {
    if (draftId) void uploads.restore(draftId);
  }, [uploads, draftId]);

  return { state, uploads };
}
