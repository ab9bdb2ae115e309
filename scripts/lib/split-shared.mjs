import { createHash } from 'node:crypto';

/** What a person without a session sees first. */
const FIRST_SCREEN = /^src\/routes\/(_layout|\(auth\)\/.*)\.tsx$/;

/** A shared library from this size on is worth a file of its own; the small ones go together. */
const OWN_FILE_BYTES = 40_000;

const MODULE = /^__d\([^]*[},](\d+),([[{][^]*[\]}])\);$/;

/** Modules by id: their code, and the ids of those that they need at once. */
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

/** Has the app's loader fetch, with each file, the shared ones that it needs. Runs before the loader is there. */
function loaderWith(companions) {
  return `(function(companions){
  let load;
  Object.defineProperty(globalThis, '__loadBundleAsync', {
    get: () => load && ((file) => Promise.all([...(companions[file] ?? []), file].map(load))),
    set: (loader) => { load = loader; },
  });
})(${JSON.stringify(companions)});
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

  const screens = artifacts.filter(({ type, metadata }) => type === 'js' && metadata.isAsync);
  const usersOf = new Map([...shared.keys()].map((id) => [id, []]));
  for (const screen of screens) {
    for (const id of sharedNeedsOf(modulesIn(screen.source), shared)) usersOf.get(id).push(screen);
  }

  const first = [];
  const groups = new Map();
  for (const [id, users] of usersOf) {
    const { code } = shared.get(id);
    const key = users.map(({ filename }) => filename).join();
    if (users.some(({ originFilename }) => FIRST_SCREEN.test(originFilename))) first.push(code);
    else if (groups.has(key)) groups.get(key).codes.push(code);
    else groups.set(key, { users, codes: [code] });
  }

  const small = { users: new Set(), codes: [] };
  const files = [small];
  for (const { users, codes } of groups.values()) {
    if (codes.join('').length >= OWN_FILE_BYTES) {
      files.push({ users, codes });
      continue;
    }
    users.forEach((user) => small.users.add(user));
    small.codes.push(...codes);
  }

  const companions = {};
  const added = files
    .filter(({ codes }) => codes.length > 0)
    .map(({ users, codes }) => {
      const source = codes.join('\n');
      const filename = common.filename.replace(/__common-\w+/, `shared-${hashOf(source)}`);
      for (const user of users) (companions[`/${user.filename}`] ??= []).push(`/${filename}`);
      return { ...common, filename, source, metadata: { ...common.metadata, isAsync: true, modulePaths: [] } };
    });

  const source = loaderWith(companions) + first.join('\n');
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
