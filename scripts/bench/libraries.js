// The least that an application with screens, addresses, a database and texts weighs: these four libraries, in use.
import Dexie from 'dexie';
import { useLiveQuery } from 'dexie-react-hooks';
import i18next from 'i18next';
import { createElement, StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { initReactI18next, useTranslation } from 'react-i18next';
import { BrowserRouter, Link, Navigate, Outlet, Route, Routes, useParams, useSearchParams } from 'react-router';

const db = new Dexie('floor');
db.version(1).stores({ rows: '++id' });

function Page() {
  const { t } = useTranslation();
  // The live query gives undefined until its first read is done, so the empty list lets the link
  // be drawn at once with a count of 0.
  const rows = useLiveQuery(() => db.table('rows').toArray()) ?? [];
  // No route here has an id parameter, and without a query string the last value is null; React
  // draws neither, so the link reads "Page0" while the table is empty.
  return createElement(Link, { to: '/' }, t('page'), rows.length, useParams().id, useSearchParams()[0].get('id'));
}

const page = createElement(Route, { path: '/', element: createElement(Page) });
const redirect = createElement(Route, { path: '/old', element: createElement(Navigate, { to: '/' }) });
const routes = createElement(Routes, null, createElement(Route, { element: createElement(Outlet) }, page, redirect));
// Comes before the render, since useTranslation in Page relies on the instance that
// initReactI18next registers.
i18next.use(initReactI18next).init({ lng: 'en', resources: { en: { translation: { page: 'Page' } } } });
createRoot(document.body).render(createElement(StrictMode, null, createElement(BrowserRouter, null, routes)));
