/** From top to bottom. An import may only point down this list. */
const LAYERS = ['routes', 'start', 'features', 'components', 'shared', 'platform', 'config'];

/** The floors of shared/, from top to bottom. A folder imports from its own floor and from those below. */
const FLOORS = [
  ['sync', 'laporan', 'form', 'dashboard', 'foto'],
  ['mutation-queue', 'foto-queue'],
  ['versi'],
  ['replica', 'master', 'offline', 'map', 'lokasi', 'wilayah', 'ocr'],
  ['auth', 'ui'],
  ['api', 'db', 'media', 'push', 'schemas'],
  ['util', 'geo', 'network', 'monitoring', 'secure'],
];

/** Tests, their helpers, and the files that stand in for the phone in tests. */
const FOR_TESTS = /\.(test|node)\.tsx?$|^(src|server)\/testing\/|^src\/platform\/(.+\/)?test-[^/]+$/;

const layerOf = (file) => LAYERS.indexOf(/^src\/([^/]+)\//.exec(file)?.[1]);
const sharedFolderOf = (file) => /^src\/shared\/([^/]+)/.exec(file)?.[1];
const floorOf = (file) => FLOORS.findIndex((folders) => folders.includes(sharedFolderOf(file)));
const featureOf = (file) => /^src\/features\/([^/]+)\//.exec(file)?.[1];
const isAbove = (to, from) => to >= 0 && to < from;

function whyForbidden(from, to) {
  if (isAbove(layerOf(to), layerOf(from))) {
    return `${LAYERS[layerOf(from)]}/ stands below ${LAYERS[layerOf(to)]}/. Let the higher one register a function.`;
  }
  if (featureOf(from) && featureOf(to) !== featureOf(from) && /^src\/features\/[^/]+\/layar\//.test(to)) {
    return "Another feature's screen is reached by its address. Its pieces are imported from its bagian/.";
  }
  if (FOR_TESTS.test(from)) return null;
  if (FOR_TESTS.test(to)) return 'Only tests import this file.';
  if (from.startsWith('server/') !== to.startsWith('server/')) return 'The server and the app share no code.';
  if (isAbove(floorOf(to), floorOf(from))) {
    return `shared/${sharedFolderOf(from)} stands on a floor below shared/${sharedFolderOf(to)}.`;
  }
  return null;
}

/** One circle for each edge that closes one, as the list of its members. */
function circlesIn(graph) {
  const circles = [];
  const done = new Set();
  const trail = [];
  function walk(node) {
    if (done.has(node)) return;
    if (trail.includes(node)) return void circles.push(trail.slice(trail.indexOf(node)));
    trail.push(node);
    for (const next of graph.get(node) ?? []) walk(next);
    trail.pop();
    done.add(node);
  }
  for (const node of graph.keys()) walk(node);
  return circles;
}

function circlesOfSharedFolders(imports) {
  const folders = new Map();
  const examples = new Map();
  for (const [from, to] of imports) {
    const [source, target] = [sharedFolderOf(from), sharedFolderOf(to)];
    // An import to a higher floor is reported by itself, and would close a great many circles.
    if (!source || !target || source === target || floorOf(from) !== floorOf(to) || FOR_TESTS.test(from)) continue;
    folders.set(source, (folders.get(source) ?? new Set()).add(target));
    examples.set(`${source} ${target}`, [from, to]);
  }
  return circlesIn(folders).map((circle) => {
    const steps = circle.map((folder, index) => examples.get(`${folder} ${circle[(index + 1) % circle.length]}`));
    return {
      files: steps.map(([from]) => from),
      message: ['Folders of shared/ import each other:', ...steps.map((step) => step.join(' → '))].join('\n    '),
    };
  });
}

/** What is wrong with a map from each file to the files that it imports. A fault names the files that cause it. */
export function importFaults(graph) {
  const imports = [...graph].flatMap(([from, targets]) => targets.map((to) => [from, to]));
  const forbidden = imports.flatMap(([from, to]) => {
    const reason = whyForbidden(from, to);
    return reason ? [{ files: [from], message: `${from} → ${to}\n    ${reason}` }] : [];
  });
  const homeless = [...graph.keys()]
    .filter((file) => sharedFolderOf(file) && floorOf(file) < 0)
    .map((file) => ({ files: [file], message: `${file} is on no floor of shared/ (scripts/lint/import-rules.mjs).` }));
  const circles = circlesIn(graph).map((files) => ({
    files,
    message: ['Files import each other:', ...files].join('\n    '),
  }));
  return [...forbidden, ...homeless, ...circles, ...circlesOfSharedFolders(imports)];
}
