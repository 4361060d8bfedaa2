import type { PollForm } from '@/drafts/media/pollForm';
import type { ProductForm } from '@/drafts/media/productForm';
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
  /** Changes the newest form: more may have been typed since the sheet was drawn. */
  const changePoll = (changes: Partial<PollForm>) => {
    const { poll } = uploads.getState();
    if (poll) type({ poll: { ...poll, ...changes } });
  };
  const changeProduct = (changes: Partial<ProductForm>) => {
    const { product } = uploads.getState();
    if (product) type({ product: { ...product, ...changes } });
  };
  return (
    <>
      <PollConstructor
        form={state.poll}
        change={changePoll}
        onClose={() => type({ poll: undefined })}
        onSubmit={uploads.addPoll}
      />
      <MarketConstructor
        form={state.product}
        change={changeProduct}
        community={community}
        maker={uploads.product}
        onSubmit={uploads.addProduct}
      />
    </>
  );
}
