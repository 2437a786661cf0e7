/** Where the catalogs of all languages but German and English lie, by their path in the source. */
export const catalogUrls = import.meta.glob<string>(['../locales/*/*.json', '!../locales/{de,en}/*.json'], {
  eager: true,
  query: '?url&no-inline',
  import: 'default',
});
