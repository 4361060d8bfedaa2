/*
 * Words the button and the confirmation for publishing a suggested post. The same plan feeds the
 * title and the message, so the question asks about what the button has offered. Whether a time is
 * set decides between scheduling and publishing at once, and the target decides whether the text
 * speaks of a post or a story.
 */
import type { StoryTarget } from '@/post/story/storyTarget';
import type { QueuedVkPost } from '@/records/posts/vkQueue';
import { formatDate } from '@/ui/format/formatDate';
import type { Question } from '@/ui/showConfirm';

type Plan = {
  target: StoryTarget;
  hasChanges: boolean;
  /** When it will be published; undefined for at once. */
  time: Date | undefined;
};

/** The title of the button that publishes a suggested post. */
export function publishTitle({ target, hasChanges, time }: Plan): string {
  // A story on its own is checked first, so edits to the text don't alter its title.
  if (target === 'story') return time ? 'Запланировать историю' : 'Опубликовать историю';
  if (hasChanges) return time ? 'Сохранить и запланировать' : 'Сохранить и опубликовать';
  return time ? 'Запланировать' : 'Опубликовать';
}

/**
 * The day and hour are formatted even without a time, but only the branches with a time use them.
 */
const consequence = ({ target, hasChanges, time }: Plan): string => {
  const day = formatDate(time, 'dd.MM.yyyy');
  const hour = formatDate(time, 'HH:mm');
  if (target === 'story') {
    return time
      ? `История выйдет ${day} в ${hour} из Гаража. Предложение будет убрано сейчас`
      : 'История выйдет сразу, предложение будет убрано. Правки текста в VK не сохранятся';
  }
  const what = hasChanges ? 'Пост с вашими правками' : 'Пост';
  if (time) return `${what} будет запланирован на ${day} ${hour}.`;
  // Reached only when publishing at once, so the message for a scheduled post never promises a
  // story after it.
  const isFollowed = target === 'wall_story';
  return `${what} сразу выйдет в сообществе${isFollowed ? ', следом — история к посту' : ''}.`;
};

/** Readers see whose post it was if it is published with the signature. */
export const describeSigner = ({ from_name }: QueuedVkPost): string =>
  `Под постом будет имя автора${from_name && `: ${from_name}`}.`;

/**
 * The confirming button has the short verb even if the title is longer: "Сохранить и
 * запланировать?" is answered with "Запланировать".
 */
export const publishQuestion = (plan: Plan): Question => ({
  title: `${publishTitle(plan)}?`,
  message: consequence(plan),
  yes: plan.time ? 'Запланировать' : 'Опубликовать',
});
