import { useMutation, useQueryClient } from '@tanstack/react-query';
import { useState } from 'react';
import { api } from '@/core/api/api';
import { createOnceRunner } from '@/core/api/createOnceRunner';
import { validateListReply } from '@/core/api/validateReply';
import { clientErrorStatus } from '@/core/api/writeOutcome';
import { useActiveGroup } from '@/core/community/activeGroup';
import { groupNames } from '@/core/community/communityNames';
import { humanizePublishError } from '@/core/errors/errorTexts';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { useStableCallbacks } from '@/core/useStableCallbacks';
import { hasUnsavedEdits } from '@/editor/session/acquireEditSession';
import { createGarageApi } from '@/garage/data/api/createGarageApi';
import type { GarageEnv } from '@/garage/data/scope/garageEnv';
import { PERSONAL_SCOPE, scopeKey } from '@/garage/data/scope/garageScope';
import { getPostGroupId } from '@/garage/data/scope/getPostGroupId';
import { getSentSourceLine, getSourceLine } from '@/garage/data/scope/getSourceLine';
import { useGarageEnv } from '@/garage/data/scope/useGarageEnv';
import { personalDraftStore } from '@/garage/data/scopeDraftStore';
import { CHECKING_OUTCOME_TEXT, usePublication } from '@/garage/data/writes/publications';
import { ITEM_CHANGED_TEXT } from '@/garage/data/writes/tellWriteError';
import { useSendGarageNow } from '@/garage/data/writes/useGaragePublication';
import { showAlert } from '@/platform/dialogs/alert';
import { listAttachments } from '@/post/attachmentKinds';
import { withCommunity } from '@/post/group/withCommunity';
import { listPersonalOptions } from '@/post/options/listPersonalOptions';
import { storedPostProblem } from '@/post/postProblem';
import { getPublishedComment, getPublishedText } from '@/post/story/storyDraft';
import type { GarageItem } from '@/records/posts/garage';
import { readGarageItem } from '@/records/posts/garageItemReader';
import { hasKnownStatus } from '@/records/posts/garageStatus';
import { quoteText } from '@/text/quoteText';
import { joinSentences } from '@/ui/format/joinSentences';
import { showConfirm } from '@/ui/showConfirm';
import { warnOfNoValue } from '@/variables/variables';

/** By the ids of the posts. */
const publications = createOnceRunner('next_posts');

const AGAIN = 'Чтобы опубликовать следующий, нажмите ещё раз';

const isWaiting = ({ status }: GarageItem) => status === 'pending';

const namePost = (post?: GarageItem) => `Пост ${quoteText(post?.post_text)}`.trim();

/** The first post of the personal garage that waits without a time. */
async function findNext(): Promise<GarageItem | undefined> {
  const params = { limit: 1, offset: 0, status: 'pending' };
  const { data } = await api.get('/garage', { params });
  return validateListReply(data?.items, readGarageItem).find(isWaiting);
}

/**
 * Checks the post of an earlier press whose outcome is unknown. By now another post is the next one, and sending
 * that would publish two for one press. Returns the earlier post while it still waits.
 */
async function checkEarlier(id: string): Promise<GarageItem | 'told' | undefined> {
  const post = await createGarageApi()
    .getFresh(id)
    .catch((error) => {
      if (clientErrorStatus(error) === 404) return undefined;
      throw error;
    });
  if (post && isWaiting(post)) return post;
  await publications.confirm(id);
  // Somebody has given it a time since.
  if (post?.status === 'scheduled' || post?.status === 'queued') return undefined;
  if (!post) toast.info(`Прошлого поста в Гараже больше нет. ${AGAIN}`);
  else if (post.status === 'failed') {
    const reason = humanizePublishError(post.fail_reason);
    toast.error(joinSentences(`${namePost(post)} не вышел`, reason, AGAIN));
  } else if (hasKnownStatus(post)) toast.success(`${namePost(post)} уже вышел. ${AGAIN}`);
  else toast.info(`${namePost(post)} — проверьте его в Гараже. ${AGAIN}`);
  return 'told';
}

/**
 * The post may be one that nobody has read yet, such as a stranger's message to a bot: shows what goes out, and where.
 */
async function confirmPost(
  post: GarageItem,
  community: Community,
  env: GarageEnv,
): Promise<boolean> {
  const { post_text, post_attachments, story_only, story_enabled } = post;
  const isEdited = await hasUnsavedEdits(scopeKey(PERSONAL_SCOPE), personalDraftStore(), post.id);
  const parts = [
    listAttachments(post_attachments),
    story_only ? 'только история' : story_enabled && 'история',
    ...listPersonalOptions(post),
  ].filter(Boolean);
  const lines = [
    quoteText(post_text) || 'Пост без текста',
    getSourceLine(post, env),
    parts.length > 0 && `Вместе с ним: ${parts.join(', ')}`,
    isEdited && 'Выйдет без ваших несохранённых правок.',
  ];
  const place = { groupId: community.id, canUseVariables: true };
  const text = getPublishedText(post_text, post);
  const comment = getPublishedComment(post.auto_comment_text, post);
  const message = await warnOfNoValue(lines.filter(Boolean).join('\n\n'), text, place, comment);
  return showConfirm({
    title: 'Отправить сейчас?',
    message: withCommunity(message, community.name),
    yes: 'Отправить',
  });
}

type Community = { id: string | null; name: string | undefined };

const mutationKey = ['publish-next'];

/** Publishes the next waiting post of the garage: one for each press whose outcome the user has learned. */
export function usePublishNext() {
  const client = useQueryClient();
  const { mutateAsync: send } = useSendGarageNow();
  const [sentId, setSentId] = useState('');
  const isChecking = usePublication(sentId) === 'checking';
  const { groups, activeGroupId } = useActiveGroup();
  const env = useGarageEnv(PERSONAL_SCOPE);
  // Stable, since another community can become active while the question is open.
  const { findCommunity } = useStableCallbacks({
    findCommunity(post: GarageItem): Community {
      const id = getPostGroupId(post, groups) ?? activeGroupId;
      return { id, name: id ? groupNames([id], groups)[0] : undefined };
    },
  });

  async function publish(post: GarageItem) {
    const { id, edit_rev: rev } = post;
    setSentId(id);
    let isOutcomeTold = false;
    let isErrorTold = false;
    const findDone = async () => {
      const stored = await createGarageApi().getFresh(id);
      return stored.status === 'sent' ? stored : undefined;
    };
    const sendAndTell = async () => {
      try {
        const sent = await send({ id, rev, item: post });
        isOutcomeTold = sent.status !== 'sent' || Boolean(sent.sent_to?.length);
        return sent;
      } catch (error) {
        isErrorTold = true;
        throw error;
      }
    };
    try {
      const sent = await publications.change(id, { findDone, send: sendAndTell });
      if (!isOutcomeTold) toast.success(`${namePost(sent)} вышел`);
    } catch (error) {
      if (!isErrorTold) throw error;
    }
  }

  const { mutate, isPending } = useMutation({
    mutationKey,
    meta: { silent: true },
    async mutationFn() {
      const [earlierId] = await publications.readUnconfirmed();
      const earlier = earlierId && (await checkEarlier(earlierId));
      if (earlier === 'told') return;
      const post = earlier || (await findNext());
      if (!post) showAlert('Пусто', 'Нет ожидающих постов');
      else {
        const problem = storedPostProblem(post, getSentSourceLine(post, env));
        if (problem) throw new Error(`${namePost(post)}: ${problem}`);
        const community = findCommunity(post);
        if (!(await confirmPost(post, community, env))) return;
        if (findCommunity(post).id === community.id) await publish(post);
        else toast.info(ITEM_CHANGED_TEXT);
      }
    },
    onError: (error) => tellError(error, 'Не удалось опубликовать пост'),
  });
  return {
    isPublishing: isPending,
    /** Shown while the reply is lost, and the app finds out whether the post is published. */
    note: isChecking ? CHECKING_OUTCOME_TEXT : undefined,
    publishNext() {
      if (client.isMutating({ mutationKey }) === 0) mutate();
    },
  };
}
