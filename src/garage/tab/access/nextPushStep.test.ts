import type { SharedGaragePushIntent } from '@/garage/data/team/sharedGaragePushIntent';
import { type GarageNow, nextPushStep, type PushStep } from './nextPushStep';

const own = 'personal:1';
const team = 'shared:w:c';
const now: GarageNow = {
  isTabActive: true,
  checking: false,
  selectedId: own,
  isCovered: false,
  groupIds: [own, team],
};
const elsewhere = { selectedId: 'personal:2' };

test.each<[SharedGaragePushIntent['phase'], string, Partial<GarageNow>, PushStep]>([
  ['new', 'the garage is on screen', {}, 'check'],
  ['new', 'the app still shows another tab', { isTabActive: false }, 'wait'],
  ['new', 'the choice of the garage is loading', { checking: true }, 'wait'],
  ['checking', 'nothing else happens', {}, 'wait'],
  ['checking', 'the user opens a post', { isCovered: true }, 'drop'],
  ['checking', 'the user chooses another community', elsewhere, 'drop'],
  ['checking', 'the user leaves the garage', { isTabActive: false }, 'drop'],
  ['allowed', 'the team is listed', {}, 'leave'],
  ['allowed', 'the team is not listed yet', { groupIds: [own] }, 'wait'],
  ['leaving', 'a question is open', {}, 'wait'],
  ['selected', 'the team’s garage is on screen', { selectedId: team }, 'load'],
  ['selected', 'the choice has yet to show', {}, 'wait'],
  ['selected', 'the user chooses another community', elsewhere, 'drop'],
  ['opening', 'the post is loading', { selectedId: team }, 'wait'],
  ['opening', 'the user goes back to his own garage', {}, 'drop'],
  ['opening', 'the user begins a post', { selectedId: team, isCovered: true }, 'drop'],
])('"%s", and %s', (phase, _, changes, step) => {
  const target = { workspaceId: 'w', communityId: 'c' };
  const origin = { selectedId: phase === 'opening' ? team : own, isCovered: false };
  const intent = { id: 1, target, phase, origin };
  expect(nextPushStep(intent, { ...now, ...changes })).toBe(step);
});
