import type {
  PostReachStats,
  RepostedPost,
  VkAttachment,
  VkCommunity,
  VkProfile,
  WallComment,
  WallPost,
} from '@/records/vk/vk';
import { picture, picturesOfSizes, type Scene } from '../pictures/pictures';

// VK's records as the local VK keeps them: what the app reads, and what VK tells besides.

export type KeptPerson = VkProfile & {
  screen_name: string;
  photo_50: string;
  photo_100: string;
  photo_200: string;
  online: 0 | 1;
  last_seen: { time: number; platform: number };
};

export type KeptCommunity = VkCommunity & {
  screen_name: string;
  type: 'group';
  is_closed: 0;
  /** 0 if the user doesn't run the community. */
  is_admin?: 0;
  photo_50: string;
  photo_100: string;
  description: string;
};

type Likes = { likes: { count: number; user_likes: 0 | 1; can_like: 1 } };

export type KeptPost = Omit<WallPost, 'comments' | 'copy_history' | 'views' | 'copyright'> &
  Likes & {
    post_type: 'post';
    marked_as_ads: 0 | 1;
    copyright?: { link: string; name: string; type: string };
    /** The reposted post from another wall. */
    copy_history?: (RepostedPost & { post_type: 'post' })[];
    views: { count: number };
    /**
     * Figures that only administrators see. Left out, they are computed from the views; null if VK has
     * none.
     */
    reach?: Partial<KeptReach> | null;
  };

export type KeptReach = Omit<PostReachStats, 'post_id'>;

export type KeptComment = Omit<WallComment, 'thread' | 'parents_stack'> &
  Likes & {
    owner_id: number;
    post_id: number;
  };

export type VkMessage = {
  id: number;
  /** Its number in the dialog, from 1. */
  conversation_message_id: number;
  version: number;
  peer_id: number;
  from_id: number;
  date: number;
  out: 0 | 1;
  text: string;
  attachments: VkAttachment[];
  fwd_messages: VkMessage[];
  random_id: number;
};

export type VkDialog = {
  group_id: number;
  peer_id: number;
  messages: VkMessage[];
  /** How many of the newest messages the community has not read. */
  unread: number;
  important: boolean;
  marked_unread: boolean;
  /** Id of the newest message that the other person has read; left out, he has read all. */
  out_read?: number;
  /** VK's code for why the community may not write to him. */
  refusal?: 900 | 901 | 902;
};

export const unixTime = (minutesAgo = 0) => Math.floor(Date.now() / 1000) - minutesAgo * 60;

export const avatar = (scene: Scene, number: number) => ({
  photo_50: picture(scene, number, 50, 50),
  photo_100: picture(scene, number, 100, 100),
  photo_200: picture(scene, number, 200, 200),
});

/** A photo as VK attaches it, in the sizes that it offers. */
export function vkPhoto(
  owner_id: number,
  scene: Scene,
  number: number,
  measures: [number, number] = [1200, 800],
) {
  const types = { m: 130, x: 604, y: 807, z: 1080, w: 2560 };
  return {
    type: 'photo',
    photo: {
      // Each picture gets its own id.
      id: 457000000 + scene.charCodeAt(0) * 1000 + scene.length * 100 + number,
      owner_id,
      album_id: -7,
      date: unixTime(),
      text: '',
      access_key: `key${number}`,
      has_tags: false,
      sizes: picturesOfSizes(scene, number, measures, Object.values(types)).map((size, index) => ({
        type: Object.keys(types)[index],
        ...size,
      })),
    },
  };
}

export const vkVideo = (owner_id: number, scene: Scene, number: number, title: string) => ({
  type: 'video',
  video: {
    id: 456239000 + number,
    owner_id,
    title,
    duration: 30 + number * 17,
    views: number * 311,
    image: [320, 800].map((width) => {
      const height = (width * 9) / 16;
      return { url: picture(scene, number, width, height), width, height };
    }),
  },
});

export const vkSticker = (scene: Scene, number: number) => ({
  type: 'sticker',
  sticker: {
    sticker_id: 9000 + number,
    product_id: 279,
    images: [64, 128, 256].map((width) => ({
      url: picture(scene, number, width, width),
      width,
      height: width,
    })),
  },
});

export const vkLink = (url: string, title: string, caption: string) => ({
  type: 'link',
  link: { url, title, caption, description: '' },
});

export const vkDoc = (owner_id: number, id: number, title: string, url = '') => ({
  type: 'doc',
  doc: {
    id,
    owner_id,
    title,
    ext: title.split('.').at(-1) ?? '',
    size: 48_213,
    type: 1,
    date: unixTime(),
    url,
  },
});

export const vkPoll = (owner_id: number, id: number, question: string, answers: string[]) => ({
  type: 'poll',
  poll: {
    id,
    owner_id,
    question,
    votes: answers.length * 41,
    anonymous: true,
    multiple: false,
    created: unixTime(),
    end_date: 0,
    closed: false,
    is_board: false,
    can_edit: true,
    can_vote: true,
    can_report: false,
    can_share: true,
    disable_unvote: false,
    answers: answers.map((text, index) => ({
      id: id * 10 + index,
      text,
      votes: 70 - index * 19,
      rate: Math.round(((70 - index * 19) / (answers.length * 41)) * 100),
    })),
  },
});
