import { createHash } from 'node:crypto';

import { groupByUsers } from './group-modules.mjs';

/** What a person without a session sees first. */
const FIRST_SCREEN = /^src\/routes\/(_layout|\(auth\)\/.*)\.tsx$/;

/**
 * What follows it once somebody is signed in. A browser also fetches the home's route, and the layouts of all screens, on
 * the way to the login.
 */
const FIRST_SIGNED_IN =
  /^src\/(routes\/\(app\)\/(index|.*\/_layout)|start\/(AppLayout|queues)|features\/.*\/(BerandaLengkap|LayarFokus|FokusEksekutor|FokusInspeksi|IsiPeta|PemasokAset|PemasokGarisJtm|PemulihSesiInspeksi|LembarMasukUlang))\.tsx?$/;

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
 * runs a module as soon as it is known, and one that fails for a missing part stays broken. Runs before the loader is
 * there.
 */
function loaderWith(files, companions) {
  return `(function(files, companions){
  let load;
  const loadWhole = (file) => Promise.all((companions[file] ?? []).map((n) => load(files[n]))).then(() => load(file));
  Object.defineProperty(globalThis, '__loadBundleAsync', {
    get: () => load && loadWhole,
    set: (loader) => { load = loader; },
  });
})(${JSON.stringify(files)}, ${JSON.stringify(companions)});
`;
}

/**
 * Expo puts all modules that at least two screens share into one file, and the first screen waits for it: with each
 * further screen the app would start later. This leaves in that file what the first screen needs, and divides the rest
 * into files that come with the screens that need them.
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

  const first = [];
  const later = [];
  for (const [id, users] of usersOf) {
    const { code } = shared.get(id);
    const isFirst = users.some(
      ({ metadata, originFilename }) => !metadata.isAsync || FIRST_SCREEN.test(originFilename),
    );
    if (isFirst) first.push(code);
    else later.push({ code, users: users.map(({ filename }) => `/${filename}`) });
  }

  const atStart = artifacts.filter(({ originFilename }) => FIRST_SIGNED_IN.test(originFilename));
  const companions = {};
  const added = groupByUsers(later, new Set(atStart.map(({ filename }) => `/${filename}`))).map(
    ({ users, codes }, index) => {
      const source = codes.join('\n');
      const filename = common.filename.replace(/__common-\w+/, `shared-${hashOf(source)}`);
      for (const user of users) (companions[user] ??= []).push(index);
      return { ...common, filename, source, metadata: { ...common.metadata, isAsync: true, modulePaths: [] } };
    },
  );

  const addresses = added.map(({ filename }) => `/${filename}`);
  const source = loaderWith(addresses, companions) + first.join('\n');
  const filename = common.filename.replace(/__common-\w+/, `__common-${hashOf(source)}`);
  const renamed = (name) => (name === common.filename ? filename : name);
  return [
    ...artifacts.map((artifact) => {
      if (artifact === common) return { ...common, filename, source };
      if (artifact.type !== 'js') return artifact;
      return { ...artifact, metadata: { ...artifact.metadata, requires: artifact.metadata.requires.map(renamed) } };
    }),
    ...added,
  ];
}
