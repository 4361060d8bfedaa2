import { AxiosError, CanceledError } from 'axios';
import { createStore, useStore } from 'zustand';
import { deleteDeviceItem, getDeviceItem, setDeviceItem } from '@/platform/store/deviceStore';
import { runSerially } from '@/platform/store/runSerially';
import { isDeepEqual } from '../isDeepEqual';
import {
  assertAccountSession,
  captureAccountSession,
  isAccountSessionCurrent,
  subscribeAccountSession,
} from '../session/accountSession';
import { getDraftKey } from '../session/draftKeys';
import { type Attempts, findCreated, loadIds, type Recognition } from './createIdempotently';
import { pollUntil } from './pollUntil';
import { VkApiError } from './VkApiError';
import {
  askUntilAnswered,
  clientErrorStatus,
  DoneOtherwiseError,
  isOutcomeUnknown,
  verifyWrite,
  wasRefused,
} from './writeOutcome';

/** "checking": the reply was lost, and the app verifies whether the request has taken effect. */
type OnceStatus = 'sending' | 'checking';

type Request<Reply> = {
  send: () => Promise<Reply>;
  /** How long the service may work on it after its reply was lost; two seconds unless it is a slow one. */
  waitMs?: number;
};

/** A request that changes an existing record. */
type Change<Reply, Found> = Request<Reply> & {
  /** Loads what the request depends on. When that fails, nothing was sent, so the next press has nothing to verify. */
  prepare?: () => Promise<unknown>;
  /**
   * What stands in for the lost reply if the change is there as asked, else undefined. Throws when it can't tell, and a
   * `DoneOtherwiseError` when somebody else has made another one.
   */
  findDone: () => Promise<Found | undefined>;
};

/** A request that creates a record. */
type Creation<Reply, Created, Body> = Request<Reply> &
  Recognition<Body, Created> & {
    /** Distinguishes the record from others that are created at the same moment; stored on the device. */
    body: Body;
  };

type Plan<Reply> = Request<Reply> & {
  begin: (earlier?: Attempts<unknown>) => Promise<Attempts<unknown>>;
  find: (attempts: Attempts<unknown>) => Promise<Reply | undefined>;
  isDoubtful: (error: unknown) => boolean;
  /** Looks up the id of the created record for `marks.confirm`, if one of the other marks could take it for its own. */
  findId?: (others: Marks) => Promise<string | undefined>;
};

const WAIT_MS = 2000;

/**
 * For requests that must take effect exactly once, but have no idempotency key. From the press until the
 * outcome is certain the device stores a mark, so that the next press, also after a restart, first verifies whether
 * the request has taken effect. While one runs, a second press rejects with a `CanceledError`, which `tellError`
 * ignores.
 *
 * `name` is the marks' storage key. The `id` of a request says what is done to whom, such as the id of the user
 * who is banned.
 */
export function createOnceRunner(name: string) {
  const statuses = createStore<Record<string, OnceStatus | undefined>>(() => ({}));
  subscribeAccountSession(() => statuses.setState({}, true));
  const marks = createMarks(name);

  async function execute<Reply>(id: string, plan: Plan<Reply>): Promise<Reply> {
    const { waitMs = WAIT_MS, begin, find, send, isDoubtful, findId } = plan;
    if (statuses.getState()[id]) throw new CanceledError('Already running');
    const session = captureAccountSession();
    const setStatus = (status?: OnceStatus) => {
      if (isAccountSessionCurrent(session)) statuses.setState({ [id]: status });
    };
    const verify = async (attempts: Attempts<unknown>, forMs: number) => {
      setStatus('checking');
      let isAnswered = false;
      const ask = async () => {
        isAnswered = false;
        const found = await find(attempts);
        isAnswered = true;
        return found;
      };
      const found = await pollUntil(ask, { everyMs: Math.max(WAIT_MS, waitMs / 6), forMs });
      // Has no response, so the outcome counts as unknown.
      if (!isAnswered) throw new AxiosError('The outcome could not be checked');
      return found;
    };
    const confirm = async () => {
      const { [id]: _, ...others } = await marks.read();
      const recordId = await findId?.(others).catch(() => undefined);
      assertAccountSession(session);
      await marks.confirm(id, recordId);
    };

    setStatus('sending');
    try {
      const earlier = (await marks.read())[id];
      if (earlier) {
        // If the app was closed meanwhile, the service can still be working on it.
        const left = earlier.sentAt + waitMs - Date.now();
        const found = await askUntilAnswered(() => verify(earlier, Math.min(left, waitMs)));
        if (found !== undefined) {
          await confirm();
          return found;
        }
        setStatus('sending');
      }
      const attempts = await begin(earlier);
      await marks.set(id, { ...attempts, sentAt: Date.now() });
      assertAccountSession(session);
      const own = { ...attempts, sent: attempts.sent.slice(-1) };
      const reply = await verifyWrite(send(), () => verify(own, waitMs), {
        isUncertain: isDoubtful,
      }).catch(async (error) => {
        // One that wasn't refused can still arrive, however late: its mark stays.
        if (wasRefused(error) && isAccountSessionCurrent(session)) await marks.set(id, earlier);
        throw error;
      });
      await confirm();
      return reply;
    } catch (error) {
      // Once the user knows, a further press is a new wish.
      if (error instanceof DoneOtherwiseError) await marks.confirm(id);
      throw error;
    } finally {
      setStatus();
    }
  }

  return {
    /** Changes something that exists: bans, restores, accepts … */
    change: <Reply, Found>(id: string, { findDone, prepare, ...request }: Change<Reply, Found>) =>
      execute<Reply | Found>(id, {
        ...request,
        begin: async () => {
          await prepare?.();
          return { sent: [], known: [] };
        },
        find: findDone,
        // "No such record" and a conflict can mean that somebody else has done the same already.
        isDoubtful: (error) =>
          isOutcomeUnknown(error) ||
          error instanceof VkApiError ||
          [404, 409, 410].includes(clientErrorStatus(error) ?? 0),
      }),

    /**
     * Creates a record: orders, invites, greets … It is recognised by its id, which no record had before the
     * first press. Resolves with the reply, or with the record that was found in its place.
     */
    create: <Reply, Created extends { id: string }, Body>(
      id: string,
      { load, body, isCreatedFrom, ...request }: Creation<Reply, Created, Body>,
    ) => {
      let known: string[] = [];
      const find = (attempts: Attempts<unknown>) => {
        known = attempts.known;
        return findCreated(attempts as Attempts<Body>, { load, isCreatedFrom });
      };
      return execute<Reply | Created>(id, {
        ...request,
        begin: async (earlier) => {
          known = earlier?.known ?? (await loadIds({ load }));
          return { sent: [...(earlier?.sent ?? []), body], known };
        },
        find,
        isDoubtful: isOutcomeUnknown,
        findId: async (others) => {
          const isAlike = (mark: Marks[string]) =>
            mark?.sent.some((sent) => isDeepEqual(sent, body));
          if (!Object.values(others).some(isAlike)) return undefined;
          return (await find({ sent: [body], known }))?.id;
        },
      });
    },

    /**
     * The record that an unconfirmed press has created after all. For a form that is opened again: once the user
     * knows, `confirm` it.
     */
    findCreated: async <Created extends { id: string }, Body>(
      id: string,
      recognition: Recognition<Body, Created>,
    ) => {
      const attempts = (await marks.read())[id];
      if (!attempts || statuses.getState()[id]) return undefined;
      return findCreated(attempts as Attempts<Body>, recognition);
    },

    /** For the button: undefined when nothing runs. */
    useStatus: (id: string) => useStore(statuses, (all) => all[id]),

    /** Ids of the requests whose outcome was still unknown when the app ended, or later. */
    readUnconfirmed: async () => Object.keys(await marks.read()),
    /** Deletes the mark of a request, after the caller has verified the outcome itself. */
    confirm: (id: string) => marks.confirm(id),
  };
}

type Marks = Record<string, (Attempts<unknown> & { sentAt: number }) | undefined>;

const MAX_MARKS = 50;

/** The marks are stored like drafts: they stay when the service ends the session, until the user signs out. */
function createMarks(name: string) {
  const read = async (key: string): Promise<Marks> => {
    try {
      return JSON.parse((await getDeviceItem(key)) ?? '{}');
    } catch {
      // A damaged entry must not stand in the way of every later request.
      return {};
    }
  };
  const change = (update: (marks: Marks) => Marks) => {
    const key = getDraftKey(name);
    return runSerially(key, async () => {
      const marks = Object.entries(update(await read(key))).slice(-MAX_MARKS);
      if (marks.length === 0) await deleteDeviceItem(key).catch(() => {});
      else await setDeviceItem(key, JSON.stringify(Object.fromEntries(marks))).catch(() => {});
    });
  };
  return {
    read: () => read(getDraftKey(name)),
    set: (id: string, mark: Marks[string]) =>
      change(({ [id]: _, ...others }) => ({ ...others, ...(mark && { [id]: mark }) })),
    /**
     * Deletes the mark of a request. The others get the id of the record that it has created: one that looks the same
     * must not be taken for theirs.
     */
    confirm: (id: string, recordId?: string) =>
      change(({ [id]: _, ...others }) => {
        if (recordId) for (const mark of Object.values(others)) mark?.known.push(recordId);
        return others;
      }),
  };
}
