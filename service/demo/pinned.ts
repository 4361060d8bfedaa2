/*
 * Puts a pinned post on the wall of TOWN and registers its renewal. The order counts: addPost must
 * run first, because its id goes to keepPinned as the current post.
 */
import { withValues } from '../variables';
import { addPost, getVk } from '../vk/getVk';
import { keepPinned } from '../vk/pinned';
import type { Account } from '../world';
import { TOWN } from './communities';
import { daytime } from './daytime';

const text = `Всё о городе в одном посте 📌

Вода у пирса {температура_моря} °C, ветер {ветер} м/с.

Предложить новость: кнопка под обложкой, читаем каждый день.
Реклама и вопросы: напишите нам в сообщения, бот подскажет цену.
Нашли или потеряли? Присылайте фото, публикуем бесплатно.`;

/** The town's pinned post, which the service renews every day. */
export function demoPinned(account: Account) {
  const { id } = addPost(getVk(account), {
    owner_id: -TOWN,
    text: withValues(account, TOWN, text),
    date: daytime(20 * 60),
    views: { count: 5210 },
    likes: { count: 143, user_likes: 0, can_like: 1 },
    reposts: { count: 38 },
    is_pinned: 1,
  });
  // Takes the raw template, not the filled text of the post, so the placeholders in braces are
  // still there for the next renewal. The cycle is 1440 minutes, one day.
  keepPinned(account, TOWN, {
    group_id: String(TOWN),
    text,
    republish_cycle_minutes: 24 * 60,
    interval_minutes: 60,
    current_post_id: id,
  });
}
