import { useQueryClient } from '@tanstack/react-query';
import { clientErrorStatus } from '@/core/api/writeOutcome';
import { useActiveGroup } from '@/core/community/activeGroup';
import { tellError } from '@/core/errors/tellError';
import { toast } from '@/core/toast';
import { useStableCallbacks } from '@/core/useStableCallbacks';
import { refetchNewPosts } from '@/garage/data/garageList';
import { markFirstPostDoneFromCache } from '@/garage/data/writes/firstPost';
import { getOwnTargets, hasLostTargets } from '@/parsers/data/parserTargets';
import type { Parser } from '@/records/parsers';
import { recordReader } from '@/records/recordReader';
import { joinSentences } from '@/ui/format/joinSentences';
import { findImportedGroupId, type ImportedPost, importToGarage } from './importToGarage';

const DIRECT_PATH = '/garage/from-message';

const readParserReply = recordReader<{ post_id: string; status: string }>(
  ({ post_id, status }) => typeof post_id === 'string' && typeof status === 'string',
  { post_id: '', status: '' },
);

/** The community that a found post is saved for: that of the parser which has found it, or the active one. */
export function useImportTarget(parser?: Parser): string | null {
  const { groups, activeGroupId } = useActiveGroup();
  const [own] = parser && !hasLostTargets(parser, groups) ? getOwnTargets(parser) : [];
  return own ?? activeGroupId;
}

/**
 * Returns a function that imports a found post into the garage, through the parser that found it if there
 * is one. `leftOut` tells what of the found post does not come along.
 */
export function useImportToGarage(parser?: Parser) {
  const client = useQueryClient();
  const { groups, activeGroupId, withActiveGroupSynced, nameIfElsewhere } = useActiveGroup();
  const target = useImportTarget(parser);
  const toGarage = async (post: ImportedPost, leftOut = '') => {
    const save = async () => {
      const saveDirectly = () =>
        importToGarage(post, activeGroupId, DIRECT_PATH, withActiveGroupSynced);
      // The service would save the post for the parser's own community, where nobody sees it any more.
      if (!parser || hasLostTargets(parser, groups)) return saveDirectly();
      const path = `/parsers/${parser.id}/to-garage`;
      return importToGarage(post, target, path, withActiveGroupSynced, readParserReply).catch(
        (error) => {
          if (clientErrorStatus(error) !== 404) throw error;
          // The parser was deleted on another device, so the post is imported without it.
          return saveDirectly();
        },
      );
    };
    try {
      if (!(await save())) return;
      markFirstPostDoneFromCache(client);
      refetchNewPosts(client);
      const done = parser ? 'Пост добавлен в Гараж' : 'Добавлено в Гараж';
      const groupId = groups.length > 1 && (await findImportedGroupId(post));
      const told = groupId ? nameIfElsewhere(done, groupId) : done;
      toast.success(joinSentences(told, leftOut));
    } catch (error) {
      tellError(error, 'Пост не добавлен в Гараж');
    }
  };
  // With another function each time, every key pressed in the search would render all found posts again.
  return useStableCallbacks({ toGarage }).toGarage;
}
