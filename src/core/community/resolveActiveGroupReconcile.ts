type Choices = {
  serverActiveId: string | null;
  localActiveId: string | null;
  /** The choice that is being sent to the service. */
  pendingServerId: string | null;
  groupIds: readonly string[];
};

type Reconcile =
  | { kind: 'none' }
  | { kind: 'adopt-server'; id: string }
  | { kind: 'seed-server'; id: string; setLocal: boolean };

/** The active community is the first connected one of the service's, the device's and the list's. */
export function resolveActiveGroupReconcile({
  serverActiveId,
  localActiveId,
  pendingServerId,
  groupIds,
}: Choices): Reconcile {
  const choices = [serverActiveId, localActiveId, groupIds[0]];
  const id = choices.find((choice) => choice && groupIds.includes(choice));
  if (!id) return { kind: 'none' };
  if (id !== serverActiveId) return { kind: 'seed-server', id, setLocal: id !== localActiveId };
  const isOvertaken = pendingServerId && pendingServerId !== id;
  return isOvertaken || id === localActiveId ? { kind: 'none' } : { kind: 'adopt-server', id };
}
