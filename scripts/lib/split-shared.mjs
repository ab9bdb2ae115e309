import { createHash } from 'node:crypto';

import { groupByUsers } from './group-modules.mjs';

/** What a person without a session sees first. */
const FIRST_SCREEN = /^src\/routes\/(_layout|\(auth\)\/.*)\.tsx$/;

/** A browser fetches the home's route, and the layouts of all screens, on the way to every screen. */
const ALWAYS = /^src\/routes\/(.*\/)?(_layout|\(app\)\/index)\.tsx$/;

/** What everybody loads who is signed in. */
const ALWAYS_SIGNED_IN = /^src\/start\/(AppLayout|queues)\.tsx?$/;

/** The homes, of which each role has one, and what is loaded with some of them. */
const HOMES = /^src\/features\/.*\/(BerandaLengkap|FokusEksekutor|FokusInspeksi|PemulihSesiInspeksi)\.tsx?$/;

const MODULE = /^__d\([^]*[},](\d+),([[{][^]*[\]}])\);$/;

/**
 * Modules by id: their code, and the ids of those that they import. Expo gives a shared module no address to be fetched
 * from, so it must come with its importer even where that uses `import()`.
 */
function modulesIn(source) {
  const modules = new Map();
  for (const code of source.split(/\n(?=__d\()/)) {
    const [, id, needed] = MODULE.exec(code.trimEnd()) ?? [];
    if (id) modules.set(Number(id), { code, needs: Object.values(JSON.parse(needed)).filter(Number.isInteger) });
  }
  return modules;
}

/** The shared modules that a file of modules can't run without. */
function sharedNeedsOf(own, shared) {
  const found = new Set();
  const open = [...own.values()].flatMap(({ needs }) => needs).filter((id) => !own.has(id));
  while (open.length > 0) {
    const id = open.pop();
    if (found.has(id) || !shared.has(id)) continue;
    found.add(id);
    open.push(...shared.get(id).needs);
  }
  return found;
}

function hashOf(source) {
  return createHash('md5').update(source).digest('hex');
}

/**
 * Has the app's loader fetch, before each file, the shared ones that it needs. They must be there first: `import()`
 * runs a module as soon as it is known, and one that fails for a missing part stays broken. A joined file has become part
 * of a shared one. Runs before the loader is there.
 */
function loaderWith(files, companions, joined) {
  return `(function(files, companions, joined){
  let load;
  const loadWhole = (file) =>
    Promise.all((companions[file] ?? []).map((n) => load(files[n]))).then(() => joined.includes(file) || load(file));
  Object.defineProperty(globalThis, '__loadBundleAsync', {
    get: () => load && loadWhole,
    set: (loader) => { load = loader; },
  });
})(${JSON.stringify(files)}, ${JSON.stringify(companions)}, ${JSON.stringify(joined)});
`;
}

const addressOf = ({ filename }) => `/${filename}`;

/**
 * Expo puts all modules that at least two screens share into one file, and the first screen waits for it: with each
 * further screen the app would start later. This leaves in that file what the first screen needs, and divides the rest
 * into files that come with the screens that need them. What is always loaded together comes in one file.
 */
export function splitShared(artifacts) {
  const common = artifacts.find(({ filename }) => filename.includes('/__common-'));
  if (!common) return artifacts;
  const shared = modulesIn(common.source);
  const all = common.source.split('\n__d(').length;
  if (shared.size !== all) throw new Error(`Only ${shared.size} of ${all} shared modules were understood.`);

  const usersOf = new Map([...shared.keys()].map((id) => [id, []]));
  for (const user of artifacts.filter((artifact) => artifact.type === 'js' && artifact !== common)) {
    for (const id of sharedNeedsOf(modulesIn(user.source), shared)) usersOf.get(id).push(user);
  }

  // Expo gives them the separators of the system that builds.
  const named = (pattern) =>
    artifacts.filter(({ originFilename }) => pattern.test(originFilename.replaceAll('\\', '/')));
  const firstScreen = named(FIRST_SCREEN);
  const always = named(ALWAYS);
  const signedIn = named(ALWAYS_SIGNED_IN);
  const homes = named(HOMES);
  const isFirst = (user) => !user.metadata.isAsync || firstScreen.includes(user) || always.includes(user);

  const first = always.map(({ source }) => source);
  // By the homes that need them; the first file is for everybody.
  const atStart = new Map([
    ['', { users: new Set(signedIn.map(addressOf)), codes: signedIn.map(({ source }) => source) }],
  ]);
  const later = [];
  for (const [id, users] of usersOf) {
    const { code } = shared.get(id);
    const needingHomes = homes.filter((home) => users.includes(home));
    const isForAll = users.some((user) => signedIn.includes(user)) || needingHomes.length === homes.length;
    if (users.some(isFirst)) first.push(code);
    else if (isForAll || needingHomes.length > 0) {
      const key = isForAll ? '' : needingHomes.map(addressOf).join();
      const group = atStart.get(key) ?? { users: new Set(), codes: [] };
      atStart.set(key, group);
      group.codes.push(code);
      for (const user of users) group.users.add(addressOf(user));
    } else later.push({ code, users: users.map(addressOf) });
  }

  const groups = [...atStart.values(), ...groupByUsers(later)];
  const companions = {};
  const added = groups.map(({ users, codes }, index) => {
    const source = codes.join('\n');
    const filename = common.filename.replace(/__common-\w+/, `shared-${hashOf(source)}`);
    for (const user of users) (companions[user] ??= []).push(index);
    return { ...common, filename, source, metadata: { ...common.metadata, isAsync: true, modulePaths: [] } };
  });

  const joined = [...always, ...signedIn];
  const source = loaderWith(added.map(addressOf), companions, joined.map(addressOf)) + first.join('\n');
  const filename = common.filename.replace(/__common-\w+/, `__common-${hashOf(source)}`);
  const renamed = (name) => (name === common.filename ? filename : name);
  return [
    ...artifacts
      .filter((artifact) => !joined.includes(artifact))
      .map((artifact) => {
        if (artifact === common) return { ...common, filename, source };
        if (artifact.type !== 'js') return artifact;
        return { ...artifact, metadata: { ...artifact.metadata, requires: artifact.metadata.requires.map(renamed) } };
      }),
    ...added,
  ];
}
