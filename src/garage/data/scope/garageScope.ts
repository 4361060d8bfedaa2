type PersonalScope = { readonly kind: 'personal' };

export type SharedScope = {
  readonly kind: 'shared';
  readonly workspaceId: string;
  readonly communityId: string;
  readonly vkGroupId: string;
  readonly name: string;
  readonly teamName: string;
  readonly adsAllowed: boolean;
};

export type GarageScope = PersonalScope | SharedScope;

export const PERSONAL_SCOPE: PersonalScope = Object.freeze({ kind: 'personal' });

export const GARAGE_KEY = ['garage'] as const;
/** What the user may do in the garage of a team. */
export const garageProfileKey = (owner: string) => ['garage-profile', owner] as const;
export const GARAGE_PAGE_SIZE = 50;

/** Names a team's garage: among the choices of the garage, in the cache and on the device. */
export const toTeamGarageId = (workspaceId: string, communityId: string) =>
  `shared:${workspaceId}:${communityId}`;

export const isTeamGarageId = (id: string | null | undefined) => id?.startsWith('shared:') ?? false;

export function scopeKey(scope: GarageScope): string {
  return scope.kind === 'personal'
    ? 'personal'
    : toTeamGarageId(scope.workspaceId, scope.communityId);
}

export function garageKey(scope: GarageScope) {
  return ['garage', scopeKey(scope)] as const;
}

export function trashKey(scope: GarageScope) {
  return ['trash', scopeKey(scope)] as const;
}

export function sameScope(a: GarageScope, b: GarageScope): boolean {
  if (a.kind === 'personal' || b.kind === 'personal') return a.kind === b.kind;
  return (
    a.workspaceId === b.workspaceId &&
    a.communityId === b.communityId &&
    a.vkGroupId === b.vkGroupId &&
    a.name === b.name &&
    a.teamName === b.teamName &&
    a.adsAllowed === b.adsAllowed
  );
}
