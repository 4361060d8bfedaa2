import type { GarageItem } from '@/records/posts/garage';

/** Where a post goes: on the wall, there and among the stories, or among the stories alone. */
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
  /** VK itself publishes the post at a set time, and knows nothing of a story with it. */
  timerLocked?: boolean;
};

/** The target that the post can have, and why it is not the chosen one. */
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
