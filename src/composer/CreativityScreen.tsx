import { GarageScopeProvider } from '@/garage/data/GarageScopeContext';
import { PERSONAL_SCOPE } from '@/garage/data/garageScope';
import { CreativityEditor, type CreativityEditorProps } from './screen/CreativityEditor';

/** The composer "Креатив" for one's own garage, whichever screen opens it. */
export default function CreativityScreen(props: CreativityEditorProps) {
  return (
    <GarageScopeProvider scope={PERSONAL_SCOPE}>
      <CreativityEditor {...props} />
    </GarageScopeProvider>
  );
}
