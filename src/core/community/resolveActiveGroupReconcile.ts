type Choices = {
  serverActiveId: string | null;
  localActiveId: string | null;
  /** The choice on its way to the service. */
  pendingServerId: string | null;
  groupIds: string[];
};

type Reconcile =
  | { kind: 'none' }
  | { kind: 'adopt-server'; id: string }
  | { kind: 'seed-server'; id: string; setLocal: boolean };

/** Which side gives way when the device and the service name different active communities. */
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
