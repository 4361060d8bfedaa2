import { useQueryClient } from '@tanstack/react-query';
import { type RefObject, useLayoutEffect, useState } from 'react';
import { useActiveGroup } from '@/core/community/activeGroup';
import { useSharedGarageDraftRecovery } from '@/garage/data/shared/useSharedGarageDraftRecovery';
import { useGarageApi } from '@/garage/data/useGarageApi';
import { workPlaceOf } from '@/garage/data/workPlaceOf';
import { useCreatePost } from '@/garage/data/writes/useCreatePost';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { useIncomingDraft } from '@/navigation/TabNavigationContext';
import { useShowGarage } from '@/navigation/useShowGarage';
import type { MediaEditorHandle } from '@/post/media/MediaEditor';
import { useLastWrite } from '@/post/unsaved/useLastWrite';
import type { GarageItem } from '@/records/garage';
import { createComposer } from '../draft/createComposer';
import { useComposerEnv } from './useComposerEnv';

type Options = {
  initialDraft?: CreativityDraft;
  media: RefObject<MediaEditorHandle | null>;
  commentMedia: RefObject<MediaEditorHandle | null>;
  onBack?: () => void;
  onCreated: (id: string, item?: GarageItem) => void;
};

/** Ties a draft to the screen that shows it. */
export function useComposer({ initialDraft, media, commentMedia, onBack, onCreated }: Options) {
  const { scope, isShared, canPublish, ordEnabled, groups, groupId } = useComposerEnv();
  const { setActiveGroupId } = useActiveGroup();
  const { mutateAsync: createPost } = useCreatePost();
  const showGarage = useShowGarage();
  const api = useGarageApi();
  const cache = useQueryClient();
  const [composer] = useState(() => createComposer(workPlaceOf(api), initialDraft));

  useLayoutEffect(() => {
    composer.setHost({
      scope,
      canPublish,
      ordEnabled,
      groups,
      activeGroupId: groupId,
      setActiveGroupId,
      api,
      cache,
      createPost,
      confirmMedia: async () =>
        ((await media.current?.confirmComplete()) ?? true) &&
        ((await commentMedia.current?.confirmComplete()) ?? true),
      onBack,
      showGarage,
      onCreated,
    });
  });

  useLayoutEffect(() => {
    void composer.open();
    return composer.close;
  }, [composer]);

  useLastWrite(composer.secure);

  useIncomingDraft((draft) => {
    if (!isShared) composer.receive(draft);
  });
  useSharedGarageDraftRecovery(composer.text.read);

  return composer;
}
