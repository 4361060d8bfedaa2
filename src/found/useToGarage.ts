import { useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { toast } from '@/core/toast';
import { GARAGE_KEY } from '@/garage/data/scope/garageScope';
import { saveToGarage, type TakenPost } from './toGarage';

/** Returns what puts a found post into the garage, through the parser that found it if there is one. */
export function useToGarage() {
  const client = useQueryClient();
  return async (post: TakenPost, parserId?: string) => {
    const way = parserId
      ? { path: `/parsers/${parserId}/to-garage`, done: 'Пост добавлен в Гараж' }
      : { path: '/garage/from-message', done: 'Добавлено в Гараж' };
    try {
      if (!(await saveToGarage(post, way.path))) return;
      void client.invalidateQueries({ queryKey: GARAGE_KEY });
      toast.success(way.done);
    } catch (error) {
      if (!isCancel(error)) toast.error(extractErrorMessage(error));
    }
  };
}
