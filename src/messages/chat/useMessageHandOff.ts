import { useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { api } from '@/core/api/api';
import { createOnceRunner } from '@/core/api/createOnceRunner';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/communityIds';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { createGarageApi } from '@/garage/data/api/createGarageApi';
import { refetchNewPosts } from '@/garage/data/garageList';
import { isWaiting } from '@/garage/data/importedPosts';
import { useUpdateGarage } from '@/garage/data/writes/useUpdateGarage';
import { fireShowOwnGarage } from '@/navigation/navigationEvents';
import { useNavigationActions } from '@/navigation/TabNavigationContext';
import { describeLeftOut } from '@/post/attachmentKinds';
import { tellLeftOut } from '@/post/tellLeftOut';
import type { GarageItem } from '@/records/posts/garage';
import type { VkMessage } from '@/records/vk/vk';
import { joinSentences } from '@/ui/format/joinSentences';
import { type Authors, getAuthorInfo, getAuthorUrl } from '@/vk/authors';
import { extractMessageContent } from '../bubble/extractMessageContent';
import type { Inbox } from '../data/inbox';

/** Makes posts of messages. Each runs under the id of its message: its source is the author, who may have written more. */
const imports = createOnceRunner('message_imports');

/** A second press so soon after a success was made before the user could see that. */
const SAME_PRESS_MS = 3000;
const addedAt = new Map<string, number>();

const PUBLISHED_TEXT = 'Пост из этого сообщения уже вышел. Чтобы сделать новый, нажмите ещё раз';

/** Turns messages into posts: in the garage at once, or in the composer. */
export function useMessageHandOff(inbox: Inbox, authors: Authors) {
  const client = useQueryClient();
  const { groups, withActiveGroupSynced, nameIfElsewhere } = useActiveGroup();
  const { mutateAsync: update } = useUpdateGarage();
  const { leaveOverlays, setPendingDraft, goToTab } = useNavigationActions();

  const findSource = ({ out, from_id }: VkMessage) => ({
    url: getAuthorUrl(from_id),
    name:
      out === 1
        ? (findCommunity(groups, inbox.groupId)?.display_name ?? '')
        : getAuthorInfo(from_id, authors).name,
  });

  /**
   * The service saves the post for the active community, but it belongs to the one that has got the message.
   * Returns the one that has the post now.
   */
  async function moveToInbox({ id, edit_rev: rev, target_group }: Partial<GarageItem>) {
    const own = findCommunity(groups, inbox.groupId)?.group_id;
    if (!id || !own || !target_group || findCommunity([{ group_id: target_group }], own)) {
      return target_group;
    }
    return update({ id, rev, patch: { target_group: own } }).then(
      (moved) => moved.target_group,
      (error) => {
        if (isCancel(error)) throw error;
        return target_group;
      },
    );
  }

  return {
    async toGarage(message: VkMessage) {
      const key = `${inbox.groupId} ${message.peer_id} ${message.id}`;
      if (Date.now() - (addedAt.get(key) ?? 0) < SAME_PRESS_MS) return;
      const { text, attachments, leftOut } = extractMessageContent(message);
      const { url: source_url, name: source_group_name } = findSource(message);
      const post = { text, attachments, source_url, source_group_name };
      const send = async () =>
        (await api.post<Partial<GarageItem>>('/garage/from-message', post)).data;
      try {
        const creation = imports.create(key, {
          load: async () => (await createGarageApi().list(0)).items,
          body: { text, source_url },
          isCreatedFrom: (item, body) =>
            item.source_url === body.source_url && (item.post_text ?? '') === body.text,
          send: () => withActiveGroupSynced(send),
        });
        const made = await creation.finally(() => refetchNewPosts(client));
        // An import of weeks ago, whose reply was lost. The next press makes a new post.
        if (!isWaiting(made)) return toast.info(PUBLISHED_TEXT);
        addedAt.set(key, Date.now());
        fireShowOwnGarage();
        const groupId = await moveToInbox(made);
        const done = 'Добавлено в Гараж';
        const told = groupId ? nameIfElsewhere(done, groupId) : done;
        toast.success(joinSentences(told, describeLeftOut(leftOut)));
      } catch (error) {
        tellError(error, 'Сообщение не добавлено в Гараж');
      }
    },
    toCreativity(message: VkMessage) {
      const { text, attachments, photoUrls, leftOut } = extractMessageContent(message);
      const others = attachments.filter(({ type }) => type !== 'photo');
      const { url, name } = findSource(message);
      leaveOverlays(() => {
        setPendingDraft({
          text,
          attachments: photoUrls,
          sourceUrl: url,
          authorName: name,
          // He has written to the community, not to its readers.
          includeSource: false,
          groupId: inbox.groupId,
          onAccepted: () => tellLeftOut(text, [...others, ...leftOut]),
        });
        goToTab('garage');
      });
    },
  };
}
