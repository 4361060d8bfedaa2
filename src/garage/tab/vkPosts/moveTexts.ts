/*
 * Supplies the wording for moving a post from VK to the garage: the question before it, the
 * progress, the toast after it and the text for a failure. `canMoveByTime` is the one check among
 * them: a post without a date passes, and one with a date needs strictly more than the minimum
 * lead. Apart from the date format, the texts depend only on the arguments, so callers pass in the
 * post's source and the state of the edits.
 */
import { isOutcomeUnknown } from '@/core/api/writeOutcome';
import { extractErrorMessage, NO_CONNECTION_TEXT } from '@/core/errors/errorTexts';
import { readMoveFailure } from '@/garage/data/vkQueue/moveToGarage';
import { type QueuedVkPost, TO_GARAGE_MIN_LEAD_SEC } from '@/records/posts/vkQueue';
import { formatDate } from '@/ui/format/formatDate';

/**
 * The five minutes are written out here and in `too_late` below, not derived from
 * `TO_GARAGE_MIN_LEAD_SEC`, so a change of that constant needs a change of both texts.
 */
export const TOO_CLOSE_HINT =
  'Слишком близко к выходу — перенос возможен, пока до публикации больше 5 минут';

/** Shortly before VK publishes the post, the service can't take it out in time. */
export const canMoveByTime = (publishAt: string | null, now: number) =>
  !publishAt || Date.parse(publishAt) - now > TO_GARAGE_MIN_LEAD_SEC * 1000;

type Move = {
  hasChanges: boolean;
  /** Set if the user has changed the time. */
  newDate?: string;
  /** The post would be published with the name of its author. */
  isSigned?: boolean;
};

/**
 * Puts together the paragraphs that apply to this move. A date chosen in the editor wins over the
 * post's own and turns "то же" into "новое"; if there is neither, the brackets with the date are
 * left out. The time appears only for a postponed post, since a suggestion arrives in the garage
 * as a draft without one.
 */
export function confirmText(post: QueuedVkPost, { hasChanges, newDate, isSigned }: Move): string {
  const date = newDate ?? post.date;
  const time = `${newDate ? 'новое' : 'то же'} время${date ? ` (${formatDate(date, 'dd.MM, HH:mm')})` : ''}`;
  const about =
    post.source === 'postponed'
      ? `Пост удалится из отложки ВК и появится в Гараже на ${time}. Там его можно сделать рекламой и поставить водяной знак. Выйдет он из Razude. Вернуть в отложку ВК нельзя.`
      : 'Предложение будет отклонено в ВК (автор получит уведомление), а пост появится в Гараже как черновик без времени. Назначьте время в Гараже.';
  const isAd = post.source === 'postponed' && post.marked_as_ads;
  // Conditions that don't hold leave false or undefined in the list. They are filtered out before
  // joining, so no blank paragraphs appear.
  return [
    about,
    isAd && 'В ВК пост помечен как реклама — в Гараже отметьте «Реклама» заново.',
    isSigned && 'Подпись автора предложения не перенесётся: пост выйдет без его имени.',
    hasChanges && 'Ваши правки тоже перенесутся.',
  ]
    .filter(Boolean)
    .join('\n\n');
}

/** Asked when the user leaves the editor during the move. */
export const MOVING_QUESTION = {
  title: 'Пост переносится',
  message: 'Если перенос не удастся, ваши правки будут потеряны. Выйти?',
};

export const progressText = (hasVideo: boolean) =>
  hasVideo
    ? 'Переносим пост в Гараж… Скачиваем видео, это до минуты. Не закрывайте экран'
    : 'Переносим пост в Гараж…';

/**
 * `done` has no full stop at its end, because the sentence about the video link brings its own.
 */
export function successToast(kind: QueuedVkPost['source'], isVideoLinkOnly: boolean): string {
  const done =
    kind === 'postponed'
      ? 'Пост перенесён в Гараж. Рекламой его можно сделать здесь'
      : 'Пост перенесён в Гараж как черновик. Назначьте время';
  return isVideoLinkOnly
    ? `${done}. Видео перенесено ссылкой: для рекламы замените его файлом`
    : done;
}

/**
 * Keyed by the code in the service's reply. `unsupported` is absent because its text is built from
 * the reply's detail.
 */
const texts: Record<string, string> = {
  gone: 'Пост уже вышел или удалён в ВК. Обновите список',
  too_late: 'До выхода меньше 5 минут — перенести уже не получится',
  no_access: 'Нет доступа к сообществу — переподключите ключ',
  in_progress: 'Перенос уже идёт',
  vk_delete_failed: 'ВК не дал удалить оригинал — пост остался как был, попробуйте позже',
};

/**
 * Goes from the most specific text to the most general: the detail of an unsupported post, the
 * text for a known code, then the general message. An `unsupported` reply without a textual detail
 * falls through to the general message.
 */
export function errorText(error: unknown): string {
  const { code = '', detail } = readMoveFailure(error);
  if (code === 'unsupported' && typeof detail === 'string') {
    return `${detail}. Уберите это в ВК или сделайте пост в Razude`;
  }
  if (texts[code]) return texts[code];
  const reason = extractErrorMessage(error);
  // A code means that the service has answered, so the outcome counts as unknown only without one.
  // A missing connection keeps its own message instead of sending the user to look in the garage.
  return isOutcomeUnknown(error) && !code && reason !== NO_CONNECTION_TEXT
    ? 'Перенос занял больше обычного. Проверьте Гараж — если запись там, всё в порядке'
    : reason;
}
