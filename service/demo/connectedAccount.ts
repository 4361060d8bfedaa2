/*
 * Builds the starting data of an account signed in to VK with its communities connected. Settings
 * passed by the caller are spread last and replace whole fields: a given `groups` takes the place
 * of the full list, and is not merged with it. Therefore demoData starts from connectedGroups()
 * when it adds to the groups.
 */
import type { z } from 'zod';
import type { SettingsReadSchema } from '@/records/settings/settings';
import { communityKey, ownKey } from '../vk/demoKeys';
import type { AccountData } from '../world';
import { demoCommunities, TOWN } from './communities';
import { demoPeople } from './people';

type StoredSettings = Partial<z.input<typeof SettingsReadSchema>>;

const MONTH = 30 * 86_400_000;

export const connectedGroups = () =>
  demoCommunities().map(({ id, name }) => ({
    group_id: String(id),
    display_name: name,
    community_token: communityKey(id),
  }));

/** An account that is signed in to VK and has connected the three demo communities, each with its key. */
export const connectedAccount = (settings: StoredSettings = {}): AccountData => ({
  settings: {
    created_at: new Date(Date.now() - 3 * MONTH).toISOString(),
    vk_token: ownKey,
    vk_auth: {
      kind: 'vkid',
      name: 'Анна Смирнова',
      photo_url: demoPeople()[0]?.photo_200,
      scopes: ['wall', 'photos', 'video', 'docs', 'groups', 'stats', 'stories'],
      community_stats: true,
    },
    groups: connectedGroups(),
    active_group_id: String(TOWN),
    ...settings,
  },
});
