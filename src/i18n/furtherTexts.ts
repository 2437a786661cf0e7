import i18next from 'i18next';

/** All German and English texts. */
const catalogs = import.meta.glob<object>('../locales/{de,en}/*.json', { eager: true, import: 'default' });

for (const [path, catalog] of Object.entries(catalogs)) {
  const [code = '', namespace = ''] = path.replace('../locales/', '').replace('.json', '').split('/');
  i18next.addResourceBundle(code, namespace, catalog);
}
