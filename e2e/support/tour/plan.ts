import { readdirSync } from 'node:fs';
import path from 'node:path';

import type { StandIn } from '../../../server';
import type { Role } from '../../../server/accounts/roles';
import { cocokRute, ruteDariBerkas } from '../../../src/shared/util/rute';
import { ROOT } from '../paths';
import { accountOf } from '../steps';
import type { PlannedStop, Scene, Stop } from './stop';

export const USUAL_ROLE = 'YANTEK';

/** More stops of one role are divided among several phones, which then work side by side. */
const STOPS_PER_PHONE = 15;
const LAST_PER_PHONE = 3;

export const sceneOf = (server: StandIn, role: Role | null): Scene => ({
  server,
  account: accountOf(server, role ?? USUAL_ROLE),
});

export const addressOf = ({ address }: Stop, scene: Scene) => (typeof address === 'string' ? address : address(scene));

const slug = (text: string) =>
  text
    .toLowerCase()
    .match(/[a-z\d]+/g)
    ?.join('-') ?? 'awal';

export function allStops(files: Record<string, { stops: Stop[] }>): PlannedStop[] {
  const planned = Object.entries(files).flatMap(([file, { stops }]) =>
    stops.map(({ role = USUAL_ROLE, ...stop }) => ({ ...stop, role, title: `${file}.${slug(stop.name)}` })),
  );
  const twice = planned.find(({ title }, index) => planned.findIndex((other) => other.title === title) !== index);
  if (twice) throw new Error(`Two stops are named ${twice.title}.`);
  return planned;
}

/** The address on an untouched server. A stop that makes its own record in `prepare` may have none there. */
export function plannedAddress(stop: PlannedStop, server: StandIn): string {
  try {
    return addressOf(stop, sceneOf(server, stop.role));
  } catch {
    return '';
  }
}

/**
 * The stops at or below an address, or those with a word in their title. An address without any is opened as it is, so
 * that a new screen can be looked at before it has a stop.
 */
export function stopsFor(wish: string, stops: PlannedStop[], server: StandIn): PlannedStop[] {
  if (!wish.startsWith('/')) return stops.filter(({ title }) => title.includes(wish));
  const found = stops.filter((stop) => {
    const address = plannedAddress(stop, server);
    return address === wish || address.startsWith(`${wish}/`) || address.startsWith(`${wish}?`);
  });
  return found.length > 0 ? found : [{ name: wish, title: `alamat.${slug(wish)}`, address: wish, role: USUAL_ROLE }];
}

const featureOf = ({ title }: PlannedStop) => title.split('.')[0];

/** What such a stop leaves behind is in the way of its own feature alone, but an error of it may be told during the next one. */
function groupLast(stops: PlannedStop[]): PlannedStop[][] {
  const groups: PlannedStop[][] = [];
  const mayFail = ({ expectedErrors }: PlannedStop) => expectedErrors !== undefined;
  for (const stop of [...stops.filter((each) => !mayFail(each)), ...stops.filter(mayFail)]) {
    const fits = (group: PlannedStop[]) =>
      group.length < LAST_PER_PHONE && group.every((other) => !mayFail(other) && featureOf(other) !== featureOf(stop));
    const group = groups.find(fits);
    if (group) group.push(stop);
    else groups.push([stop]);
  }
  return groups;
}

/** Each list of stops is made on one phone, with one sign-in. The longest come first. */
export function divideAmongPhones(stops: PlannedStop[]): PlannedStop[][] {
  const needsFresh = ({ prepare, date, alone, offline }: PlannedStop) => prepare || date || (alone && offline);
  const phones = stops.filter(needsFresh).map((stop) => [stop]);
  for (const role of new Set(stops.map((stop) => stop.role))) {
    const ofRole = stops.filter((stop) => stop.role === role && !needsFresh(stop));
    const last = groupLast(ofRole.filter(({ alone }) => alone));
    const shared = ofRole.filter(({ alone }) => !alone);
    const count = Math.max(last.length, Math.ceil(shared.length / STOPS_PER_PHONE));
    const from = (phone: number) => Math.round((phone * shared.length) / count);
    for (let phone = 0; phone < count; phone++)
      phones.push([...shared.slice(from(phone), from(phone + 1)), ...(last[phone] ?? [])]);
  }
  return phones.sort((a, b) => b.length - a.length);
}

export function routesWithoutStop(addresses: string[]): string[] {
  const files = readdirSync(path.join(ROOT, 'src/routes'), { recursive: true, encoding: 'utf8' });
  const screens = files.filter((file) => file.endsWith('.tsx')).map((file) => `./${file.replaceAll(path.sep, '/')}`);
  // As in the router, a fixed segment wins over a parameter.
  const routes = ruteDariBerkas(screens).sort((a, b) => a.split('[').length - b.split('[').length);
  const reached = new Set(addresses.map((address) => routes.find((route) => cocokRute(route, address))));
  return routes.filter((route) => !reached.has(route)).sort();
}
