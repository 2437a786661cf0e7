import i18next from 'i18next';

/** The German and English texts that the home page doesn't show. */
const catalogs = import.meta.glob<object>(['../locales/{de,en}/*.json', '!../locales/{de,en}/{common,session}.json'], {
  eager: true,
  import: 'default',
});

for (const [path, catalog] of Object.entries(catalogs)) {
  const [code = '', namespace = ''] = path.replace('../locales/', '').replace('.json', '').split('/');
  i18next.addResourceBundle(code, namespace, catalog);
}
