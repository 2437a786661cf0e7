// The least that a page with screens, addresses, a database and texts weighs: these libraries, each in use, and nothing else.
import Dexie from 'dexie';
import { useLiveQuery } from 'dexie-react-hooks';
import i18next from 'i18next';
import { createElement, StrictMode, Suspense } from 'react';
import { createRoot } from 'react-dom/client';
import { initReactI18next, useTranslation } from 'react-i18next';
import { BrowserRouter, Link, Navigate, Outlet, Route, Routes, useLocation, useParams, useSearchParams } from 'react-router';

const db = new Dexie('floor');
db.version(1).stores({ rows: '++id' });

function Page() {
  const { t } = useTranslation();
  const rows = useLiveQuery(() => db.table('rows').toArray()) ?? [];
  const shown = [useLocation().pathname, useParams().id, useSearchParams()[0].get('id'), rows.length];
  return createElement(Link, { to: '/' }, t('page'), shown.join());
}

const route = (/** @type {object} */ props, /** @type {React.ReactNode[]} */ ...children) =>
  createElement(Route, props, ...children);
const pages = route(
  { element: createElement(Outlet) },
  route({ path: '/', element: createElement(Page) }),
  route({ path: '/old', element: createElement(Navigate, { to: '/' }) }),
);
i18next.use(initReactI18next).init({ lng: 'en', resources: { en: { translation: { page: 'Page' } } } });
createRoot(document.body).render(
  createElement(
    StrictMode,
    null,
    createElement(BrowserRouter, null, createElement(Suspense, null, createElement(Routes, null, pages))),
  ),
);
