import { createStore } from 'zustand/vanilla';
import { isDeepEqual } from '@/core/isDeepEqual';
import type { BotConfigV2 } from '@/records/bot/bot';
import type { BotIssue } from '@/records/bot/botIssues';
import type { SimulateRequest, SimulateResponse } from '@/records/bot/botRuns';
import { botValidationField } from '../data/botErrors';
import { botReplayRequest, botStructuralKey } from '../data/botReplay';

/** One exchange of a test dialogue. */
export type BotTurn = {
  id: number;
  request: SimulateRequest;
  response: SimulateResponse;
  /** What the subscriber did; empty at the start. */
  user: string;
};

/** A request that the service has yet to answer. Its bot is always the newest one. */
type Job = {
  request: SimulateRequest;
  user: string;
  /** The turn that is played again, instead of a new one. */
  turnId?: number;
  /** The first turn of a new dialogue. */
  isFirst?: boolean;
  onDone?: () => void;
};

type Host = {
  simulate: (request: SimulateRequest, signal: AbortSignal) => Promise<SimulateResponse>;
  /** The service has refused a text of the bot. */
  onIssue: (issue: BotIssue) => void;
};

type State = {
  turns: BotTurn[];
  busy: boolean;
  /** Why the last request has no reply: it failed, or the bot itself is faulty. */
  problem?: 'failed' | 'faulty';
};

/**
 * A test dialogue with a bot that is being edited. After an edit of texts the turns that showed them are played again,
 * after any other edit the dialogue starts over.
 */
export function createBotChat({ simulate, onIssue }: Host) {
  const store = createStore<State>(() => ({ turns: [], busy: false }));
  const { getState, setState } = store;
  let draft: BotConfigV2 | undefined;
  /** The button that runs although it is switched off. */
  let tested: string | undefined;
  let running: AbortController | undefined;
  let unanswered: Job | undefined;
  let outdated: number[] = [];
  let lastId = 0;

  const previewConfig = () =>
    draft && {
      ...draft,
      scenarios: draft.scenarios.map((scenario) =>
        scenario.id === tested ? { ...scenario, enabled: true } : scenario,
      ),
    };

  /** Resolves with whether the turn was played. A request that is still running is given up. */
  async function run(job: Job): Promise<boolean> {
    running?.abort();
    const own = new AbortController();
    running = own;
    unanswered = job;
    setState({ busy: true, problem: undefined });
    let problem: State['problem'];
    // Asks again when a text was changed meanwhile, so that the reply to an older bot is never shown.
    for (let config = previewConfig(); config; ) {
      const request = botReplayRequest(job.request, config);
      const reply = await simulate(request, own.signal).then(
        (response) => ({ response }),
        (error: unknown) => ({ error }),
      );
      if (own.signal.aborted) return false;
      const newest = previewConfig();
      if (!isDeepEqual(config, newest)) {
        config = newest;
        continue;
      }
      if ('response' in reply) {
        record(job, { request, response: reply.response });
        return true;
      }
      const issue = botValidationField(reply.error, config);
      if (issue) onIssue(issue);
      problem = issue ? 'faulty' : 'failed';
      break;
    }
    running = undefined;
    setState({ busy: false, problem });
    return false;
  }

  function record(job: Job, played: Pick<BotTurn, 'request' | 'response'>) {
    running = undefined;
    unanswered = undefined;
    const turn = { ...played, id: job.turnId ?? ++lastId, user: job.user };
    const before = job.isFirst ? [] : getState().turns;
    const turns = job.turnId
      ? before.map((each) => (each.id === job.turnId ? turn : each))
      : [...before, turn];
    setState({ turns, busy: false });
    job.onDone?.();
    void playOutdated();
  }

  /** Plays outdated turns again, one by one; first the request that has failed. */
  async function playOutdated(): Promise<void> {
    if (running) return;
    // Its success calls this function again.
    if (unanswered) return void (await run(unanswered));
    const [id, ...others] = outdated;
    if (id === undefined) return;
    outdated = others;
    const turn = getState().turns.find((each) => each.id === id);
    if (turn) await run({ request: turn.request, user: turn.user, turnId: id });
    else await playOutdated();
  }

  function begin(request: SimulateRequest, user = '') {
    outdated = [];
    setState({ turns: [] });
    return run({ request, user, isFirst: true });
  }

  function restart() {
    tested = undefined;
    return begin({ state: null, data: {}, action: 'message', text: '', first_message: true });
  }

  const replay = (ids: readonly number[]) => {
    outdated = [...new Set([...outdated, ...ids])];
    void playOutdated();
  };

  return {
    store,
    restart,

    /** Takes over an edit of the bot; true when the dialogue has started over because of it. */
    update(config: BotConfigV2): boolean {
      const isSame = botStructuralKey(draft) === botStructuralKey(config);
      const isFirst = !draft;
      draft = config;
      if (isSame) return false;
      void restart();
      return !isFirst;
    },

    /** Sends something as the subscriber. `onDone` is called also when only a retry succeeds. */
    send(patch: SimulateRequest, user: string, onDone?: () => void) {
      if (running || !draft) return;
      const { state = null, data = {} } = getState().turns.at(-1)?.response ?? {};
      const request = { state, data, action: 'message', text: '', ...patch } as SimulateRequest;
      void run({ request, user, onDone });
    },

    /** Starts a dialogue with one button, also with one that is switched off. */
    test(scenarioId: string) {
      tested = scenarioId;
      const label = draft?.scenarios.find(({ id }) => id === scenarioId)?.label;
      const action = { cmd: 's', arg: scenarioId, text: '', first_message: false } as const;
      return begin({ state: 'menu', data: {}, action: 'message', ...action }, label);
    },

    /** Plays one turn again. */
    replay: (turnId: number) => replay([turnId]),

    /** Plays the turns again that show the texts below a path. */
    replayTexts(path: string) {
      const isBelow = ({ field_ref }: { field_ref?: string | null }) =>
        `${field_ref}.`.startsWith(`${path}.`);
      const showing = getState().turns.filter(({ response }) =>
        response.messages.some((message) => isBelow(message) || message.buttons.some(isBelow)),
      );
      replay(showing.map(({ id }) => id));
    },

    retry() {
      if (!running && unanswered) void run(unanswered);
    },

    close: () => running?.abort(),
  };
}
