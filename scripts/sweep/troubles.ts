import type { z } from 'zod';
import type { Fault } from '../../service/testing/faults';

type Faults = Partial<z.input<typeof Fault>>;

export type Trouble = {
  /** What happens to the request. */
  fault?: Faults;
  /** What happens to the refresh of the sign-in that a 401 leads to. */
  refresh?: Faults;
  /** The app is killed so many milliseconds after the press, and started again. */
  killedAfter?: number;
  pressedTwice?: boolean;
  /** Only requests that write can meet it. */
  ofWrites?: boolean;
  /** Only calls of VK can meet it. */
  ofVk?: boolean;
};

const page = '<!DOCTYPE html><html><body><h1>Вход в сеть отеля</h1></body></html>';

export const troubles: Record<string, Trouble> = {
  slow: { fault: { delay: 2000 } },
  'lost before': { fault: { lost: 'request' } },
  'lost after': { fault: { lost: 'reply' }, ofWrites: true },
  '500 after it acted': { fault: { status: 500, acts: true } },
  '504 after it acted': { fault: { status: 504, acts: true, html: page }, ofWrites: true },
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
    ofWrites: true,
  },
  'VK unsure after it acted': {
    fault: {
      status: 200,
      acts: true,
      body: { error: { error_code: 10, error_msg: 'Internal server error' } },
    },
    ofWrites: true,
    ofVk: true,
  },
  'VK busy': {
    fault: {
      status: 200,
      body: { error: { error_code: 6, error_msg: 'Too many requests per second' } },
      times: 2,
    },
    ofVk: true,
  },
  'a web page': { fault: { status: 200, html: page } },
  'a web page after it acted': { fault: { status: 200, html: page, acts: true }, ofWrites: true },
  'an empty body': { fault: { status: 200, acts: true } },
  '{}': { fault: { status: 200, body: {}, acts: true } },
  'half a record': { fault: { garbled: true } },
  'slow, pressed twice': { fault: { delay: 2500 }, pressedTwice: true, ofWrites: true },
  'killed after 50 ms': { fault: { replyDelay: 4000 }, killedAfter: 50, ofWrites: true },
  'killed after 500 ms': { fault: { replyDelay: 4000 }, killedAfter: 500, ofWrites: true },
  'killed before it arrived': {
    fault: { delay: 2000, lost: 'request' },
    killedAfter: 500,
    ofWrites: true,
  },
  'killed after 2 s': { fault: { replyDelay: 4000 }, killedAfter: 2000, ofWrites: true },
};
