import { useQueryClient } from '@tanstack/react-query';
import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';
import { AppState } from 'react-native';
import { useActiveGroup } from '@/core/activeGroup';
import { useSettings } from '@/core/settings';
import { useCreatePost } from '@/garage/data/useCreatePost';
import { useGarageApi } from '@/garage/data/useGarageApi';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { useIncomingDraft, useTabNavigation } from '@/navigation/TabNavigationContext';
import type { GarageItem } from '@/records/garage';
import { openComposer } from '../draft/createComposer';
import type { MediaEditorHandle } from '../media/MediaEditor';

type Options = {
  initialDraft?: CreativityDraft;
  media: RefObject<MediaEditorHandle | null>;
  onBack?: () => void;
  onCreated?: (id: string, item?: GarageItem) => void;
};

/** Ties a draft to the screen that shows it. */
export function useComposer({ initialDraft, media, onBack, onCreated }: Options) {
  const [composer] = useState(() => openComposer(initialDraft));
  const { groups, activeGroupId, setActiveGroupId } = useActiveGroup();
  const { data: settings } = useSettings({ snapshot: true });
  const { mutateAsync: createPost } = useCreatePost();
  const { goToTab } = useTabNavigation();
  const api = useGarageApi();
  const cache = useQueryClient();

  useLayoutEffect(() => {
    composer.setHost({
      groups,
      activeGroupId,
      setActiveGroupId,
      ordEnabled: settings?.ord_enabled === true,
      api,
      cache,
      createPost,
      confirmMedia: async () => (await media.current?.confirmComplete()) ?? true,
      onBack: () => onBack?.(),
      showGarage: () => goToTab('garage'),
      onCreated,
    });
  });

  const isNew = useEffectEvent(() => initialDraft === undefined);
  useLayoutEffect(() => {
    composer.open();
    if (isNew()) void composer.restoreLast();
    return composer.close;
  }, [composer]);

  useEffect(() => {
    const leaving = AppState.addEventListener('change', composer.secure);
    return () => leaving.remove();
  }, [composer]);

  useIncomingDraft(composer.receive);

  return composer;
}
