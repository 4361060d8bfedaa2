import type { QueryClient } from '@tanstack/react-query';
import type { Settings } from '@/records/settings/settings';
import { toast } from '@/ui/toast';
import { api } from '../service/api';
import { isOutcomeUnknown } from '../service/outcome';
import { captureAccountSession } from '../session/accountSession';
import { readSettings, SETTINGS_KEY } from '../settings/settings';

export type SaveOptions = { debounceMs?: number };

/** Between two tries to learn what became of a save. */
const RETRY_MS = 2000;

/** Takes the choice of the active community to the service: the last one, in one request at a time. */
export class ActiveGroupSaver {
  /** What waits to be saved. */
  pending: string | null = null;

  /** What the service is known to hold. */
  private lastConfirmed: string | null;
  /** A save failed while the service held no valid choice; the next start tries again. */
  private hasGivenUp = false;
  private isMounted = false;
  private isRunning = false;
  private notBefore = 0;
  private announceOnSend = false;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private readonly session = captureAccountSession();

  constructor(
    private readonly queryClient: QueryClient,
    serverActiveId: string | null,
    readonly applyLocal: (id: string | null) => void,
  ) {
    this.lastConfirmed = serverActiveId;
  }

  /** Returns what ends it: a request under way still completes, but nothing follows it. */
  mount = () => {
    this.isMounted = true;
    return () => {
      this.isMounted = false;
      this.pending = null;
      clearTimeout(this.timer);
    };
  };

  /** The service is known to hold this one. */
  confirm(id: string) {
    this.lastConfirmed = id;
  }

  /** Gives a choice to the service, which holds no valid one. */
  seed(id: string) {
    if (this.hasGivenUp) return;
    this.lastConfirmed = null;
    this.persistServer(id);
  }

  persistServer(id: string, { debounceMs = 0 }: SaveOptions = {}, notify = false) {
    if (!this.isMounted) return;
    clearTimeout(this.timer);
    this.pending = id;
    this.notBefore = Date.now() + Math.max(0, debounceMs);
    this.announceOnSend = notify && debounceMs > 0;
    if (notify && !this.announceOnSend) this.announce(id);
    this.show(id);
    void this.run();
  }

  private async run() {
    if (this.isRunning) return;
    this.isRunning = true;
    try {
      while (this.isMounted && this.pending) {
        const wait = this.notBefore - Date.now();
        if (wait > 0) {
          this.timer = setTimeout(() => this.run(), wait);
          return;
        }
        await this.save(this.pending);
      }
    } catch (error) {
      this.warn('reconcile saved selection', error);
      if (this.isMounted) this.settle(this.lastConfirmed);
    } finally {
      this.isRunning = false;
    }
  }

  private async save(id: string) {
    if (!this.isConnected(id)) return this.replace();
    if (id === this.lastConfirmed) return this.settle(id);

    await this.cancelLoads();
    if (this.isOvertaken(id)) return;
    if (this.announceOnSend) this.announce(id);
    this.announceOnSend = false;
    this.show(id);
    const isSaved = await this.send(id);
    this.hasGivenUp = false;
    if (this.isOvertaken(id)) return;

    const isReloaded = await this.reload(id);
    if (this.isOvertaken(id)) return;
    if (isSaved === undefined && !isReloaded) {
      // The service may hold either. The screen keeps the user's choice, which is sent until it has arrived.
      this.notBefore = Date.now() + RETRY_MS;
      return;
    }
    if (!isSaved && !isReloaded) this.show(this.lastConfirmed);
    const held = this.record?.active_group_id ?? null;
    if (this.isConnected(held)) {
      this.settle(held);
      if (!isSaved && held !== id) {
        toast.error('Не удалось сменить сообщество. Выбор восстановлен.');
      }
    } else if (isSaved) {
      this.settle(id);
    } else {
      this.pending = null;
      this.hasGivenUp = true;
    }
  }

  /** Undefined when nobody knows whether it was saved. */
  private async send(id: string): Promise<boolean | undefined> {
    try {
      const config = { _accountSession: this.session };
      await api.put('/settings/active-group', { group_id: id }, config);
      this.lastConfirmed = id;
      return true;
    } catch (error) {
      this.warn('persist selection to server', error);
      return isOutcomeUnknown(error) ? undefined : false;
    }
  }

  /** Shows what the service holds after the save; false when it didn't say. */
  private async reload(id: string): Promise<boolean> {
    try {
      const record = await readSettings(this.session);
      await this.cancelLoads();
      if (!this.isOvertaken(id)) this.queryClient.setQueryData(SETTINGS_KEY, record);
      return true;
    } catch (error) {
      this.warn('refresh saved selection', error);
      return false;
    }
  }

  /** The community was disconnected before its turn. */
  private replace() {
    const ids = [
      this.lastConfirmed,
      this.record?.active_group_id ?? null,
      this.record?.groups[0]?.group_id ?? null,
    ];
    const id = ids.find((each) => this.isConnected(each)) ?? null;
    this.announceOnSend = false;
    this.notBefore = 0;
    if (!id || id === this.lastConfirmed) return this.settle(id);
    this.pending = id;
    this.show(id);
    this.applyLocal(id);
  }

  private settle(id: string | null) {
    this.lastConfirmed = id;
    this.pending = null;
    this.announceOnSend = false;
    this.show(id);
    this.applyLocal(id);
  }

  private get record() {
    return this.queryClient.getQueryData<Settings>(SETTINGS_KEY);
  }

  private isConnected(id: string | null): boolean {
    return Boolean(this.record?.groups.some(({ group_id }) => group_id === id));
  }

  private isOvertaken(id: string): boolean {
    return !this.isMounted || this.pending !== id || this.notBefore > Date.now();
  }

  private show(id: string | null) {
    this.queryClient.setQueryData<Settings>(
      SETTINGS_KEY,
      (record) => record && { ...record, active_group_id: id },
    );
  }

  // An older reply would bring the older choice back.
  private cancelLoads() {
    return this.queryClient.cancelQueries({ queryKey: SETTINGS_KEY });
  }

  private announce(id: string) {
    const group = this.record?.groups.find(({ group_id }) => group_id === id);
    toast.info(
      group?.display_name ? `Активная группа: ${group.display_name}` : 'Активная группа изменена',
    );
  }

  private warn(what: string, error: unknown) {
    console.warn(`ActiveGroup: failed to ${what}:`, (error as Error).message);
  }
}
