import { type RefObject, useRef, useSyncExternalStore } from 'react';
import { useStore } from 'zustand';
import { useActiveGroup } from '@/core/community/activeGroup';
import { toast } from '@/core/toast';
import { getPostGroupId, nameGroup } from '@/garage/data/scope/getPostGroupId';
import { getSentSourceLine, getSourceLine } from '@/garage/data/scope/getSourceLine';
import { useGarageEnv } from '@/garage/data/scope/useGarageEnv';
import { usePublication } from '@/garage/data/writes/publications';
import { isGroupBound } from '@/post/group/groupBoundAttachments';
import { withTeam } from '@/post/group/withTeam';
import type { MediaEditorHandle } from '@/post/media/MediaEditor';
import { usePosition } from '@/post/options/usePosition';
import { postProblem } from '@/post/postProblem';
import { storyProblem } from '@/post/story/storyDraft';
import { useDraftTextValue } from '@/post/textEditor/useDraftTextValue';
import { hasKnownStatus } from '@/records/posts/garageStatus';
import type { PostAttachment } from '@/records/posts/postFields';
import type { GarageDetailProps } from '../GarageDetailProps';
import type { EditSession } from '../session/createEditSession';
import { editedItem } from '../session/editState';

const OPEN_STATUSES = ['pending', 'scheduled', 'failed'];

export type PostEditor = ReturnType<typeof usePostEditor>;

export type GarageDetailScreenProps = GarageDetailProps & { session: EditSession };

/** The state and rights of the edited post, for all parts of the editor. */
export function usePostEditor({ session, ...host }: GarageDetailScreenProps) {
  const { edit, draft, isSaving, isResolvingConflict, isUploading, isDeleting } = useStore(
    session.store,
  );
  const item = editedItem(edit);
  const { groups } = useActiveGroup();
  const garage = useGarageEnv(undefined, getPostGroupId(item, groups));
  const env = { ...garage, canPublish: garage.canPublish && hasKnownStatus(item) };
  const needsSave = useSyncExternalStore(session.subscribe, session.needsSave);
  const attachments = useStore(draft.store, (fields) => fields.attachments);
  const problemOfStory = useStore(draft.store, ({ story }) =>
    storyProblem({ ...item, ...story }, env.storyLinkSupported),
  );
  const sourceLine = getSentSourceLine(item, env);
  const textProblem = useDraftTextValue(
    draft.text,
    (text) => postProblem({ text, attachments, isStory: item.story_only, sourceLine }) ?? '',
  );
  const adProblem = useSyncExternalStore(draft.store.subscribe, draft.adProblem);
  const media: RefObject<MediaEditorHandle | null> = useRef(null);

  /** Polls and goods belong to one community, so a post that names none stays with the present one. */
  function changeMedia(changed: PostAttachment[]) {
    draft.change({ attachments: changed });
    const group =
      env.canChooseGroup && changed.some(isGroupBound)
        ? nameGroup(item, { groups, activeGroupId: env.groupId })
        : {};
    if (group.target_group) void session.change(group);
  }

  const position = usePosition(async ({ geo_lat, geo_lng }) => {
    // Another device may have sent it meanwhile.
    if (session.getItem().status === 'sent') return;
    const isSaved = await session.change({ geo_lat, geo_lng });
    if (isSaved && geo_lat !== null) toast.success(`Геопозиция: ${geo_lat}, ${geo_lng}`);
  });

  const publication = usePublication(item.id);
  const isActing = edit.writes.some(({ kind }) => kind === 'action');
  const isWriting = edit.writes.some(({ kind }) => kind !== 'action');
  const isEditable = env.canEdit(item);
  const isSent = item.status === 'sent';
  const isOpenStatus = OPEN_STATUSES.includes(item.status);
  return {
    session,
    host,
    media,
    position,
    /** Adds a photo whose address is typed; asks about a place and photos that the post would lack. */
    confirmComplete: async () =>
      (await position.confirmWithout()) && ((await media.current?.confirmComplete()) ?? true),
    draft,
    changeMedia,
    item,
    env,
    isEditable,
    isSent,
    /** The reply to the publication was lost, and the app is checking whether the post is published. */
    isCheckingOutcome: publication === 'checking',
    isBeingPublished: publication !== undefined,
    isOpenStatus,
    /** Text, media, timer and options can be changed. */
    canWrite: isEditable && !isSent,
    canSend: env.canPublish && !isSent && item.status !== 'deleted_from_vk',
    canChangeGroup:
      env.canChooseGroup &&
      isEditable &&
      !item.vk_post_id &&
      isOpenStatus &&
      // If the post's own community is no longer connected, a single other one is a choice, too.
      env.groups.length > (env.groupName ? 1 : 0),
    groupName: env.groupName || item.target_group || env.groupId,
    /** What a question names before the post goes out; none where there is only one community. */
    askedGroupName:
      env.groupName && (env.teamName || env.groups.length > 1)
        ? withTeam(env.groupName, env.teamName)
        : undefined,
    /** Why the post can't be saved or sent as it is; empty if it can. */
    problem: textProblem || (problemOfStory ?? ''),
    /** Why some requisites of the ad are left out when the post is saved; empty if none are. */
    adProblem,
    isUnsaved: isWriting || needsSave,
    needsSave,
    isSaving,
    isUploading,
    isBusy: isSaving || isResolvingConflict || isUploading || isActing || isDeleting,
    sourceLine: getSourceLine(item, env),
  };
}
