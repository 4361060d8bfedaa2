/** A community as the key step lists it. */
export type CommunityKeyRow = {
  /** As `normalizeGroupId` gives it. */
  id: string;
  name: string;
  hasKey: boolean;
  skipped: boolean;
  /** Of the connected page in this community. */
  role: 'admin' | 'editor' | 'unknown';
};
