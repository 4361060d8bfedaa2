/*
 * Gives each kind of step its icon, for the list of questions and the menu of step types alike.
 */
import type { LucideIcon } from 'lucide-react-native';
import Calendar from 'lucide-react-native/icons/calendar';
import Clock from 'lucide-react-native/icons/clock';
import Image from 'lucide-react-native/icons/image';
import List from 'lucide-react-native/icons/list';
import Lock from 'lucide-react-native/icons/lock';
import Pencil from 'lucide-react-native/icons/pencil';
import type { BotStepKind } from '@/records/bot/botScenario';

/**
 * A full Record: a kind added to BotStepKind doesn't compile until it has an icon here.
 */
export const stepIcons: Record<BotStepKind, LucideIcon> = {
  text: Pencil,
  media: Image,
  choice: List,
  date: Calendar,
  time: Clock,
  ad_type: Lock,
  inn: Lock,
  ad_name: Lock,
};
