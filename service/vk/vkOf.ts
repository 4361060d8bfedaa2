import { demoCommunities, otherCommunities } from '../demo/communities';
import { demoDialogs } from '../demo/dialogs';
import { demoPeople } from '../demo/people';
import { demoWalls } from '../demo/wall';
import { perAccount } from '../world';
import type { KeptComment, KeptCommunity, KeptPerson, KeptPost, VkDialog } from './vkRecords';

export type Vk = {
  people: KeptPerson[];
  communities: KeptCommunity[];
  posts: KeptPost[];
  comments: KeptComment[];
  dialogs: VkDialog[];
};

/** VK as one account meets it: the demo communities, unless the account brings its own. */
export const vkOf = perAccount(
  ({ data }): Vk => ({
    people: demoPeople(),
    communities: [...demoCommunities(), ...otherCommunities()],
    ...demoWalls(),
    dialogs: demoDialogs(),
    ...(data.vk as Partial<Vk>),
  }),
);
