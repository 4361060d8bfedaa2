import { chooseGarageGroup, type GarageView } from './chooseGarageGroup';
import type { GarageScopeGroup } from './garageScopeGroups';

const [town, cafe] = ['personal:1', 'personal:2'].map((id) => ({ id, name: id, personal: true }));
const team = { id: 'shared:w:c', name: 'Афиша', personal: false } as GarageScopeGroup;
const other = { ...team, id: 'shared:w:d' };
const own = (id: string | null) => ({ kind: 'own' as const, id });
const lost = (id: string | null, stored = id) => ({
  ...own(id),
  store: { id: stored, isOwnWanted: true },
});

type Known = Parameters<typeof chooseGarageGroup>[0];
const known: Known = {
  choice: { id: null },
  personal: [town, cafe] as GarageScopeGroup[],
  activeId: 'personal:2',
  teams: [],
  teamCheck: 'running',
};
const chosen = { choice: { id: team.id } };
const alone = { personal: [], activeId: null };

test.each<[string, Partial<Known>, GarageView]>([
  ['the choice is still on the device', { choice: undefined }, { kind: 'checking' }],
  ['the settings are loading', { personal: undefined }, { kind: 'checking' }],
  ['the active community is unknown', { activeId: null }, { kind: 'checking' }],
  ['nothing was chosen: the active community, without waiting for teams', {}, own('personal:2')],
  [
    'one was chosen before another device took the next',
    { choice: { id: 'personal:1' } },
    own('personal:2'),
  ],
  ['the active community is gone', { activeId: 'personal:9' }, own('personal:1')],
  ['all were chosen', { choice: { id: 'personal:all' } }, own(null)],

  ['a team was chosen', chosen, { kind: 'checking', awaits: 'team' }],
  [
    '… and is listed',
    { ...chosen, teams: [other, team] },
    { kind: 'team', group: team, isGone: false },
  ],
  ['… but no longer listed', { ...chosen, teamCheck: 'done' }, lost('personal:2')],
  [
    '… nor has the user a community',
    { ...chosen, ...alone, teams: [other], teamCheck: 'done' },
    lost(null, 'personal:all'),
  ],
  [
    '… but nobody can tell now',
    { ...chosen, teamCheck: 'failed' },
    { ...own('personal:2'), setsAside: true },
  ],
  [
    '… and the answer comes late',
    { ...chosen, isSetAside: true, teams: [team], teamCheck: 'done' },
    own('personal:2'),
  ],
  [
    '… for an editor without communities',
    { ...chosen, ...alone, isSetAside: true, teams: [team], teamCheck: 'done' },
    { kind: 'team', group: team, isGone: false },
  ],
  [
    '… who writes in his own garage by then',
    { ...chosen, ...alone, isSetAside: true, isInUse: true, teams: [team], teamCheck: 'done' },
    own(null),
  ],

  [
    'a shown team outlives a check',
    { ...chosen, shown: team },
    { kind: 'team', group: team, isGone: false },
  ],
  [
    '… a lost connection and the settings',
    { ...chosen, shown: team, teamCheck: 'failed', personal: undefined },
    { kind: 'team', group: team, isGone: false },
  ],
  [
    '… until the service lists it no more',
    { ...chosen, shown: team, teamCheck: 'done' },
    { kind: 'team', group: team, isGone: true },
  ],
  ['… or another one is chosen', { shown: team }, own('personal:2')],

  ['an editor without communities', alone, { kind: 'checking', awaits: 'teams' }],
  [
    '… gets his first team',
    { ...alone, teams: [team, other], teamCheck: 'done' },
    { kind: 'team', group: team, store: { id: team.id } },
  ],
  [
    '… unless he has chosen his own',
    {
      ...alone,
      choice: { id: 'personal:all', isOwnWanted: true },
      teams: [team],
      teamCheck: 'done',
    },
    own(null),
  ],
  [
    '… or writes in his own garage',
    { ...alone, teams: [team], teamCheck: 'done', isInUse: true },
    own(null),
  ],
  ['… or has none', { ...alone, teamCheck: 'done' }, own(null)],
  ['… or no connection', { ...alone, teamCheck: 'failed' }, own(null)],
])('%s', (_, given, view) => {
  expect(chooseGarageGroup({ ...known, ...given })).toEqual(view);
});
