import { joinSentences } from '@/ui/format/joinSentences';
import { type MediaPick, type MediaState, pickProgress } from './mediaState';

export const progressText = (state: MediaState, pick: MediaPick) => {
  const { loaded, total } = pickProgress(state, pick);
  return `Загружено ${loaded} из ${total}`;
};

const done: Record<Exclude<MediaPick['kind'], 'photo' | 'poll'>, string> = {
  doc: 'Документ загружен',
  video: 'Видео загружено',
};

type Notice = { type: 'success' | 'error' | 'info'; message: string };

/** The toast after a pick has finished; none if the user has removed all its files or has seen the error. */
export function outcomeNotice(state: MediaState, pick: MediaPick): Notice | undefined {
  const { loaded, total, failure } = pickProgress(state, pick);
  if (total === 0 || failure?.isReported) return undefined;
  const error = pick.error ?? failure?.error;
  if (pick.kind === 'photo') {
    const message = progressText(state, pick);
    if (error) return { type: 'error', message: joinSentences(error, message) };
    return { type: loaded < total ? 'info' : 'success', message };
  }
  if (error) return { type: 'error', message: error };
  if (pick.kind === 'poll') return { type: 'success', message: 'Опрос создан' };
  const title = state.cards.find(({ id }) => pick.cardIds.includes(id))?.attachment?.title;
  const message = done[pick.kind];
  return { type: 'success', message: title ? `${message}: ${title}` : message };
}
