import { demoCommunities } from '../demo/communities';
import { demoDialogs } from '../demo/dialogs';
import { demoPeople } from '../demo/people';
import { demoWalls } from '../demo/wall';
import { perAccount } from '../world';
import type { VkComment, VkCommunity, VkDialog, VkPerson, VkWallPost } from './vkRecords';

export type Vk = {
  people: VkPerson[];
  communities: VkCommunity[];
  posts: VkWallPost[];
  comments: VkComment[];
  dialogs: VkDialog[];
};

/** VK as one account meets it: the demo communities, unless the account brings its own. */
export const vkOf = perAccount(
  ({ data }): Vk => ({
    people: demoPeople(),
    communities: demoCommunities(),
    ...demoWalls(),
    dialogs: demoDialogs(),
    ...(data.vk as Partial<Vk>),
  }),
);
