import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from 'react';
import type { PostAttachment } from '@/records/posts/postFields';
import { createMediaUploads, type MediaOwner } from './createMediaUploads';

type Options = MediaOwner & { attachments: PostAttachment[] };

/** Ties the uploads of a post to the editor that shows them. */
export function useMediaUploads({ attachments, ...owner }: Options) {
  const [uploads] = useState(() => createMediaUploads(attachments, owner));
  const state = useSyncExternalStore(uploads.subscribe, uploads.getState);

  useLayoutEffect(() => uploads.serve(owner));
  useLayoutEffect(() => {
    uploads.open();
    return uploads.close;
  }, [uploads]);
  // Before the next event, so that nothing builds on a list that is no longer the owner's.
  useLayoutEffect(() => uploads.receive(attachments), [uploads, attachments]);
  useEffect(() => void uploads.restore(), [uploads]);

  return { state, uploads };
}
