import type { LucideIcon } from 'lucide-react-native';
import Calculator from 'lucide-react-native/icons/calculator';
import ChartColumn from 'lucide-react-native/icons/chart-column';
import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import ClipboardPaste from 'lucide-react-native/icons/clipboard-paste';
import Globe from 'lucide-react-native/icons/globe';
import Image from 'lucide-react-native/icons/image';
import Layers from 'lucide-react-native/icons/layers';
import MessageSquare from 'lucide-react-native/icons/message-square';
import Pin from 'lucide-react-native/icons/pin';
import Play from 'lucide-react-native/icons/play';
import RefreshCw from 'lucide-react-native/icons/refresh-cw';
import Send from 'lucide-react-native/icons/send';
import SquarePen from 'lucide-react-native/icons/square-pen';
import Thermometer from 'lucide-react-native/icons/thermometer';
import Trash2 from 'lucide-react-native/icons/trash-2';
import Users from 'lucide-react-native/icons/users';

/** By `shortcut_type`. A module of its own: the home screen, with which the app starts, needs no more of the types. */
export const shortcutIcons: Partial<Record<string, LucideIcon>> = {
  create_post: SquarePen,
  clipboard_post: ClipboardPaste,
  publish_next: Send,
  open_vk_group: Globe,
  group_stats: ChartColumn,
  trash: Trash2,
  open_url: Globe,
  run_parser: Play,
  open_template: Layers,
  community_messages: MessageSquare,
  switch_group: Users,
  ord_reports: ClipboardList,
  pinned_post: Pin,
  cover_editor: Image,
  narodmon: Thermometer,
  check_update: RefreshCw,
  reach_calculator: Calculator,
};
