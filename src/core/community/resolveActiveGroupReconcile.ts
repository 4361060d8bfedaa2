type Choices = {
  serverActiveId: string | null;
  localActiveId: string | null;
  /** The choice that is being sent to the service. */
  pendingServerId: string | null;
  groupIds: string[];
};

type Reconcile =
  | { kind: 'none' }
  | { kind: 'adopt-server'; id: string }
  | { kind: 'seed-server'; id: string; setLocal: boolean };

/** Decides which active community holds when the device and the service have different ones. */
export function resolveActiveGroupReconcile({
  serverActiveId,
  localActiveId,
  pendingServerId,
  groupIds,
}: Choices): Reconcile {
  const [first] = groupIds;
  if (!first) return { kind: 'none' };
  if (serverActiveId && groupIds.includes(serverActiveId)) {
    const isOvertaken = pendingServerId && pendingServerId !== serverActiveId;
    if (isOvertaken || serverActiveId === localActiveId) return { kind: 'none' };
    return { kind: 'adopt-server', id: serverActiveId };
  }
  return localActiveId && groupIds.includes(localActiveId)
    ? { kind: 'seed-server', id: localActiveId, setLocal: false }
    : { kind: 'seed-server', id: first, setLocal: true };
}
