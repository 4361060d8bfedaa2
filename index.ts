/*
 * Calls startUp first, then registers the app, wrapped by withCrashReporter, as root.
 */
import { registerRootComponent } from 'expo';
import { withCrashReporter } from '@/platform/crashReporter';
import { App } from '@/shell/App';
import { startUp } from '@/shell/startUp';

startUp();
registerRootComponent(withCrashReporter(App));
