import type { VkConnectStartReply, VkConnectStatusReply } from '@/records/vk/vkConnect';
import { START_FAILED_TEXT, vkLoginErrorText } from './vkLoginTexts';

/** The page that a login has connected. */
export type VkLoginDone = {
  name: string;
  photoUrl: string;
  scopes: string[];
  groupsWithoutRights: string[];
};

export type VkLoginState = {
  phase: 'idle' | 'opening' | 'waiting' | 'done' | 'error' | 'cancelled' | 'timeout';
  done: VkLoginDone | null;
  error: string;
  /** The wait has lasted long enough to offer a way out. */
  slow: boolean;
  /** The button whose request runs. */
  asking: 'check' | 'cancel' | null;
};

export type VkLoginDeps = {
  /** `force` asks VK to show its choice of accounts. A failure's message is shown as it is. */
  start(force: boolean): Promise<VkConnectStartReply>;
  status(connectId: string): Promise<VkConnectStatusReply>;
  /** Ends with the browser: "cancel" or "dismiss" when the user closed it. */
  openBrowser(url: string): Promise<string>;
  onDone?(done: VkLoginDone): void;
};

// All but the pause count from the first return to the app: nobody knows how long VK's pages take.
const POLL_MS = 1500;
const SLOW_MS = 5000;
/** The news of a login can come after its browser has closed. */
const CANCEL_GRACE_MS = 3000;
const WAIT_MS = 45_000;

const idle: VkLoginState = {
  phase: 'idle',
  done: null,
  error: '',
  slow: false,
  asking: null,
};

const isClosed = (result: string | undefined) => result === 'cancel' || result === 'dismiss';

type Attempt = {
  connectId?: string;
  returnedAt?: number;
  browserResult?: string;
  isPolling?: boolean;
  pollTimer?: ReturnType<typeof setTimeout>;
  slowTimer?: ReturnType<typeof setTimeout>;
  inFlight?: Promise<VkConnectStatusReply | undefined>;
};

/** One login at VK at a time: opens VK's page, then asks the service how it ended. */
export class VkLoginController {
  private snapshot = idle;
  private readonly listeners = new Set<() => void>();
  /** What began with an earlier one no longer counts. */
  private attempt: Attempt = {};

  constructor(
    private readonly deps: VkLoginDeps,
    private readonly now: () => number = Date.now,
  ) {}

  readonly state = () => this.snapshot;

  readonly subscribe = (listener: () => void) => {
    this.listeners.add(listener);
    return () => {
      this.listeners.delete(listener);
    };
  };

  async start(force = false): Promise<void> {
    if (this.snapshot.phase === 'opening' || this.snapshot.phase === 'waiting') return;
    const attempt = this.begin();
    this.set({ ...idle, phase: 'opening' });
    let reply: VkConnectStartReply;
    try {
      reply = await this.deps.start(force);
    } catch (error) {
      const message = (error instanceof Error && error.message) || START_FAILED_TEXT;
      if (attempt === this.attempt) this.set({ phase: 'error', error: message });
      return;
    }
    if (attempt !== this.attempt) return;
    attempt.connectId = reply.connect_id;
    this.set({ phase: 'waiting' });
    const result = await this.deps.openBrowser(reply.url).catch(() => 'dismiss');
    if (attempt === this.attempt) this.onReturn(result);
  }

  /** The app came back to the foreground; the browser may still be open behind it. */
  onAppActive(): void {
    const { phase } = this.snapshot;
    if (phase === 'waiting') this.onReturn();
    else if (phase === 'cancelled' || phase === 'timeout') void this.ask();
  }

  /** Asks once for the outcome. Tells whether the service could be asked. */
  async check(): Promise<boolean> {
    const { attempt } = this;
    this.set({ asking: 'check' });
    const isAnswered = await this.ask();
    if (attempt === this.attempt) this.set({ asking: null });
    return isAnswered;
  }

  /** Gives the login up, unless it has ended at VK already. */
  async cancel(): Promise<void> {
    const { attempt } = this;
    this.stopTimers();
    this.set({ asking: 'cancel' });
    // Without reception nobody has to wait for leave to go.
    await Promise.race([this.ask(), new Promise((go) => setTimeout(go, CANCEL_GRACE_MS))]);
    if (attempt !== this.attempt) return;
    if (this.hasOutcome()) this.set({ asking: null });
    else this.reset();
  }

  /** Another page than the one just connected. */
  notMe(): Promise<void> {
    this.begin();
    this.snapshot = idle;
    return this.start(true);
  }

  reset(): void {
    this.begin();
    this.set(idle);
  }

  /** What still runs changes nothing any more. */
  dispose(): void {
    this.begin();
  }

  private begin(): Attempt {
    this.stopTimers();
    this.attempt = {};
    return this.attempt;
  }

  private onReturn(result = this.attempt.browserResult): void {
    if (this.snapshot.phase !== 'waiting') return;
    const { attempt } = this;
    attempt.browserResult = result;
    if (attempt.returnedAt === undefined) {
      attempt.returnedAt = this.now();
      attempt.slowTimer = setTimeout(() => {
        if (this.snapshot.phase === 'waiting') this.set({ slow: true });
      }, SLOW_MS);
    }
    void this.poll();
  }

  private async poll(): Promise<void> {
    const { attempt } = this;
    if (attempt.isPolling || this.snapshot.phase !== 'waiting') return;
    attempt.isPolling = true;
    clearTimeout(attempt.pollTimer);
    const isAnswered = await this.ask();
    if (attempt !== this.attempt) return;
    attempt.isPolling = false;
    if (this.snapshot.phase !== 'waiting' || this.snapshot.asking === 'cancel') return;
    const elapsed = this.now() - (attempt.returnedAt ?? this.now());
    // Without reception nobody knows whether the browser was closed before or after the login.
    if (isAnswered && isClosed(attempt.browserResult) && elapsed >= CANCEL_GRACE_MS)
      this.end({ phase: 'cancelled' });
    else if (elapsed >= WAIT_MS) this.end({ phase: 'timeout' });
    else attempt.pollTimer = setTimeout(() => this.poll(), POLL_MS);
  }

  /** Asks the service and takes over an outcome; a failed request says nothing about the login. */
  private async ask(): Promise<boolean> {
    const { attempt } = this;
    const reply = await this.fetchStatus();
    if (reply && attempt === this.attempt && !this.hasOutcome()) this.take(reply);
    return reply !== undefined;
  }

  private fetchStatus(): Promise<VkConnectStatusReply | undefined> {
    const { attempt } = this;
    if (!attempt.connectId) return Promise.resolve(undefined);
    attempt.inFlight ??= this.requestStatus(attempt.connectId).finally(() => {
      attempt.inFlight = undefined;
    });
    return attempt.inFlight;
  }

  private async requestStatus(connectId: string): Promise<VkConnectStatusReply | undefined> {
    try {
      return await this.deps.status(connectId);
    } catch (error) {
      console.warn('vkLogin: status failed', (error as Error)?.message);
      return undefined;
    }
  }

  private hasOutcome(): boolean {
    return this.snapshot.phase === 'done' || this.snapshot.phase === 'error';
  }

  private take(reply: VkConnectStatusReply): void {
    if (reply.status === 'done') {
      const done: VkLoginDone = {
        name: reply.name,
        photoUrl: reply.photo_url,
        scopes: reply.scopes,
        groupsWithoutRights: reply.groups_without_rights,
      };
      this.end({ phase: 'done', done, error: '' });
      this.deps.onDone?.(done);
    } else if (reply.status === 'error') {
      if (reply.error === 'cancelled') this.end({ phase: 'cancelled' });
      else this.end({ phase: 'error', error: vkLoginErrorText(reply.error) });
    }
  }

  private end(change: Partial<VkLoginState>): void {
    this.stopTimers();
    this.set(change);
  }

  private stopTimers(): void {
    clearTimeout(this.attempt.pollTimer);
    clearTimeout(this.attempt.slowTimer);
  }

  private set(change: Partial<VkLoginState>): void {
    this.snapshot = { ...this.snapshot, ...change };
    for (const listener of [...this.listeners]) listener();
  }
}
