import { ordFields } from '@/records/posts/postFields';
import type { PostCreate } from '@/records/posts/posts';

type OrdKey = keyof ReturnType<typeof ordFields>;

/** The fields for the registry of ads that the user has filled in so far. */
export type OrdDraftFields = Partial<Pick<PostCreate, OrdKey>>;

export const ORD_EDITABLE_KEYS = Object.keys(ordFields()) as OrdKey[];

export const ORD_DISABLED_HINT =
  'ОРД выключен. Можно сохранить черновик в Гараж; для публикации включите ОРД в настройках';

/** Only the filled-in fields; null counts as filled in. */
export function pickOrdDraftFields(fields: Readonly<Record<string, unknown>>): OrdDraftFields {
  const entered = ORD_EDITABLE_KEYS.filter((key) => fields[key] !== undefined);
  return Object.fromEntries(entered.map((key) => [key, fields[key]]));
}
