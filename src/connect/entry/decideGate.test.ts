import { readSettingsRecord } from '@/records/settings/settingsReader';
import { decideGate } from './decideGate';

const group = { group_id: '5', display_name: 'Афиша' };
const settings = (record: object) =>
  readSettingsRecord({ vk_token: '', groups: [], ...record }) ?? null;

test.each([
  ['true', null, { show: 'main' }],
  [null, settings({ vk_token: 'key' }), { show: 'main', setFlagTrue: true }],
  [null, settings({ groups: [group] }), { show: 'flow', startStep: 'personal_key' }],
  [null, null, { show: 'flow', startStep: 'personal_key' }],
  ['false', settings({ vk_token: 'key' }), { show: 'flow', startStep: 'community' }],
  [
    'false',
    settings({ vk_token: 'key', groups: [group] }),
    { show: 'flow', startStep: 'community_key' },
  ],
  [
    'false',
    settings({ vk_token: 'key', groups: [{ ...group, community_token: 'key' }] }),
    { show: 'main', setFlagTrue: true },
  ],
])('%#: with the flag %s the account comes to %j', (flag, record, decision) => {
  expect(decideGate(flag, record)).toEqual(decision);
});
