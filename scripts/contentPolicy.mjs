import { createHash } from 'node:crypto';

/**
 * Writes the content security policy into the built page. Each inline script is allowed by the hash of its text, so
 * the policy follows every change of it; in development there is none, since the development server needs more.
 * @returns {import('vite').Plugin}
 */
export function contentPolicy() {
  return {
    name: 'content-policy',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      handler(html) {
        const inline = [...html.matchAll(/<script>([\s\S]*?)<\/script>/g)].map(
          ([, code = '']) => `'sha256-${createHash('sha256').update(code).digest('base64')}'`,
        );
        const policy = [
          "default-src 'self'",
          ["script-src 'self'", ...inline].join(' '),
          "style-src 'self' 'unsafe-inline'",
          "connect-src 'self'",
          "img-src 'self' data: blob:",
          "font-src 'self'",
        ].join('; ');
        return html.replace(
          '<meta charset="UTF-8" />',
          `$&\n    <meta http-equiv="Content-Security-Policy" content="${policy}" />`,
        );
      },
    },
  };
}
