/** An event and who hears of it. With nobody listening it is lost. */
export function createBus<Event extends unknown[]>() {
  const listeners = new Set<(...event: Event) => void>();
  return {
    fire(...event: Event) {
      for (const listener of [...listeners]) {
        try {
          listener(...event);
        } catch (error) {
          // Neither the other listeners nor what follows the event may be left out for it.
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
