import type { GarageItem } from '@/records/posts/garage';

/** Where a post is published: on the wall, on the wall with a story, or only as a story. */
export type StoryTarget = 'wall' | 'wall_story' | 'story';

export const STORY_TARGET_OPTIONS: readonly { key: StoryTarget; label: string }[] = [
  { key: 'wall', label: 'Пост' },
  { key: 'wall_story', label: 'Пост + история' },
  { key: 'story', label: 'История' },
];

export const STORY_ONLY_HINT = 'Выйдет только история, без поста на стене';
export const NO_PHOTO_NOTICE = 'Для истории нужно фото';
export const PHOTOS_GONE_NOTICE = 'История отключена: нет фото';
export const AD_NOTICE = 'Истории к рекламе — в следующей версии';
export const TIMER_NOTICE =
  'История к отложенной предложке недоступна в этой версии: отложенный пост выпускает сам VK';

export type StoryFlags = Pick<GarageItem, 'story_enabled' | 'story_only'>;

export function targetFromFlags({ story_enabled, story_only }: StoryFlags): StoryTarget {
  if (story_only) return 'story';
  return story_enabled ? 'wall_story' : 'wall';
}

export const flagsFromTarget = (target: StoryTarget): StoryFlags => ({
  story_enabled: target !== 'wall',
  story_only: target === 'story',
});

type Post = {
  hasPhoto: boolean;
  isAd: boolean;
  /** The post is scheduled at VK itself, which can't publish a story with it. */
  timerLocked?: boolean;
};

/** The chosen target if the post can have it; otherwise the wall, with a notice that tells why. */
export function resolveStoryTarget(
  target: StoryTarget,
  { hasPhoto, isAd, timerLocked = false }: Post,
): { target: StoryTarget; notice: string | null } {
  const refuse = (notice: string) => ({ target: 'wall', notice }) as const;
  if (target !== 'wall') {
    if (!hasPhoto) return refuse(NO_PHOTO_NOTICE);
    if (isAd) return refuse(AD_NOTICE);
    if (target === 'wall_story' && timerLocked) return refuse(TIMER_NOTICE);
  }
  return { target, notice: null };
}
