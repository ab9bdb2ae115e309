import { batchRoute } from './batch';
import { type Addition } from './hook';
import { type MutationType } from './mutation';
import { type Route, routeShape, sortRoutes } from './router';
import { type Records } from './state';

type Entry = Records | Route | MutationType | Addition;

/** What a feature brings: its records, its paths, the changes that it applies, and what it adds to others' hooks. */
export type Feature = readonly Entry[];

/** Sorts the entries by kind. Throws when a name or a path is taken twice, because only one of the two would work. */
export function assemble(entries: Feature) {
  const members = entries.filter((entry) => entry.kind === 'records');
  const mutations = entries.filter((entry) => entry.kind === 'mutation');
  const routes = [...entries.filter((entry) => entry.kind === 'route'), batchRoute(mutations)];
  refuseDuplicates(members, ({ name }) => `state.${name}`);
  refuseDuplicates(mutations, ({ type }) => type);
  refuseDuplicates(routes, routeShape);
  return { members, routes: sortRoutes(routes), additions: entries.filter((entry) => entry.kind === 'addition') };
}

function refuseDuplicates<T>(entries: readonly T[], nameOf: (entry: T) => string) {
  const seen = new Set<string>();
  for (const name of entries.map(nameOf)) {
    if (seen.has(name)) throw new Error(`${name} is registered twice`);
    seen.add(name);
  }
}
