import { startLongPoll } from './events';
import { number, type VkCall, type VkMethods, VkRefusal } from './vkMethod';

function checkOwn({ group, params }: VkCall) {
  if (number(params, 'group_id') !== group) throw new VkRefusal(15, 'Access denied');
}

/** What a community's owner can switch for its bot. */
export const groupSettings: VkMethods = {
  'groups.setSettings': {
    key: 'any',
    run(call) {
      checkOwn(call);
      return 1;
    },
  },

  'groups.setLongPollSettings': {
    key: 'any',
    run(call) {
      checkOwn(call);
      if (Number(call.params.enabled) === 1) startLongPoll(call.account, call.group);
      return 1;
    },
  },
};
