import { subscribeAccountSession } from '../accountSession';
import type { VkKeyMatch } from './vkKeys';

type Listener = (match: VkKeyMatch) => void;

let waiting: VkKeyMatch | undefined;
const listeners = new Set<Listener>();

// A key shared under one account must not reach the next.
subscribeAccountSession(() => {
  waiting = undefined;
});

/** Leaves a shared key for the step that connects a community. */
export function pushSharedKey(match: VkKeyMatch): void {
  waiting = match;
  for (const listener of [...listeners]) listener(match);
}

export function takeSharedKey(): VkKeyMatch | undefined {
  const match = waiting;
  waiting = undefined;
  return match;
}

export function onSharedKey(listener: Listener): () => void {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}
