import type { GarageItem } from '@/records/posts/garage';
import { buildSourceLine, fillSourceTemplate } from '@/text/buildSourceLine';
import type { GarageEnv } from './garageEnv';

/** What the line is made from; null if the post doesn't name its source, or is a story, which has no text. */
function getSource(
  { include_source, story_only, source_url, source_group_name }: GarageItem,
  { sourceTemplate, vkSourceTemplate }: GarageEnv,
) {
  if (!include_source || story_only || !source_url) return null;
  const sourceGroupName = source_group_name ?? undefined;
  return { sourceUrl: source_url, sourceGroupName, sourceTemplate, vkSourceTemplate };
}

/** The line with the source that the service adds to the text of a post. */
export function getSourceLine(item: GarageItem, env: GarageEnv): string | null {
  const source = getSource(item, env);
  return source && buildSourceLine(source);
}

/** The same line as VK gets it: its links make it longer. */
export function getSentSourceLine(item: GarageItem, env: GarageEnv): string | null {
  const source = getSource(item, env);
  return source && fillSourceTemplate(source);
}
