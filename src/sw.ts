import { clientsClaim } from 'workbox-core';
import { ExpirationPlugin } from 'workbox-expiration';
import {
  addPlugins,
  cleanupOutdatedCaches,
  createHandlerBoundToURL,
  type PrecacheEntry,
  precacheAndRoute,
} from 'workbox-precaching';
import { NavigationRoute, registerRoute } from 'workbox-routing';
import { CacheFirst } from 'workbox-strategies';

declare const self: { __WB_MANIFEST: PrecacheEntry[]; skipWaiting: () => Promise<void> };

void self.skipWaiting();
clientsClaim();

// Some servers answer with a page for a file that they lack, as in the middle of an update.
function fits(request: Request, response: Response): boolean {
  const isPage = response.headers.get('Content-Type')?.startsWith('text/html') ?? false;
  return response.ok && isPage === new URL(request.url).pathname.endsWith('.html');
}

addPlugins([
  {
    // The browser may have kept that from an earlier try.
    fetchDidSucceed: async ({ request, response }) => (fits(request, response) ? response : fetch(request, { cache: 'reload' })),
    // Kept here, it would stand in the file's place for good. Refused, the copy of before stays until all of the new one can be had.
    cacheWillUpdate: async ({ request, response }) => (fits(request, response) ? response : null),
  },
]);

// The build puts the list of its files here.
precacheAndRoute(self.__WB_MANIFEST);
cleanupOutdatedCaches();

registerRoute(new NavigationRoute(createHandlerBoundToURL('index.html')));

registerRoute(
  /locales\/.*\.json/,
  new CacheFirst({
    cacheName: 'i18n-translations',
    plugins: [new ExpirationPlugin({ maxEntries: 350, maxAgeSeconds: 30 * 24 * 60 * 60 })],
  }),
  'GET',
);
