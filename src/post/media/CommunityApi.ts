import type { AxiosRequestConfig } from 'axios';
import type { NewPoll } from '@/drafts/media/pollForm';

export type MarketCategory = { id: number; name: string };

type NewProduct = {
  group_id: string;
  name: string;
  description: string | null;
  price: number;
  currency: string;
  category_id: number;
  photo_ids: number[] | null;
};

export type CreatedProduct = { vk_ref: string; name: string; price: number | string | null };

/** Creates polls and goods, which belong to one community. A team's garage ignores the group ids. */
export type CommunityApi = {
  createPoll(body: NewPoll & { group_id: string }): Promise<{ vk_ref: string }>;
  marketCategories(): Promise<MarketCategory[]>;
  marketUploadPhoto(
    form: FormData,
    options: AxiosRequestConfig & { groupId: string; isMain: boolean },
  ): Promise<{ photo_id: number }>;
  marketCreate(body: NewProduct): Promise<CreatedProduct>;
};

/** The community that a post is for, with the API for its polls and goods. */
export type PostCommunity = {
  groupId: string | null;
  api: CommunityApi;
  /** Shown when the user wants a poll while there is no community. */
  noPollText?: string;
};
