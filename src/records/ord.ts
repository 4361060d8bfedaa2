import { z } from 'zod';
import { numberOrNull, orNewer, text, textOrNull } from '@/records/fields';
import { lazyObject } from '@/records/lazyObject';
import { hasId, textOrNull as readText, recordReader } from '@/records/recordReader';

export const OrdReportStatusEnum = z.enum(['draft', 'ready', 'submitted', 'error']);
export type OrdReportStatus = z.infer<typeof OrdReportStatusEnum>;

/** The report about one ad post to the registry of advertisements. Dates are "2026-03-04". */
export const OrdReportSchema = lazyObject(() => ({
  id: z.string(),
  garage_item_id: z.string(),
  vk_post_id: text(64).nullish(),
  status: orNewer(OrdReportStatusEnum).default('draft'),
  is_self_promotion: z.boolean().default(false),
  erid: textOrNull(120),
  advertiser_name: textOrNull(255),
  advertiser_inn: textOrNull(20),
  amount: textOrNull(30),
  act_number: textOrNull(255),
  act_date: textOrNull(10),
  date_start_plan: textOrNull(10),
  date_end_plan: textOrNull(10),
  date_start_fact: textOrNull(10),
  date_end_fact: textOrNull(10),
  shows_fact: numberOrNull(),
  submitted_at: textOrNull(),
  error_message: textOrNull(1024),
  item_preview: textOrNull(120),
  group_id: textOrNull(64),
  created_at: z.string(),
}));
export type OrdReport = z.infer<typeof OrdReportSchema>;

/** False for a status of a newer service. Such a report may be submitted already, so it isn't submitted from here. */
export const isKnownReport = ({ status }: Pick<OrdReport, 'status'>): boolean =>
  OrdReportStatusEnum.safeParse(status).success;

/** Doesn't check lengths: a report that is due must never be missing from the list. */
export const readOrdReport = recordReader<OrdReport>(hasId, {
  id: '',
  garage_item_id: '',
  vk_post_id: readText,
  status: 'draft',
  is_self_promotion: false,
  erid: readText,
  advertiser_name: readText,
  advertiser_inn: readText,
  amount: readText,
  act_number: readText,
  act_date: readText,
  date_start_plan: readText,
  date_end_plan: readText,
  date_start_fact: readText,
  date_end_fact: readText,
  shows_fact: (shows) => (typeof shows === 'number' ? shows : null),
  submitted_at: readText,
  error_message: readText,
  item_preview: readText,
  group_id: readText,
  created_at: '',
});

export const OrdReportUpdateSchema = lazyObject(() => ({
  act_number: text(255).nullish(),
  act_date: text(10).nullish(),
  amount: text(30).nullish(),
}));
export type OrdReportUpdate = z.infer<typeof OrdReportUpdateSchema>;
