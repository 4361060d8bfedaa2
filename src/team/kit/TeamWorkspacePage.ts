/** The page of an open team. Editors have only "hub", the start page, and "history". */
export type TeamWorkspacePage =
  | { kind: 'hub' }
  | { kind: 'communities' }
  | { kind: 'invite' }
  | { kind: 'member'; id: string }
  | { kind: 'history' };
