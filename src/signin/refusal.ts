import { isAxiosError } from 'axios';

type Reason = { message?: unknown; msg?: unknown; loc?: unknown } | null;
type RefusalBody = { detail?: unknown; error?: { details?: Reason[] } | null };

/** What the service wrote about a refused form; empty when it wrote nothing. */
export function refusalBody(error: unknown): RefusalBody {
  const body = isAxiosError(error) ? error.response?.data : undefined;
  return body !== null && typeof body === 'object' ? body : {};
}

/** The service's reasons by the field that each is about, as the request names it. */
export function refusedFields(error: unknown): Record<string, string> {
  const { detail } = refusalBody(error);
  const refused: Record<string, string> = {};
  for (const reason of Array.isArray(detail) ? (detail as Reason[]) : []) {
    const field = Array.isArray(reason?.loc) ? reason.loc.at(-1) : undefined;
    const text = reason?.msg;
    if (typeof field === 'string' && typeof text === 'string' && text.trim()) {
      refused[field] ??= text.trim();
    }
  }
  return refused;
}
