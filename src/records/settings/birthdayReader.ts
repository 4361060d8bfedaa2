/*
 * Reads the reply about birthday greetings through `recordReader`: a check decides whether a
 * record is usable, and a table gives each field a default or a reader of its own. The types come
 * from the schemas in `birthday`, but no schema runs here.
 */
import { listReader, recordReader } from '@/records/recordReader';
import type { BirthdayConfig, BirthdayConfigRead, BirthdayRun } from './birthday';

/** Reads the greetings of one community. Unknown fields stay, so that a save sends them back. */
const readConfig = recordReader<BirthdayConfig>(() => true, {
  enabled: false,
  period: 'day',
  post_time: '09:00',
  text: '',
  anchor: null,
  image_url: null,
});

const readRun = recordReader<BirthdayRun>(
  ({ covered_start }) => typeof covered_start === 'string',
  {
    covered_start: '',
    covered_end: '',
    status: 'pending',
    attempts: 0,
    names_count: 0,
    skipped_count: 0,
    posts_count: 0,
    vk_post_id: null,
    error: null,
    created_at: '',
    updated_at: '',
  },
);

export const readBirthdayConfig = recordReader<BirthdayConfigRead>(
  ({ config }) => readConfig(config),
  {
    // The cast relies on the check above, which refuses the record unless `readConfig` has already
    // managed to read the same value.
    config: (value) => readConfig(value) as BirthdayConfig,
    runs: listReader(readRun),
    first_post_on: null,
  },
);
