/** From top to bottom. An import may only point down this list. */
const LAYERS = ['routes', 'start', 'features', 'components', 'shared', 'platform', 'config'];

/** The floors of features/ and shared/, from top to bottom. A folder imports from its own floor and from those below. */
const FEATURES = [
  ['fokus', 'profile'],
  ['beranda', 'sync-status'],
  ['app-update', 'aset-penyulang', 'buku-penyulang', 'galeri-foto', 'notifikasi', 'peringkat', 'rencana', 'ringkasan'],
  ['eksekusi', 'gangguan', 'inspeksi-gardu', 'kms-row', 'pemeliharaan-jtmr', 'penebangan-ekstra'],
  ['aset-gardu-request', 'pemeliharaan-gardu', 'pengukuran-gardu', 'penyeimbangan-gardu'],
  ['temuan'],
  ['aset-tiang', 'inspeksi-rutin'],
  ['aset-jtm', 'gardu', 'peralatan'],
  ['auth', 'work-order'],
];
const SHARED = [
  ['sync', 'laporan', 'form', 'dashboard', 'foto'],
  ['mutation-queue', 'foto-queue'],
  ['versi'],
  ['replica', 'master', 'offline', 'map', 'lokasi', 'wilayah', 'ocr'],
  ['auth', 'ui'],
  ['api', 'db', 'media', 'push', 'schemas'],
  ['util', 'geo', 'network', 'monitoring', 'secure'],
];

/** These import from a higher floor, as they did before features had floors. The list only gets shorter. */
const UPWARD = [
  'features/aset-jtm → features/aset-tiang',
  'features/aset-jtm → features/inspeksi-rutin',
  'features/beranda → features/fokus',
  'features/inspeksi-rutin → features/temuan',
  'features/temuan → features/fokus',
  'features/work-order → features/gardu',
  'features/work-order → features/temuan',
];

/** Where a fault is mended that lies in the lists above. */
const HERE = 'scripts/lint/import-rules.mjs';

/** Tests, their helpers, and the files that stand in for the phone in tests. */
const FOR_TESTS = /\.(test|node)\.tsx?$|^(src|server)\/testing\/|^src\/platform\/(.+\/)?test-[^/]+$/;

const layerOf = (file) => LAYERS.indexOf(/^src\/([^/]+)\//.exec(file)?.[1]);
const FLOORS = [
  ...FEATURES.map((names) => names.map((name) => `features/${name}`)),
  ...SHARED.map((names) => names.map((name) => `shared/${name}`)),
];
/** The folder that has a floor. */
const folderOf = (file) => /^src\/((?:features|shared)\/[^/]+)/.exec(file)?.[1];
const floorOf = (file) => FLOORS.findIndex((folders) => folders.includes(folderOf(file)));
const isAbove = (to, from) => to >= 0 && to < from;
const pairOf = ([from, to]) => `${folderOf(from)} → ${folderOf(to)}`;

function whyForbidden(from, to) {
  if (isAbove(layerOf(to), layerOf(from))) {
    return `${LAYERS[layerOf(from)]}/ stands below ${LAYERS[layerOf(to)]}/. Let the higher one register a function.`;
  }
  if (layerOf(from) === layerOf(to) && folderOf(from) !== folderOf(to) && /^src\/features\/[^/]+\/layar\//.test(to)) {
    return "Another feature's screen is reached by its address. Its pieces are imported from its bagian/.";
  }
  if (FOR_TESTS.test(from)) return null;
  if (FOR_TESTS.test(to)) return 'Only tests import this file.';
  if (from.startsWith('server/') !== to.startsWith('server/')) return 'The server and the app share no code.';
  if (isAbove(floorOf(to), floorOf(from)) && !UPWARD.includes(pairOf([from, to]))) {
    return [
      `${folderOf(from)} stands on a floor below ${folderOf(to)}. Move what both need to the lower one, or further down.`,
      'Or let the higher one register a function in start/.',
      `If ${folderOf(to)} needs nothing of ${folderOf(from)}, not even through others, change their floors in ${HERE}.`,
    ].join('\n    ');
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

function circlesOfFolders(imports) {
  const folders = new Map();
  const examples = new Map();
  for (const [from, to] of imports) {
    const [source, target] = [folderOf(from), folderOf(to)];
    // An import to a higher floor is reported by itself, and would close a great many circles.
    if (!source || !target || source === target || floorOf(from) !== floorOf(to) || FOR_TESTS.test(from)) continue;
    folders.set(source, (folders.get(source) ?? new Set()).add(target));
    examples.set(`${source} ${target}`, [from, to]);
  }
  return circlesIn(folders).map((circle) => {
    const steps = circle.map((folder, index) => examples.get(`${folder} ${circle[(index + 1) % circle.length]}`));
    return {
      files: steps.map(([from]) => from),
      message: [
        'Folders of one floor import each other. Move what both need to one of them, or further down:',
        ...steps.map((step) => step.join(' → ')),
      ].join('\n    '),
    };
  });
}

/** What the lists above say, and the tree doesn't, or the other way round. */
function outdatedLists(files, imports) {
  const homeless = new Set(files.filter((file) => folderOf(file) && floorOf(file) < 0).map(folderOf));
  const upward = imports
    .filter(([from, to]) => isAbove(floorOf(to), floorOf(from)) && !FOR_TESTS.test(from))
    .map(pairOf);
  return [
    ...[...homeless].map((folder) => ({
      files: files.filter((file) => folderOf(file) === folder),
      message: `${folder} is on no floor. Write it into ${HERE}, below all that import it and above what it imports.`,
    })),
    ...UPWARD.filter((pair) => !upward.includes(pair)).map((pair) => ({
      files: [`src/${pair.split(' ')[0]}`],
      message: `${pair}: no import points up there any more. Take the pair off the list in ${HERE}.`,
    })),
  ];
}

/** What is wrong with a map from each file to the files that it imports. A fault names the files that cause it. */
export function importFaults(graph) {
  const imports = [...graph].flatMap(([from, targets]) => targets.map((to) => [from, to]));
  const forbidden = imports.flatMap(([from, to]) => {
    const reason = whyForbidden(from, to);
    return reason ? [{ files: [from], message: `${from} → ${to}\n    ${reason}` }] : [];
  });
  const circles = circlesIn(graph).map((files) => ({
    files,
    message: ['Files import each other:', ...files].join('\n    '),
  }));
  return [...forbidden, ...outdatedLists([...graph.keys()], imports), ...circles, ...circlesOfFolders(imports)];
}
