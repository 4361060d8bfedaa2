type Engine = {
  HermesInternal?: {
    enablePromiseRejectionTracker?: (options: {
      allRejections: boolean;
      onUnhandled: (id: number, reason: unknown) => void;
    }) => void;
  };
};

/** Tells of each uncaught error; the platform's own reaction follows. */
export function onUncaughtError(listener: (error: unknown, isFatal: boolean) => void): void {
  const previous = ErrorUtils.getGlobalHandler?.();
  ErrorUtils.setGlobalHandler((error, isFatal) => {
    listener(error, isFatal ?? false);
    previous?.(error, isFatal);
  });
}

/** Tells of each promise that failed with nobody waiting for it. */
export function onUnhandledRejection(listener: (reason: unknown) => void): void {
  // The engine tracks them only when asked to, and then for one listener.
  (globalThis as Engine).HermesInternal?.enablePromiseRejectionTracker?.({
    allRejections: true,
    onUnhandled(_id, reason) {
      listener(reason);
      if (__DEV__) console.error('Uncaught in promise:', (reason as Error)?.message ?? reason);
    },
  });
}
