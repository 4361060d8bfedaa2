import { useQueryClient } from '@tanstack/react-query';
import { type RefObject, useLayoutEffect, useState } from 'react';
import { useActiveGroup } from '@/core/community/activeGroup';
import { isFromService, useSettings } from '@/core/settings/settings';
import type { DraftStore } from '@/drafts/draftStore';
import { useGarageApi } from '@/garage/data/api/useGarageApi';
import { useGarageScope } from '@/garage/data/scope/GarageScopeContext';
import { scopeDraftStore } from '@/garage/data/scopeDraftStore';
import { useSharedGarageDraftRecovery } from '@/garage/data/team/useSharedGarageDraftRecovery';
import { useCreatePost } from '@/garage/data/writes/useCreatePost';
import { usePublishStory } from '@/garage/data/writes/usePublishStory';
import type { CreativityDraft } from '@/navigation/CreativityDraft';
import { useIncomingDraft, useNavigationActions } from '@/navigation/TabNavigationContext';
import { useShowGarage } from '@/navigation/useShowGarage';
import type { MediaEditorHandle } from '@/post/media/MediaEditor';
import { useStoryErrorActions } from '@/post/story/useStoryErrorActions';
import type { GarageItem } from '@/records/posts/garage';
import { type Composer, createComposer } from '../draft/createComposer';
import { useComposerEnv } from './useComposerEnv';

type Options = {
  initialDraft?: CreativityDraft;
  media: RefObject<MediaEditorHandle | null>;
  commentMedia: RefObject<MediaEditorHandle | null>;
  onBack: () => void;
  onCreated: (id: string, item?: GarageItem) => void;
};

/** The composer's state for the screen that shows it. */
export function useComposer({ initialDraft, media, commentMedia, onBack, onCreated }: Options) {
  const scope = useGarageScope();
  const env = useComposerEnv();
  const { canChooseGroup, canPublish, canPublishDrafts, adsAllowed } = env;
  const { setActiveGroupId, isElsewhere } = useActiveGroup();
  const settings = useSettings({ snapshot: true });
  const { mutateAsync: createPost } = useCreatePost();
  const { mutateAsync: publishStory } = usePublishStory();
  const storyErrorActions = useStoryErrorActions();
  const showGarage = useShowGarage();
  const api = useGarageApi();
  const cache = useQueryClient();
  const [{ draftStore, composer }] = useState(() => {
    const draftStore = scopeDraftStore(api);
    // A draft that names no community is for the one on screen.
    const handed = initialDraft && {
      ...initialDraft,
      groupId: initialDraft.groupId ?? env.groupId,
    };
    return { draftStore, composer: acquireComposer(draftStore, handed) };
  });

  useLayoutEffect(() => {
    composer.setHost({
      scope,
      canPublish,
      canPublishDrafts,
      adsAllowed,
      // Another device may have added the first one since the phone's copy.
      hasOwnGroups: !isFromService(settings) || settings.data?.groups.length !== 0,
      areRightsKnown: env.profileLoaded,
      ordEnabled: env.ordEnabled,
      sourceTemplate: env.sourceTemplate,
      vkSourceTemplate: env.vkSourceTemplate,
      groups: env.groups,
      activeGroupId: env.groupId,
      setActiveGroupId,
      isElsewhere,
      api,
      cache,
      createPost,
      publishStory,
      storyErrorActions,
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
    return () => releaseComposer(draftStore, composer);
  }, [draftStore, composer]);

  const { setPendingDraft } = useNavigationActions();
  // A draft from elsewhere is for a community of its own. It is opened by the garage tab, which asks first if
  // something unsaved is open here.
  useIncomingDraft((draft) => {
    if (canChooseGroup) setPendingDraft(draft);
  });
  useSharedGarageDraftRecovery({
    getOwnText: composer.text.read,
    getId: () => composer.store.getState().id,
  });

  return composer;
}

const busyComposers = new Map<string, { draftStore: DraftStore; composer: Composer }>();

/**
 * The composer for a screen that opens. One that was closed while its story was being published is reused: a
 * second one wouldn't know of that story, and would write to the same draft.
 */
function acquireComposer(draftStore: DraftStore, initialDraft?: CreativityDraft): Composer {
  const busy = busyComposers.get(draftStore.key);
  if (busy?.draftStore.isCurrent()) {
    const { id } = busy.composer.store.getState();
    if (!initialDraft || initialDraft.id === id) return busy.composer;
  }
  return createComposer(draftStore, initialDraft);
}

/** Closes the composer with its screen, and keeps it while its story is being published. */
function releaseComposer(draftStore: DraftStore, composer: Composer): void {
  composer.close();
  const story = composer.getRunningStory();
  if (!story) return;
  const busy = { draftStore, composer };
  busyComposers.set(draftStore.key, busy);
  void story.then(() => {
    if (busyComposers.get(draftStore.key) === busy) busyComposers.delete(draftStore.key);
  });
}
