import type { LucideIcon } from 'lucide-react-native';
import Anchor from 'lucide-react-native/icons/anchor';
import AtSign from 'lucide-react-native/icons/at-sign';
import CaseLower from 'lucide-react-native/icons/case-lower';
import Eraser from 'lucide-react-native/icons/eraser';
import EyeOff from 'lucide-react-native/icons/eye-off';
import Hash from 'lucide-react-native/icons/hash';
import List from 'lucide-react-native/icons/list';
import Pilcrow from 'lucide-react-native/icons/pilcrow';
import Replace from 'lucide-react-native/icons/replace';
import Scissors from 'lucide-react-native/icons/scissors';
import Search from 'lucide-react-native/icons/search';
import Type from 'lucide-react-native/icons/type';
import type { PresetButton } from '@/text/tools/presetButtons';

export const presetIcons: Record<PresetButton['action'], LucideIcon> = {
  typograf: Type,
  hide_ai: EyeOff,
  clean: Eraser,
  paragraphs: Pilcrow,
  hook: Anchor,
  shout: CaseLower,
  list_markers: List,
  vk_mentions: AtSign,
  hashtags: Hash,
  replace: Replace,
  proofread: Search,
  short: Scissors,
};
