import { findAttachment } from '../attachments';
import { checkRights, list, type VkMethods, VkRefusal } from './vkMethod';
import { findPost } from './wall';

const isOn = (value: unknown) => value === true || Number(value) === 1;

export const editPost: VkMethods = {
  'wall.edit': {
    key: 'admin',
    run: (call) => {
      const { account, params } = call;
      const post = findPost(call);
      checkRights(call, post.owner_id);
      const references = list(params.attachments);
      if (!params.message && references.length === 0) {
        throw new VkRefusal(
          100,
          'One of the parameters specified was missing: message is undefined',
        );
      }
      const attachments = references.map((reference) => {
        const found = findAttachment(account, reference);
        if (!found) throw new VkRefusal(100, `Invalid attachment: ${reference}`);
        return found;
      });
      post.text = String(params.message ?? '');
      // Parameters that are left out stay unchanged.
      if (params.attachments !== undefined) post.attachments = attachments;
      post.marked_as_ads = isOn(params.mark_as_ads) ? 1 : 0;
      if (isOn(params.close_comments)) post.comments_disabled = 1;
      else delete post.comments_disabled;
      if (isOn(params.signed)) post.signer_id ??= call.vk.people[0]?.id;
      else delete post.signer_id;
      const link = params.copyright ? String(params.copyright) : undefined;
      if (link) post.copyright = { link, name: link, type: 'link' };
      // VK doesn't say whether it drops these when a call leaves them out, so here they are dropped.
      post.topic_id = Number(params.topic_id ?? 0);
      post.geo = params.lat ? { coordinates: `${params.lat} ${params.long}` } : undefined;
      const paid_duration = params.donut_paid_duration;
      post.donut =
        paid_duration === undefined
          ? undefined
          : { is_donut: true, paid_duration: Number(paid_duration) };
      return { post_id: post.id };
    },
  },
};
