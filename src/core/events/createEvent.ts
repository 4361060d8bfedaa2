/** A typed event emitter. Events are not buffered; `createStickyEvent` keeps the last one until somebody listens. */
export function createEvent<Event extends unknown[]>() {
  const listeners = new Set<(...event: Event) => void>();
  return {
    fire(...event: Event) {
      for (const listener of [...listeners]) {
        try {
          listener(...event);
        } catch (error) {
          // The other listeners and the caller must go on.
          console.warn('Listener failed:', (error as Error)?.message);
        }
      }
    },
    listen(listener: (...event: Event) => void) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
  };
}
