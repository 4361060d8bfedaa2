import type { GarageItem } from '@/records/posts/garage';

/** What readers learn from a post about the administrator; a story alone tells nothing. */
export const listPersonalOptions = ({ story_only, signed, geo_lat }: GarageItem) =>
  [
    !story_only && signed && 'подпись админа',
    !story_only && geo_lat !== null && 'место на карте',
  ].filter((name) => name !== false);
