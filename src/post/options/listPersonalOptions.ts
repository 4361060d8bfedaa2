import type { GarageItem } from '@/records/posts/garage';

type Post = Pick<GarageItem, 'story_only' | 'signed' | 'geo_lat'>;

/** What readers learn from a post about who publishes it, in a team its owner; a story alone tells nothing. */
export const listPersonalOptions = (
  { story_only, signed, geo_lat }: Post,
  teamName?: string,
): string[] =>
  [
    !story_only && signed && (teamName ? 'имя владельца команды' : 'подпись админа'),
    !story_only && geo_lat !== null && 'место на карте',
  ].filter((name) => name !== false);

/** The same as a sentence of the question before the post goes out: its options may be out of sight. */
export function describePersonalOptions(post: Post, teamName?: string): string {
  const options = listPersonalOptions(post, teamName);
  return options.length > 0 ? `Читатели увидят: ${options.join(', ')}.` : '';
}
