import { logFailure } from '@/core/errors/localLog';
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
  /** The wait has lasted long enough to offer "check" and "cancel". */
  slow: boolean;
  /** The button whose request is running. */
  runningAction: 'check' | 'cancel' | null;
};

export type VkLoginDeps = {
  /** `force` makes VK offer a choice of accounts. The message of a thrown error is shown to the user. */
  start(force: boolean): Promise<VkConnectStartReply>;
  status(connectId: string): Promise<VkConnectStatusReply>;
  /** Resolves when the browser is left: "cancel" or "dismiss" if the user closed it. */
  openBrowser(url: string): Promise<string>;
  onDone?(done: VkLoginDone): void;
};

// Except for `POLL_MS` these run from the user's first return to the app: nobody knows how long VK's
// pages take.
const POLL_MS = 1500;
const SLOW_MS = 5000;
/** The service may learn of a login a moment after the browser has closed. */
const CANCEL_GRACE_MS = 3000;
const WAIT_MS = 45_000;

const idle: VkLoginState = {
  phase: 'idle',
  done: null,
  error: '',
  slow: false,
  runningAction: null,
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

/** Runs one VK login at a time: opens VK's page in the browser, then polls the service for the outcome. */
export class VkLoginController {
  private snapshot = idle;
  private readonly listeners = new Set<() => void>();
  /** Replies that belong to an earlier attempt are ignored. */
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
    if (this.isRunning()) return;
    const attempt = this.startAttempt();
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
    else if (phase === 'cancelled' || phase === 'timeout') void this.updateStatus();
  }

  /** Checks the outcome once, when the user asks. False if the service could not be reached. */
  async check(): Promise<boolean> {
    const { attempt } = this;
    this.set({ runningAction: 'check' });
    const isAnswered = await this.updateStatus();
    if (attempt === this.attempt) this.set({ runningAction: null });
    return isAnswered;
  }

  /** Cancels the login, unless it has ended meanwhile. */
  async cancel(): Promise<void> {
    const { attempt } = this;
    this.stopTimers();
    this.set({ runningAction: 'cancel' });
    // Check once more whether the login succeeded, but not for long: cancelling must work offline.
    await Promise.race([this.updateStatus(), new Promise((go) => setTimeout(go, CANCEL_GRACE_MS))]);
    if (attempt !== this.attempt) return;
    if (this.isRunning()) this.reset();
    else this.set({ runningAction: null });
  }

  /** Logs in again with another VK page than the one just connected. */
  notMe(): Promise<void> {
    this.startAttempt();
    this.snapshot = idle;
    return this.start(true);
  }

  reset(): void {
    this.startAttempt();
    this.set(idle);
  }

  /** From now on whatever is still running is ignored. */
  dispose(): void {
    this.startAttempt();
  }

  private startAttempt(): Attempt {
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
    const isAnswered = await this.updateStatus();
    if (attempt !== this.attempt) return;
    attempt.isPolling = false;
    if (this.snapshot.phase !== 'waiting' || this.snapshot.runningAction === 'cancel') return;
    const elapsed = this.now() - (attempt.returnedAt ?? this.now());
    // Offline nobody knows whether the browser was closed before or after the login.
    if (isAnswered && isClosed(attempt.browserResult) && elapsed >= CANCEL_GRACE_MS)
      this.finishAttempt({ phase: 'cancelled' });
    else if (elapsed >= WAIT_MS) this.finishAttempt({ phase: 'timeout' });
    else attempt.pollTimer = setTimeout(() => this.poll(), POLL_MS);
  }

  /**
   * Asks the service for the outcome and applies it. False if the request failed, which says nothing
   * about the login.
   */
  private async updateStatus(): Promise<boolean> {
    const { attempt } = this;
    const reply = await this.fetchStatus();
    if (reply && attempt === this.attempt && !this.hasOutcome()) this.applyReply(reply);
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
      logFailure('vkLogin: status failed', error);
      return undefined;
    }
  }

  private isRunning(): boolean {
    return this.snapshot.phase === 'opening' || this.snapshot.phase === 'waiting';
  }

  private hasOutcome(): boolean {
    return this.snapshot.phase === 'done' || this.snapshot.phase === 'error';
  }

  private applyReply(reply: VkConnectStatusReply): void {
    if (reply.status === 'done') {
      const done: VkLoginDone = {
        name: reply.name,
        photoUrl: reply.photo_url,
        scopes: reply.scopes,
        groupsWithoutRights: reply.groups_without_rights,
      };
      this.finishAttempt({ phase: 'done', done, error: '' });
      this.deps.onDone?.(done);
    } else if (reply.status === 'error') {
      if (reply.error === 'cancelled') this.finishAttempt({ phase: 'cancelled' });
      else this.finishAttempt({ phase: 'error', error: vkLoginErrorText(reply.error) });
    }
  }

  private finishAttempt(change: Partial<VkLoginState>): void {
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
