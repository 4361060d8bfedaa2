import { leaseKey, type SharedGarageLease } from './sharedGarageLease';

const views = new Map<string, number>();
let lastView = 0;

/** A new visit of the garage under this lease; replies meant for an earlier one no longer count. */
export function registerSharedGarageView(lease: SharedGarageLease): void {
  lastView += 1;
  views.set(leaseKey(lease), lastView);
}

export function captureSharedGarageView(lease: SharedGarageLease): number | undefined {
  return views.get(leaseKey(lease));
}

export function isSharedGarageViewReplyCurrent(
  lease: SharedGarageLease,
  view: number | undefined,
): boolean {
  return view === undefined || views.get(leaseKey(lease)) === view;
}
