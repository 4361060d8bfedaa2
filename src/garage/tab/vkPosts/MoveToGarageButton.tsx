import { isCancel } from 'axios';
import { useEffect, useState } from 'react';
import { toast } from '@/core/toast';
import { type MovedPost, useVkPostToGarage } from '@/garage/data/vkQueue/moveToGarage';
import { showAlert } from '@/platform/dialogs/alert';
import { BarNote } from '@/post/frame/BarNote';
import type { QueuedVkPost, VkToGarageRequest } from '@/records/posts/vkQueue';
import { serviceNow } from '@/records/serviceClock';
import { AppLink } from '@/ui/kit/AppLink';
import { useConfirm } from '@/ui/useConfirm';
import { useMounted } from '@/ui/useMounted';
import { canMoveByTime, confirmText, errorText, progressText, TOO_CLOSE_HINT } from './moveTexts';

const TO_GARAGE_TICK_MS = 15_000;

type Props = {
  post: QueuedVkPost;
  /** The post as it was when the user began to change it. */
  seen: QueuedVkPost;
  hasChanges: boolean;
  /** The time of a postponed post, once the user has changed it. */
  newDate?: string;
  /** Whether a suggested post would name its author, which it can't do in the garage. */
  isSigned?: boolean;
  /** Undefined if the post can't be moved as it is; the user has seen why. */
  buildBody: () => Promise<VkToGarageRequest | undefined>;
  hasVideo: boolean;
  disabled: boolean;
  onMovingChange: (isMoving: boolean) => void;
  onMoved: (moved: MovedPost) => void;
};

/** Moves the post from VK's queue to the garage, which has more options. */
export function MoveToGarageButton({
  post,
  seen,
  hasChanges,
  newDate,
  isSigned,
  hasVideo,
  disabled,
  ...on
}: Props) {
  const isOpen = useMounted();
  const ask = useConfirm();
  const { mutateAsync: move, isPending } = useVkPostToGarage();
  const now = useTicks(TO_GARAGE_TICK_MS);
  const isTooClose = post.source === 'postponed' && !canMoveByTime(post.date, now);

  async function start() {
    const body = await on.buildBody();
    if (!body) return;
    on.onMovingChange(true);
    try {
      const moved = await move({ post, seen, body });
      if (isOpen.current) on.onMoved(moved);
    } catch (error) {
      if (isCancel(error)) return;
      if (isOpen.current) showAlert('Не удалось перенести', errorText(error));
      else toast.error(`Не удалось перенести пост в Гараж. ${errorText(error)}`);
    } finally {
      on.onMovingChange(false);
    }
  }

  const question = {
    title: 'Перенести в Гараж?',
    message: confirmText(post, { hasChanges, newDate, isSigned }),
    yes: 'Перенести',
  };
  return (
    <>
      <AppLink
        title="Перенести в Гараж"
        tone="sub"
        busy={isPending}
        disabled={disabled || isTooClose}
        onPress={() => ask(question, () => void start())}
      />
      {isPending && <BarNote text={progressText(hasVideo)} />}
      {isTooClose && <BarNote text={TOO_CLOSE_HINT} tone="warn" />}
    </>
  );
}

function useTicks(everyMs: number) {
  const [now, setNow] = useState(serviceNow);
  useEffect(() => {
    const timer = setInterval(() => setNow(serviceNow()), everyMs);
    return () => clearInterval(timer);
  }, [everyMs]);
  return now;
}
