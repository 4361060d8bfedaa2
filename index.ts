import { registerRootComponent } from 'expo';
import { App } from '@/app/App';
import { startUp } from '@/app/startUp';
import { withCrashReporter } from '@/platform/crashReporter';

startUp();
registerRootComponent(withCrashReporter(App));
