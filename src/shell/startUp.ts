import { focusManager } from '@tanstack/react-query';
import { AppState } from 'react-native';
import { resolveBaseUrl } from '@/core/api/serviceAddress';
import { installGlobalErrorHandler } from '@/core/errors/localLog';
import { startAccountServices } from '@/core/session/accountServices';
import { beforeDeletingDrafts } from '@/core/session/draftKeys';
import { useAuth } from '@/core/session/useAuth';
import { deleteFilesOfDrafts } from '@/drafts/draftStore';
import { startNativePushClicks } from '@/navigation/pushTaps';
import { startCrashReporter } from '@/platform/crashReporter';
import { restartInNewTimeZone } from '@/platform/restartInNewTimeZone';
import { firstScreenShown, holdSplash } from '@/platform/screen/splash';
import { runFirstModules } from './runFirstModules';

/** Everything that begins before the first component and lasts as long as the process. */
export function startUp() {
  startCrashReporter();
  installGlobalErrorHandler();
  holdSplash();
  AppState.addEventListener('change', (state) => focusManager.setFocused(state === 'active'));
  restartInNewTimeZone();
  void firstScreenShown.then(startNativePushClicks);
  startAccountServices();
  // When unsaved work is dropped, its files that were waiting for upload are deleted too.
  beforeDeletingDrafts(deleteFilesOfDrafts);
  void useAuth.getState().hydrate();
  // Started early, without waiting for the sign-in: the first screen's colours are stored by server
  // address.
  void resolveBaseUrl();
  setTimeout(runFirstModules);
}
