import { useQueryClient } from '@tanstack/react-query';
import { clientErrorStatus } from '@/core/api/outcome';
import { useActiveGroup } from '@/core/community/activeGroup';
import { findCommunity } from '@/core/community/communityIds';
import { quoteName } from '@/core/community/communityNames';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { useStableCallbacks } from '@/core/useStableCallbacks';
import { GARAGE_KEY } from '@/garage/data/scope/garageScope';
import { markFirstPostDoneFromCache } from '@/garage/data/writes/firstPost';
import { recordReader } from '@/records/recordReader';
import { communityOfTaken, type ImportedPost, saveToGarage } from './toGarage';

const ALONE = '/garage/from-message';

const readParserReply = recordReader<{ post_id: string; status: string }>(
  ({ post_id, status }) => typeof post_id === 'string' && typeof status === 'string',
  { post_id: '', status: '' },
);

/** Returns what puts a found post into the garage, through the parser that found it if there is one. */
export function useToGarage() {
  const client = useQueryClient();
  const { groups, activeGroupId, withActiveGroupSynced: underChoice } = useActiveGroup();
  const latest = useStableCallbacks({ shownId: () => activeGroupId });
  return async (post: ImportedPost, parserId?: string) => {
    const save = async () => {
      if (!parserId) return saveToGarage(post, ALONE, underChoice);
      const path = `/parsers/${parserId}/to-garage`;
      return saveToGarage(post, path, underChoice, readParserReply).catch((error) => {
        if (clientErrorStatus(error) !== 404) throw error;
        // The parser was deleted elsewhere; what it had found can be taken all the same.
        return saveToGarage(post, ALONE, underChoice);
      });
    };
    try {
      if (!(await save())) return;
      markFirstPostDoneFromCache(client);
      void client.invalidateQueries({ queryKey: GARAGE_KEY });
      const done = parserId ? 'Пост добавлен в Гараж' : 'Добавлено в Гараж';
      const place = groups.length > 1 && (await communityOfTaken(post));
      // The garage shows the active community: a post of another one is not to be missed there.
      const name =
        place && place !== latest.shownId() && findCommunity(groups, place)?.display_name;
      toast.success(name ? `${done} ${quoteName(name)}` : done);
    } catch (error) {
      tellError(error);
    }
  };
}
