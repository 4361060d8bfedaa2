import { useState } from 'react';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { tellLeftOut } from '@/post/tellLeftOut';
import { useOpenVkEntity } from '@/text/links/useOpenVkEntity';
import { useImageViewer } from '@/ui/useImageViewer';

type PostRef = { ownerId: number; postId: number };

/** State of a `FoundScreen`: what is open over it, and the actions that open something from a post. */
export function useFoundScreen() {
  const { openOwner, openRef } = useOpenVkEntity();
  const { shown: pictures, open: openImage } = useImageViewer();
  const [draft, setDraft] = useState<CreativityDraft | null>(null);
  const [commented, setCommented] = useState<PostRef | null>(null);
  return {
    actions: {
      openOwner,
      openRef,
      openImage,
      openComments: (ownerId: number, postId: number) => setCommented({ ownerId, postId }),
      /** Starts a new post from it, and tells what is left out. */
      openDraft(next: CreativityDraft, leftOut: readonly { type: string }[]) {
        setDraft(next);
        tellLeftOut(next.text, leftOut);
      },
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
