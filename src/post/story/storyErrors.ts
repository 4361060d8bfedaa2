import { isAxiosError } from 'axios';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { type AlertButton, showAlert } from '@/platform/dialogs/alert';
import type { StoryPublishResult } from '@/records/posts/story';
import { HELP_BEACONS } from '@/ui/help/helpBeacons';

/** Ways to where the cause of a failure can be mended. */
export type StoryErrorActions = {
  onOpenHelp?: () => void;
  onOpenSettings?: () => void;
  onOpenGarage?: () => void;
  onClose?: () => void;
};

type Details = { code?: string; title?: string; detail?: string; hint?: string };

const NO_RIGHT = 'no_stories_permission';

const joined = (texts: unknown[], by: string) => texts.filter(Boolean).join(by);

/** What the service tells about a failed story request, in parts. */
function detailsOf(error: unknown): Details | undefined {
  const body = isAxiosError(error) ? error.response?.data : undefined;
  const told = body?.detail ?? body?.error?.message;
  return told !== null && typeof told === 'object' && !Array.isArray(told) ? told : undefined;
}

/** The service tells what to do about it. */
export const isStoryRefusal = (error: unknown): boolean => detailsOf(error) !== undefined;

/** Tells one failure from another. */
export function storyErrorText(error: unknown): string {
  const details = detailsOf(error);
  if (!details) return extractErrorMessage(error);
  return joined([details.code, details.title, details.detail, details.hint], ' | ');
}

function buttonsFor(
  code: string | null | undefined,
  { onOpenHelp, onOpenSettings, onOpenGarage, onClose }: StoryErrorActions,
): AlertButton[] {
  const ways: [string, (() => void) | undefined][] =
    code === NO_RIGHT
      ? [
          [HELP_BEACONS.vk_token.anchor ?? '', onOpenHelp],
          ['Открыть настройки', onOpenSettings],
        ]
      : [['Открыть в Гараже', onOpenGarage]];
  const open = ways.flatMap(([text, onPress]) => (onPress ? { text, onPress } : []));
  return [...open, { text: 'Закрыть', style: 'cancel', onPress: onClose }];
}

/** Tells why a request about a story failed. */
export function showStoryError(
  error: unknown,
  { onOpenHelp, onOpenSettings }: Pick<StoryErrorActions, 'onOpenHelp' | 'onOpenSettings'>,
): void {
  const details = detailsOf(error);
  if (!details) {
    showAlert('Ошибка', extractErrorMessage(error));
    return;
  }
  const { code, title, detail, hint } = details;
  const buttons = buttonsFor(code, { onOpenHelp, onOpenSettings });
  showAlert(title || 'Ошибка', joined([detail, hint], '\n\n'), buttons);
}

/** Tells why a story did not go out although the request for it was answered. */
export function showStoryResultError(
  { error, hint, code }: Partial<Pick<StoryPublishResult, 'error' | 'hint' | 'code'>>,
  { title = 'История не вышла', ...ways }: StoryErrorActions & { title?: string } = {},
): void {
  showAlert(title, joined([error, hint], '\n\n') || 'Неизвестная ошибка', buttonsFor(code, ways));
}
