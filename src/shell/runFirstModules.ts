import { BottomSheetModalProvider } from '@gorhom/bottom-sheet';
import { PersistQueryClientProvider } from '@tanstack/react-query-persist-client';
import { GestureDetector } from 'react-native-gesture-handler';
import { KeyboardProvider } from 'react-native-keyboard-controller';
import Animated from 'react-native-reanimated';
import { api } from '@/core/api/api';
import { getSessionCache } from '@/core/cache/sessionCache';
import { HomeScreen } from '@/home/HomeScreen';
import { TabNavigationProvider } from '@/navigation/TabNavigationContext';
import { AppPress } from '@/ui/kit/AppPress';
import { ThemeProvider } from '@/ui/ThemeProvider';
import { MainAppContent } from './MainAppContent';
import { TabBar } from './tabs/TabBar';
import { TabPages } from './tabs/TabPages';

/**
 * Runs the largest modules of the first screen, which would otherwise run when it is drawn: on a phone each one runs
 * when it is first used. Called while the phone's storage is being read.
 */
export const runFirstModules = () => [
  ...[Animated, GestureDetector, KeyboardProvider, BottomSheetModalProvider],
  ...[PersistQueryClientProvider, getSessionCache, ThemeProvider, TabNavigationProvider],
  ...[MainAppContent, TabBar, TabPages, AppPress, HomeScreen, api],
];
