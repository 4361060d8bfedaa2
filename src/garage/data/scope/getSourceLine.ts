import type { GarageItem } from '@/records/posts/garage';
import { buildSourceLine } from '@/text/buildSourceLine';
import type { GarageEnv } from './garageEnv';

/** The line with the source that the service adds to the text of a post; a story alone has no text. */
export function getSourceLine(
  { include_source, story_only, source_url, source_group_name }: GarageItem,
  { sourceTemplate, vkSourceTemplate }: GarageEnv,
): string | null {
  if (!include_source || story_only || !source_url) return null;
  return buildSourceLine({
    sourceUrl: source_url,
    sourceGroupName: source_group_name ?? undefined,
    sourceTemplate,
    vkSourceTemplate,
  });
}
