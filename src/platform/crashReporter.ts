import type { ComponentType } from 'react';

// No reporting endpoint is configured; a reporter that gets one is connected here.

export function startCrashReporter(): void {}

export function withCrashReporter<P extends object>(Root: ComponentType<P>): ComponentType<P> {
  return Root;
}

export function captureCrash(_error: unknown, _extra: Record<string, unknown>): void {}
