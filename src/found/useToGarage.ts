/*
 * Puts a found post into the garage and says where it went. The presence of a parser id picks both
 * the service path and the wording; saving, refreshing and reporting are common to the two ways.
 */
import { useQueryClient } from '@tanstack/react-query';
import { isCancel } from 'axios';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/findCommunity';
import { quotedName } from '@/core/community/quotedName';
import { extractErrorMessage } from '@/core/errors/errorTexts';
import { toast } from '@/core/toast';
import { GARAGE_KEY } from '@/garage/data/scope/garageScope';
import { communityOfTaken, saveToGarage, type TakenPost } from './toGarage';

/** Returns what puts a found post into the garage, through the parser that found it if there is one. */
export function useToGarage() {
  const client = useQueryClient();
  const { groups } = useActiveGroup();
  return async (post: TakenPost, parserId?: string) => {
    const way = parserId
      ? { path: `/parsers/${parserId}/to-garage`, done: 'Пост добавлен в Гараж' }
      : { path: '/garage/from-message', done: 'Добавлено в Гараж' };
    try {
      // A falsy result ends the call before the refresh and the toast.
      if (!(await saveToGarage(post, way.path))) return;
      void client.invalidateQueries({ queryKey: GARAGE_KEY });
      // With fewer than two communities the name would tell the user nothing, so the lookup is
      // skipped and `place` is false.
      const place = groups.length > 1 && (await communityOfTaken(post));
      const name = place && findCommunity(groups, place)?.display_name;
      // The name is missing when there is one community or when none matches; the plain text is
      // shown then.
      toast.success(name ? `${way.done} ${quotedName(name)}` : way.done);
    } catch (error) {
      if (!isCancel(error)) toast.error(extractErrorMessage(error));
    }
  };
}
