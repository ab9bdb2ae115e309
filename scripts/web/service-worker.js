// Keeps the built app on the phone, so that it opens without a network. The build puts FILES before this text: the
// address of each built file with the hash of its content.

const SERVER_PATHS = /^\/(api|foto|tiles|sync|__uji)(\/|$)/;

// All versions share one store, in which the key of a file names its content. So an update fetches only what changed,
// and the version that open pages were loaded with stays whole until the last of them is gone.
const keyOf = (address) => `${location.origin}${address}?${FILES[address]}`;
const openStore = () => caches.open('aplikasi');

async function storeFiles() {
  const store = await openStore();
  const stored = new Set((await store.keys()).map(({ url }) => url));
  const missing = Object.keys(FILES).filter((address) => !stored.has(keyOf(address)));
  await Promise.all(
    missing.map(async (address) => {
      // The hash refuses a file of another build, for instance while the server is being updated.
      const response = await fetch(address, { integrity: FILES[address] });
      if (!response.ok) throw new Error(`${address}: ${response.status}`);
      await store.put(keyOf(address), response);
    }),
  );
}

async function takeOver() {
  const store = await openStore();
  const current = new Set(Object.keys(FILES).map(keyOf));
  const outdated = (await store.keys()).filter(({ url }) => !current.has(url));
  await Promise.all(outdated.map((key) => store.delete(key)));
  await clients.claim();
}

/** Reloading the only open page starts the new version too; by themselves browsers keep the old one for it. */
async function isStartOfNewVersion(request) {
  if (request.mode !== 'navigate' || !registration.waiting) return false;
  return (await clients.matchAll({ type: 'window' })).length < 2;
}

// Has the new version take over, and loads again only when it has: a page that asks in between may wait for ever.
const CHANGE_OF_VERSION = `<!doctype html><body style="background:#001a3d"><script>
  navigator.serviceWorker.oncontrollerchange = () => location.reload();
  navigator.serviceWorker.getRegistration().then(({ waiting }) => {
    if (waiting) waiting.postMessage('take over');
    else location.reload();
  });
</script>`;

async function answer(request, address) {
  if (await isStartOfNewVersion(request)) {
    return new Response(CHANGE_OF_VERSION, { headers: { 'Content-Type': 'text/html' } });
  }
  const store = await openStore();
  return (await store.match(keyOf(address))) ?? fetch(request);
}

addEventListener('install', (event) => event.waitUntil(storeFiles()));
addEventListener('activate', (event) => event.waitUntil(takeOver()));
addEventListener('message', () => skipWaiting());
addEventListener('fetch', (event) => {
  const { method, mode, url } = event.request;
  const { origin, pathname } = new URL(url);
  if (method !== 'GET' || origin !== location.origin || SERVER_PATHS.test(pathname)) return;
  const address = mode === 'navigate' && !FILES[pathname] ? '/' : pathname;
  if (FILES[address]) event.respondWith(answer(event.request, address));
});
