import type { ComponentType } from 'react';

// Does nothing, because no crash reporting service is configured. One would be started here.

export function startCrashReporter(): void {}

export function withCrashReporter<P extends object>(Root: ComponentType<P>): ComponentType<P> {
  return Root;
}

export function captureCrash(_error: unknown, _extra: Record<string, unknown>): void {}
