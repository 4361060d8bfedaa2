import type { AxiosRequestConfig } from 'axios';
import type { NewPoll } from '@/drafts/media/pollForm';

export type MarketCategory = { id: number; name: string };

export type NewProduct = {
  group_id: string;
  name: string;
  description: string | null;
  price: number;
  currency: string;
  category_id: number;
  photo_ids: number[] | null;
};

export type MadeProduct = { vk_ref: string; name: string; price: number | string | null };

/** What VK makes inside one community for its posts. A team's garage has its community by itself. */
export type CommunityApi = {
  createPoll(body: NewPoll & { group_id: string }): Promise<{ vk_ref: string }>;
  marketCategories(): Promise<MarketCategory[]>;
  marketUploadPhoto(
    form: FormData,
    options: AxiosRequestConfig & { groupId: string; isMain: boolean },
  ): Promise<{ photo_id: number }>;
  marketCreate(body: NewProduct): Promise<MadeProduct>;
};

/** Where the post goes, and what its polls and goods are made with. */
export type PostCommunity = { groupId: string | null; api: CommunityApi };
