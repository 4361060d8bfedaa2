import type { MediaForms } from '@/drafts/media/unfinishedMedia';
import { PollConstructor } from '../poll/PollConstructor';
import { MarketConstructor } from '../product/MarketConstructor';
import type { PostCommunity } from './CommunityApi';
import type { MediaUploads } from './createMediaUploads';
import type { MediaState } from './mediaState';

type Props = { uploads: MediaUploads; state: MediaState; community: PostCommunity };

/** The forms for a new poll and a new product. */
export function CommunityForms({ uploads, state, community }: Props) {
  const type = (forms: MediaForms) => uploads.dispatch({ type: 'typed', forms });
  return (
    <>
      <PollConstructor
        form={state.poll}
        onChange={(poll) => type({ poll })}
        onSubmit={uploads.addPoll}
      />
      <MarketConstructor
        form={state.product}
        onChange={(product) => type({ product })}
        community={community}
        maker={uploads.product}
        onSubmit={uploads.addProduct}
      />
    </>
  );
}
