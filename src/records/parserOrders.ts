import { hasId, recordReader } from './recordReader';

/** An order of a parser for a site, which the service's staff build. Staff and customer see other fields of it. */
export type ParserOrder = {
  id: string;
  title?: string | null;
  source_url?: string | null;
  request_details?: string | null;
  /** "requested", "accepted", "rejected", "paid", "active" or "cancelled"; a newer service may have others. */
  status: string;
  /** Why it was rejected. */
  admin_comment?: string | null;
  /** The staff's messages that the customer has not read. */
  unread?: number;
  /** The customer's messages that the staff have not read. */
  unread_client?: number;
  /** Whether the AI answers the customer in place of the staff. */
  ai_autopilot?: boolean;
};

export const readParserOrder = recordReader<ParserOrder>(hasId, {
  id: '',
  status: '',
  unread: 0,
  unread_client: 0,
});

export type OrderMessage = {
  id: string;
  /** "client", "ai" for the autopilot, anything else for the staff. */
  sender?: string;
  text?: string | null;
  image_path?: string | null;
};

/** The staff talk with the customer in "client", and in "control" with the autopilot, unseen by the customer. */
export type OrderChannel = 'client' | 'control';

export type NewParserOrder = { source_url: string; request_details: string; title?: string };
