/**
 * The first file of the page loads the application. With this the browser asks for that at once, not when the first file
 * has arrived.
 * @returns {import('vite').Plugin}
 */
export function preloadApplication() {
  let base = '/';
  return {
    name: 'preload-application',
    apply: 'build',
    configResolved(config) {
      base = config.base;
    },
    transformIndexHtml(_, { bundle, chunk }) {
      const link = (/** @type {string} */ file, /** @type {Record<string, string>} */ attrs) =>
        /** @type {const} */ ({ tag: 'link', attrs: { ...attrs, crossorigin: true, href: base + file }, injectTo: 'head' });
      return (chunk?.dynamicImports ?? []).flatMap((file) => {
        const application = bundle?.[file];
        const styles = application?.type === 'chunk' ? [...(application.viteMetadata?.importedCss ?? [])] : [];
        return [link(file, { rel: 'modulepreload' }), ...styles.map((style) => link(style, { rel: 'preload', as: 'style' }))];
      });
    },
  };
}
