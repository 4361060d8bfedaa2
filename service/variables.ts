/*
 * Serves an account's text variables and puts their values into outgoing texts. An account's own
 * variables sit in one list that the routes edit in place, while the audience figures are computed
 * anew at each request. Syncing looks up the sensors of the devices named in the settings and
 * passes each to takeReading, which updates or adds a variable in that same list. withValues joins
 * both kinds for fillVariables.
 */
import { z } from 'zod';
import { generateUuidv7, utcNow } from '@/records/idsAndTimes';
import {
  type BuiltinVariable,
  type Variable,
  VariableCreateSchema,
  VariableReadSchema,
} from '@/records/variables';
import { fillVariables } from '@/variables/fillVariables';
import { narodmonDevices, type Sensor } from './demo/sensors';
import { type Family, readBody, refuse } from './family';
import { getSettings } from './settings';
import { countDay } from './stats/vkStats';
import { communityNumber, getVk } from './vk/getVk';
import { type Account, perAccount } from './world';

/**
 * Starting data goes through the schema, so the list holds parsed records like those that
 * takeReading adds.
 */
const getVariables = perAccount(({ data }) =>
  ((data.variables ?? []) as object[]).map((fields) => VariableReadSchema.parse(fields)),
);

function getAudience(account: Account, group: number | undefined): BuiltinVariable[] {
  // An undefined or unknown group matches no community and yields no audience variables, so a text
  // can still be filled with the account's own.
  const community = getVk(account).communities.find(({ id }) => id === group);
  if (!community) return [];
  const { subscribed, unsubscribed } = countDay(community.id, Date.now()).activity;
  const figures = [
    ['подписчики', 'Сколько человек в сообществе', community.members_count],
    ['вступили', 'Вступили сегодня', subscribed],
    ['вышли', 'Вышли сегодня', unsubscribed],
  ] as const;
  // Counts become strings, as a variable's value is text: 0 joined today gives "0".
  return figures.map(([name, label, count]) => ({
    name,
    label,
    value: String(count),
    source: 'audience',
  }));
}

/** The text as it goes out to this community: with the variables' values. */
export const withValues = (account: Account, group: number | undefined, text: string) =>
  fillVariables(text, [...getVariables(account), ...getAudience(account, group)]);

export const variables: Family = (app) => {
  const find = (account: Account, id: string) =>
    getVariables(account).find((variable) => variable.id === id) ??
    refuse(404, 'Такой переменной нет');

  app.get('/variables', (c) => c.json(getVariables(c.var.account)));

  app.get('/variables/builtin', (c) => {
    const { account } = c.var;
    return c.json(getAudience(account, communityNumber(account, c.req.query('group_id') ?? '')));
  });

  app.put('/variables/:id', async (c) => {
    const variable = find(c.var.account, c.req.param('id'));
    // Changes the stored object itself, so the list needs no replacement. The time stands last and
    // wins over a field of that name in the body.
    Object.assign(variable, await readBody(c, VariableCreateSchema), { updated_at: utcNow() });
    return c.json(variable);
  });

  app.delete('/variables/:id', (c) => {
    const known = getVariables(c.var.account);
    // `find` refuses an unknown id before the splice runs, so indexOf can't give -1 here, which
    // would remove the last variable.
    known.splice(known.indexOf(find(c.var.account, c.req.param('id'))), 1);
    return c.body(null, 204);
  });

  app.post('/variables/discover-narodmon', async (c) => {
    const devices = await readBody(c, z.array(z.int().positive()).min(1));
    if (!getSettings(c.var.account).narodmon_api_key) refuse(400, NO_KEY);
    return c.json({ sensors: findSensors(devices) });
  });

  app.post('/variables/sync-narodmon', (c) => {
    const { account } = c.var;
    const { narodmon_api_key, narodmon_device_ids } = getSettings(account);
    // Here a missing key is an ordinary reply with `ok: false`, whereas discovery refuses it with
    // a 400.
    if (!narodmon_api_key) return c.json({ ok: false, message: NO_KEY });
    const sensors = findSensors(narodmon_device_ids);
    for (const sensor of sensors) takeReading(account, sensor);
    return c.json({ ok: true, message: `Датчики обновлены: ${sensors.length}` });
  });
};

const NO_KEY = 'Сначала сохраните ключ Народмона';

/**
 * A device without known sensors adds nothing, and the lists of the others are joined into one.
 */
const findSensors = (devices: number[]) => devices.flatMap((id) => narodmonDevices[id] ?? []);

/** A sensor's variable keeps the name that the user has given it. */
function takeReading(account: Account, { id, name, type, value, unit }: Sensor) {
  const all = getVariables(account);
  // Holds just what a new reading may change. A null value is shown as an empty text but stays
  // null in `last_reading`; 0 becomes "0", which is why null is tested and not falsiness.
  const reading: Partial<Variable> = {
    value: value === null ? '' : String(value),
    last_reading: value,
    updated_at: utcNow(),
  };
  // Matched by the sensor's id, because the variable's name may have been changed since. The name
  // isn't part of `reading`, so the assignment below leaves it alone.
  const known = all.find(({ source_config }) => source_config.sensor_id === id);
  if (known) Object.assign(known, reading);
  else {
    // The first name comes from the sensor: "Room One" becomes "room_one", and an empty name with
    // id 7 becomes "датчик_7".
    all.push(
      VariableReadSchema.parse({
        id: generateUuidv7(),
        name: name.toLowerCase().replaceAll(' ', '_') || `датчик_${id}`,
        source: 'narodmon',
        source_config: { sensor_id: id, sensor_name: name },
        unit,
        sensor_type: type,
        ...reading,
      }),
    );
  }
}
