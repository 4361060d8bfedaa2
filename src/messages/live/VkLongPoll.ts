import axios from 'axios';
import { z } from 'zod';
import type { VkProxyClient } from '@/core/api/vkProxy';
import {
  captureAccountSession,
  isAccountSessionCurrent,
  subscribeAccountSession,
} from '@/core/session/accountSession';

/** An event in the community; its `object` depends on the `type`. */
export type VkEvent = { type: string; object?: unknown };

type Handler = {
  onEvents: (events: VkEvent[]) => void;
  /** Polling has started over, so events may have been missed. */
  onGap: () => void;
};

const WAIT_S = 25;
const TIMEOUT_MS = 30_000;
const SHORTEST_PAUSE_MS = 1000;
const LONGEST_PAUSE_MS = 15_000;

const ServerSchema = z.object({
  server: z.string(),
  key: z.string(),
  ts: z.union([z.string(), z.number()]),
});

type Server = z.output<typeof ServerSchema>;
type Reply = { failed?: number; ts?: Server['ts']; updates?: VkEvent[] };

/**
 * VK's long poll for the events of a community. After failures it retries with growing pauses, without ever
 * giving up.
 */
export class VkLongPoll {
  /** Whether the last request got a reply. */
  isConnected = false;
  private controller: AbortController | undefined;
  private unsubscribe: (() => void) | undefined;

  constructor(
    private readonly vkApi: VkProxyClient,
    /** Returns the numeric id of the community, which may take a request. */
    private readonly findGroupId: () => Promise<number>,
  ) {}

  async start({ onEvents, onGap }: Handler): Promise<void> {
    this.stop();
    const session = captureAccountSession();
    const controller = new AbortController();
    const { signal } = controller;
    this.controller = controller;
    this.unsubscribe = subscribeAccountSession(() => this.stop());
    const isOver = () => signal.aborted || !isAccountSessionCurrent(session);

    let server: Server | undefined;
    let wasRefused = false;
    let pause = SHORTEST_PAUSE_MS;
    while (!isOver()) {
      try {
        if (!server) {
          const params = { group_id: await this.findGroupId() };
          const reply = await this.vkApi.call('groups.getLongPollServer', params, { signal });
          if (isOver()) break;
          server = ServerSchema.parse(reply);
          onGap();
        }
        const { failed, ts, updates = [] } = await wait(server, signal);
        if (isOver()) break;
        if (failed && failed !== 1) {
          // The key has expired, so a new one is fetched at once. If that is refused too, there is a pause before
          // the next try.
          if (wasRefused) throw new Error(`refused with ${failed}`);
          wasRefused = true;
          server = undefined;
          continue;
        }
        wasRefused = false;
        this.isConnected = true;
        pause = SHORTEST_PAUSE_MS;
        server = { ...server, ts: ts ?? server.ts };
        if (failed) onGap();
        if (updates.length > 0) onEvents(updates);
      } catch (error) {
        if (isOver()) break;
        this.isConnected = false;
        // Only the message: the error object contains the address with the key.
        console.warn(`[VkLongPoll] error, retrying in ${pause} ms:`, (error as Error).message);
        await this.sleep(pause, signal);
        pause = Math.min(pause * 2, LONGEST_PAUSE_MS);
        server = undefined;
      }
    }
    if (this.controller === controller) this.stop();
  }

  stop(): void {
    this.controller?.abort();
    this.unsubscribe?.();
    this.controller = undefined;
    this.unsubscribe = undefined;
    this.isConnected = false;
  }

  sleep(ms: number, signal: AbortSignal): Promise<void> {
    return new Promise((resolve) => {
      const wake = () => {
        clearTimeout(timer);
        signal.removeEventListener('abort', wake);
        resolve();
      };
      const timer = setTimeout(wake, ms);
      signal.addEventListener('abort', wake);
      if (signal.aborted) wake();
    });
  }
}

/** Uses plain axios, because the service's client would send its headers and tokens to VK. */
async function wait({ server, key, ts }: Server, signal: AbortSignal): Promise<Reply> {
  const params = { act: 'a_check', key, ts, wait: WAIT_S };
  const { data } = await axios.get<Reply>(server, { params, signal, timeout: TIMEOUT_MS });
  if (typeof data !== 'object' || data === null || !(data.ts || data.failed)) {
    throw new Error("not a reply of VK's long poll");
  }
  return data;
}
