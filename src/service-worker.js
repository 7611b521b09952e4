/**
 * Lets the application open without a network. The application itself doesn't register it; another page can:
 * `navigator.serviceWorker.register('service-worker.js')`. The build fills in `version` and `startFiles`.
 */
const version = '';
const startFiles = [];

const cacheName = `own-files-${version}`;
/**
 * Bypasses the browser's own cache: it may hold files of the version before, which would then be kept with this one.
 */
const fetchOptions = { cache: 'reload' };
const scope = new URL('.', self.location.href).href;

/** Nothing that a dealership's server answers is kept: the next user of the phone could read it. */
function isOwnFile({ method, url }) {
  const path = url.startsWith(scope) ? url.slice(scope.length).split(/[?#]/)[0] : undefined;
  return method === 'GET' && /^$|^assets\/|^[^/]+\.(css|html|js|json)$/.test(path ?? '/');
}

async function answer(request) {
  const cache = await caches.open(cacheName);
  const kept = await cache.match(request, { ignoreSearch: true });
  if (kept) return kept;
  const reply = await fetch(request, fetchOptions);
  if (reply.ok) await cache.put(request, reply.clone());
  return reply;
}

async function deleteOlderCaches() {
  const names = await caches.keys();
  const old = names.filter((name) => name.startsWith('own-files-') && name !== cacheName);
  await Promise.all(old.map((name) => caches.delete(name)));
}

self.addEventListener('install', (event) =>
  event.waitUntil(
    caches
      .open(cacheName)
      .then((cache) => cache.addAll(startFiles.map((file) => new Request(file, fetchOptions)))),
  ),
);
self.addEventListener('activate', (event) => event.waitUntil(deleteOlderCaches()));
self.addEventListener('fetch', (event) => {
  if (isOwnFile(event.request)) event.respondWith(answer(event.request));
});
