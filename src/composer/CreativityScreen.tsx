import { useGarageScope } from '@/garage/data/GarageScopeContext';
import { scopeKey } from '@/garage/data/garageScope';
import { CreativityEditor, type CreativityEditorProps } from './screen/CreativityEditor';

/** The composer "Креатив" of the garage in force; another garage starts with a draft of its own. */
export default function CreativityScreen(props: CreativityEditorProps) {
  return <CreativityEditor key={scopeKey(useGarageScope())} {...props} />;
}
