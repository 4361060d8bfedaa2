import type { Screen } from './Screen';
import { birthdayScreens } from './screens/birthday';
import { botScreens } from './screens/bots';
import { connectScreens } from './screens/connect';
import { coverScreens } from './screens/cover';
import { garageScreens } from './screens/garage';
import { guardScreens } from './screens/guard';
import { homeScreens } from './screens/home';
import { kitScreens } from './screens/kit';
import { messagesScreens } from './screens/messages';
import { parsersScreens } from './screens/parsers';
import { settingsScreens } from './screens/settings';
import { startScreens } from './screens/start';
import { statsScreens } from './screens/stats';
import { storeScreens } from './screens/store';
import { teamScreens } from './screens/team';
import { teamOwnerScreens } from './screens/teamOwner';
import { variableScreens } from './screens/variables';
import { wallScreens } from './screens/wall';
import { writingScreens } from './screens/writing';

export const screens: Screen[] = [
  ...kitScreens,
  ...startScreens,
  ...homeScreens,
  ...connectScreens,
  ...garageScreens,
  ...writingScreens,
  ...variableScreens,
  ...wallScreens,
  ...messagesScreens,
  ...parsersScreens,
  ...storeScreens,
  ...settingsScreens,
  ...botScreens,
  ...statsScreens,
  ...guardScreens,
  ...coverScreens,
  ...birthdayScreens,
  ...teamOwnerScreens,
  ...teamScreens,
];
