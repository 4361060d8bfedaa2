import { serviceNow } from '@/records/serviceClock';
import type { TeamInvitation } from '@/records/team';

/** Also true for a date that nobody can read. */
export const isExpired = ({ expires_at }: Pick<TeamInvitation, 'expires_at'>) =>
  !(Date.parse(expires_at) > serviceNow());
