import { useState } from 'react';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { useOpenVkEntity } from '@/text/links/useOpenVkEntity';
import { useImageViewer } from '@/ui/useImageViewer';

type PostPlace = { ownerId: number; postId: number };

/** What one `FoundScreen` has opened, and the ways there for the posts on it. */
export function useFoundScreen() {
  const { openOwner, openRef } = useOpenVkEntity();
  const { shown: pictures, open: openImage } = useImageViewer();
  const [draft, setDraft] = useState<CreativityDraft | null>(null);
  const [commented, setCommented] = useState<PostPlace | null>(null);
  return {
    ways: {
      openOwner,
      openRef,
      openImage,
      openComments: (ownerId: number, postId: number) => setCommented({ ownerId, postId }),
      /** A new post begins with it. */
      openDraft: setDraft as (draft: CreativityDraft) => void,
    },
    screen: {
      pictures,
      draft,
      commented,
      onCloseDraft: () => setDraft(null),
      onCloseComments: () => setCommented(null),
    },
  };
}
