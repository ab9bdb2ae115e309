// Keeps the built app on the phone, so that it opens without a network. The build puts FILES before this text: the
// address of each built file with the hash of its content.

// The addresses of map tiles begin with their zoom.
const SERVER_PATHS = /^\/(api|foto|tiles|\d+|ArcGIS|vendor|sync|__uji)(\/|$)/;

// All versions share one store, in which the key of a file names its content. So an update fetches only what changed,
// and the version that open pages were loaded with stays whole until the last of them is gone.
const keyOf = (files, address) => `${location.origin}${address}?${files[address]}`;
const openStore = () => caches.open('aplikasi');

// Lists of files lie there too: of the version that was fetched last, of the one that pages get already, and of the one
// that an open page may still run.
const FETCHED = `${location.origin}/?versi=diambil`;
const IN_USE = `${location.origin}/?versi=dipakai`;
const BEFORE = `${location.origin}/?versi=sebelumnya`;

async function storeFiles() {
  const store = await openStore();
  const stored = new Set((await store.keys()).map(({ url }) => url));
  const missing = Object.keys(FILES).filter((address) => !stored.has(keyOf(FILES, address)));
  await Promise.all(
    missing.map(async (address) => {
      // The hash refuses a file of another build, for instance while the server is being updated.
      const load = (cache) => fetch(address, { integrity: FILES[address], cache });
      // Few web servers say how long a file holds. The browser may then go on with the old one for days.
      const response = await load('default').catch(() => load('reload'));
      if (!response.ok) throw new Error(`${address}: ${response.status}`);
      await store.put(keyOf(FILES, address), response);
    }),
  );
  await store.put(FETCHED, Response.json(FILES));
}

async function takeOver() {
  const store = await openStore();
  const before = await store.match(BEFORE);
  const versions = before ? [FILES, await before.json()] : [FILES];
  const needed = new Set([
    FETCHED,
    ...versions.flatMap((files) => Object.keys(files).map((address) => keyOf(files, address))),
  ]);
  const outdated = (await store.keys()).filter(({ url }) => !needed.has(url));
  await Promise.all(outdated.map((key) => store.delete(key)));
  await clients.claim();
}

/** Those of this version, unless a page was started with the next one. */
let filesInUse = null;

async function readFilesInUse(store) {
  const list = await store.match(IN_USE);
  return list ? list.json() : FILES;
}

/**
 * Reloading the only open page starts the new version too; by themselves browsers keep the old one for it. A second page
 * that is just being opened looks the same, so the files of the first one stay. The new version's own worker may take
 * minutes to replace this one, so nobody waits for it.
 */
async function startNewVersion(store) {
  if (!registration.waiting || (await clients.matchAll({ type: 'window' })).length > 1) return;
  const list = await store.match(FETCHED);
  // Browsers may empty the store.
  if (!list) return;
  await store.put(BEFORE, Response.json(FILES));
  await store.put(IN_USE, list.clone());
  filesInUse = await list.json();
  registration.waiting.postMessage('take over');
}

async function answer(request) {
  const store = await openStore();
  if (request.mode === 'navigate') await startNewVersion(store);
  filesInUse ??= await readFilesInUse(store);
  const { pathname } = new URL(request.url);
  const address = request.mode === 'navigate' && !filesInUse[pathname] ? '/' : pathname;
  const stored = filesInUse[address]
    ? await store.match(keyOf(filesInUse, address))
    : await store.match(`${location.origin}${address}`, { ignoreSearch: true });
  return stored || fetch(request);
}

addEventListener('install', (event) => event.waitUntil(storeFiles()));
addEventListener('activate', (event) => event.waitUntil(takeOver()));
addEventListener('message', () => skipWaiting());
addEventListener('fetch', (event) => {
  const { method, url } = event.request;
  const { origin, pathname } = new URL(url);
  if (method !== 'GET' || origin !== location.origin || SERVER_PATHS.test(pathname)) return;
  event.respondWith(answer(event.request));
});
