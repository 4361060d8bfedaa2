type Engine = {
  HermesInternal?: {
    enablePromiseRejectionTracker?: (options: {
      allRejections: boolean;
      onUnhandled: (id: number, reason: unknown) => void;
    }) => void;
  };
};

/** Calls `listener` for each uncaught error, before React Native's own handler. */
export function onUncaughtError(listener: (error: unknown, isFatal: boolean) => void): void {
  const previous = ErrorUtils.getGlobalHandler?.();
  ErrorUtils.setGlobalHandler((error, isFatal) => {
    listener(error, isFatal ?? false);
    previous?.(error, isFatal);
  });
}

/** Calls `listener` for each rejected promise that nobody handles. */
export function onUnhandledRejection(listener: (reason: unknown) => void): void {
  // Hermes supports a single listener.
  (globalThis as Engine).HermesInternal?.enablePromiseRejectionTracker?.({
    allRejections: true,
    onUnhandled(_id, reason) {
      listener(reason);
      if (__DEV__) console.error('Uncaught in promise:', (reason as Error)?.message ?? reason);
    },
  });
}
