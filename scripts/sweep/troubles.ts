/*
 * Lists the ways in which a request can go wrong. `buildTasks` in `run.mts` crosses this table
 * with the recorded requests, using the flags to skip pairs that make no sense. The keys are more
 * than labels: they end up in the run's name, in its photo's name and in the text for `--only`.
 */
import type { z } from 'zod';
import type { Fault } from '../../service/testing/faults';

type Faults = Partial<z.input<typeof Fault>>;

export type Trouble = {
  /** The fault of the request. */
  fault?: Faults;
  /** The fault of the token refresh that follows a 401. */
  refresh?: Faults;
  /** Kills the app this many milliseconds after the press, and starts it again. */
  killedAfter?: number;
  /**
   * The entry that sets it also delays the request by 2500 ms, which leaves time for a second
   * press while the first is open.
   */
  pressedTwice?: boolean;
  /**
   * Such an entry is dropped for reads and also for writes before the press.
   */
  writesOnly?: boolean;
  /**
   * VK reports its errors with status 200 and an `error` in the body, so these entries fit only
   * its methods.
   */
  vkOnly?: boolean;
};

/**
 * What a hotel network answers in place of the service; with status 200 only the body gives it
 * away.
 */
const page = '<!DOCTYPE html><html><body><h1>Вход в сеть отеля</h1></body></html>';

/**
 * JavaScript lists whole-number keys first, so `429` comes before `slow` despite its place here.
 */
export const troubles: Record<string, Trouble> = {
  slow: { fault: { delay: 2000 } },
  'lost before': { fault: { lost: 'request' } },
  'lost after': { fault: { lost: 'reply' }, writesOnly: true },
  'lost after, then no connection for ten seconds': {
    fault: { lost: 'reply', outage: 10_000 },
    writesOnly: true,
  },
  '500 after it acted': { fault: { status: 500, acts: true } },
  '504 after it acted': { fault: { status: 504, acts: true, html: page }, writesOnly: true },
  '500 for a while': { fault: { status: 500, times: 2 } },
  '429': {
    fault: { status: 429, headers: { 'retry-after': '2' }, body: { detail: 'Слишком часто' } },
  },
  'sign-in over, refresh refused': { fault: { status: 401 }, refresh: { status: 401 } },
  'sign-in over, refresh lost': { fault: { status: 401 }, refresh: { lost: 'reply' } },
  'sign-in over, refresh answers 500': { fault: { status: 401 }, refresh: { status: 500 } },
  'lost after, then the sign-in is over and its refresh answers 503': {
    fault: { lost: 'reply', endsAccess: true },
    refresh: { status: 503, times: 3 },
    writesOnly: true,
  },
  'VK unsure after it acted': {
    fault: {
      status: 200,
      acts: true,
      body: { error: { error_code: 10, error_msg: 'Internal server error' } },
    },
    writesOnly: true,
    vkOnly: true,
  },
  'VK busy': {
    fault: {
      status: 200,
      body: { error: { error_code: 6, error_msg: 'Too many requests per second' } },
      times: 2,
    },
    vkOnly: true,
  },
  'a web page': { fault: { status: 200, html: page } },
  'a web page after it acted': { fault: { status: 200, html: page, acts: true }, writesOnly: true },
  'an empty body': { fault: { status: 200, acts: true } },
  '{}': { fault: { status: 200, body: {}, acts: true } },
  'half a record': { fault: { garbled: true } },
  'slow, pressed twice': { fault: { delay: 2500 }, pressedTwice: true, writesOnly: true },
  'killed after 50 ms': { fault: { replyDelay: 4000 }, killedAfter: 50, writesOnly: true },
  'killed after 500 ms': { fault: { replyDelay: 4000 }, killedAfter: 500, writesOnly: true },
  'killed before it arrived': {
    fault: { delay: 2000, lost: 'request' },
    killedAfter: 500,
    writesOnly: true,
  },
  'killed after 2 s': { fault: { replyDelay: 4000 }, killedAfter: 2000, writesOnly: true },
};
