import { isAxiosError } from 'axios';
import { mayHaveReachedVk } from '@/core/api/mayHaveReachedVk';
import { extractErrorMessage, humanizeVkError } from '@/core/errors/errorTexts';
import { type AlertButton, showAlert } from '@/platform/dialogs/alert';
import type { StoryPublishResult } from '@/records/posts/story';
import { HELP_BEACONS } from '@/ui/help/helpBeacons';

/** Buttons of the error dialog that lead to where the cause can be fixed. */
export type StoryErrorActions = {
  onOpenHelp?: () => void;
  onOpenSettings?: () => void;
  onOpenGarage?: () => void;
  onClose?: () => void;
};

type Details = { code?: string; title?: string; detail?: string; hint?: string };

const NO_RIGHT = 'no_stories_permission';

const joinTexts = (texts: unknown[], by: string) => texts.filter(Boolean).join(by);

/** The structured error of a story request, if the service sent one. */
function readDetails(error: unknown): Details | undefined {
  const body = isAxiosError(error) ? error.response?.data : undefined;
  const told = body?.detail ?? body?.error?.message;
  return told !== null && typeof told === 'object' && !Array.isArray(told) ? told : undefined;
}

/** Whether the service has said what is wrong and how to fix it. */
export const hasStoryErrorDetails = (error: unknown): boolean => readDetails(error) !== undefined;

/** A text with all details, also for telling one error from another. */
export function storyErrorText(error: unknown): string {
  const details = readDetails(error);
  if (!details) return extractErrorMessage(error);
  return joinTexts([details.code, details.title, details.detail, details.hint], ' | ');
}

function getButtons(
  code: string | null | undefined,
  { onOpenHelp, onOpenSettings, onOpenGarage, onClose }: StoryErrorActions,
): AlertButton[] {
  const actions: [string, (() => void) | undefined][] =
    code === NO_RIGHT
      ? [
          [HELP_BEACONS.vk_token.anchor ?? '', onOpenHelp],
          ['Открыть настройки', onOpenSettings],
        ]
      : [['Открыть в Гараже', onOpenGarage]];
  const open = actions.flatMap(([text, onPress]) => (onPress ? { text, onPress } : []));
  return [...open, { text: 'Закрыть', style: 'cancel', onPress: onClose }];
}

/** Shows why a request for a story failed. */
export function showStoryError(
  error: unknown,
  { onOpenHelp, onOpenSettings }: Pick<StoryErrorActions, 'onOpenHelp' | 'onOpenSettings'>,
): void {
  const details = readDetails(error);
  if (!details) {
    showAlert('Ошибка', extractErrorMessage(error));
    return;
  }
  const { code, title, detail, hint } = details;
  const buttons = getButtons(code, { onOpenHelp, onOpenSettings });
  showAlert(title || 'Ошибка', joinTexts([detail, hint], '\n\n'), buttons);
}

/**
 * The title and the reason to show for a story's `error`. After a timeout at VK nobody knows whether the story is
 * out, so it must not be called failed.
 */
export const describeStoryFailure = (title: string, error: string | null | undefined) =>
  mayHaveReachedVk(error)
    ? {
        title: 'Неизвестно, вышла ли история',
        reason:
          'ВКонтакте не ответил вовремя. Проверьте истории сообщества, прежде чем публиковать ещё раз',
        isUnknown: true,
      }
    : { title, reason: humanizeVkError(error), isUnknown: false };

/** Shows why a story was not published although the request succeeded. */
export function showStoryResultError(
  { error, hint, code }: Partial<Pick<StoryPublishResult, 'error' | 'hint' | 'code'>>,
  { title = 'История не вышла', ...actions }: StoryErrorActions & { title?: string } = {},
): void {
  const failure = describeStoryFailure(title, error);
  showAlert(
    failure.title,
    joinTexts([failure.reason, !failure.isUnknown && hint], '\n\n') || 'Неизвестная ошибка',
    getButtons(code, actions),
  );
}
