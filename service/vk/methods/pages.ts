import { list, type VkCall, type VkMethods, VkRefusal } from './vkMethod';

function findCommunities({ vk, params }: VkCall) {
  const asked = list(params.group_ids ?? params.group_id);
  if (asked.length === 0) throw new VkRefusal(100, 'One of the parameters is missing: group_ids');
  return vk.communities.filter(
    ({ id, screen_name }) => asked.includes(String(id)) || asked.includes(screen_name),
  );
}

export const pages: VkMethods = {
  'groups.getById': {
    key: 'any',
    run: (call) => ({ groups: findCommunities(call), profiles: [] }),
  },
  'users.get': {
    key: 'any',
    run: ({ vk, params }) => {
      const asked = list(params.user_ids);
      if (asked.length === 0) return vk.people.slice(0, 1);
      return vk.people.filter(
        ({ id, screen_name }) => asked.includes(String(id)) || asked.includes(screen_name),
      );
    },
  },
  'utils.resolveScreenName': {
    key: 'any',
    run: ({ vk, params }) => {
      const name = String(params.screen_name ?? '');
      const numbered = /^(?:club|public)(\d+)$/.exec(name)?.[1];
      const community = vk.communities.find(
        ({ id, screen_name }) => screen_name === name || String(id) === numbered,
      );
      if (community) return { type: 'group', object_id: community.id };
      const person = vk.people.find(({ screen_name }) => screen_name === name);
      return person ? { type: 'user', object_id: person.id } : [];
    },
  },
};
