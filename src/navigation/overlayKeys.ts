import type { SetupStep } from '@/core/vkSetup/setupStatus';

/** The full-screen overlays and their parameters. */
export type OverlayPayloads = {
  pinned_post: undefined;
  cover_editor: undefined;
  stats: undefined;
  messages: { group_id?: string; peer_id?: string };
  narodmon: undefined;
  reach_calculator: undefined;
  parser_store: undefined;
  order_chat: { order_id: string };
  admin_orders: undefined;
  admin_order: { order_id: string };
  ord_reports: undefined;
  comment_guard: { group_id?: string; tab?: string };
  birthday: { group_id?: string };
  /** The owner id, an underscore and the post id. */
  wall_post: { vk_post_id: string };
  shortcut_create: undefined;
  setup: { step?: Exclude<SetupStep, 'done'>; group_id?: string };
};

export type OverlayKey = keyof OverlayPayloads;
