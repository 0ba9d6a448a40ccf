import { type Connect, defineConfig, type Plugin, type PreviewServer, type ViteDevServer } from 'vite';
import { createBackend, demoUsers } from './backend/server.ts';

/** Answers the web service's requests in the same process and under the same address as the client. */
async function mountBackend(middlewares: Connect.Server) {
  const { handles, handle } = await createBackend();
  middlewares.use((request, response, next) => (handles(request.url ?? '') ? handle(request, response) : next()));
}

function tellHowToTry(server: ViteDevServer | PreviewServer) {
  const printUrls = server.printUrls.bind(server);
  server.printUrls = () => {
    printUrls();
    console.log(['  As on a phone: add ?device=phone to the address.', ...demoUsers()].join('\n  '));
  };
}

function backend(): Plugin {
  const mount = async (server: ViteDevServer | PreviewServer) => {
    tellHowToTry(server);
    await mountBackend(server.middlewares);
  };
  return { name: 'backend', configureServer: mount, configurePreviewServer: mount };
}

/** What a page may load and run; the web service of a phone's build lives elsewhere. */
const CONTENT_POLICY = [
  "default-src 'self'",
  "script-src 'self' 'wasm-unsafe-eval'",
  "worker-src 'self' blob:",
  "style-src 'self' 'unsafe-inline'",
  'img-src * blob: data:',
  'connect-src * blob: data:',
  'frame-src *',
  "object-src 'none'",
  "base-uri 'none'",
  "form-action 'self'",
].join('; ');

const contentPolicy: Plugin = {
  name: 'content-policy',
  apply: 'build',
  transformIndexHtml: () => [
    {
      tag: 'meta',
      attrs: { 'http-equiv': 'Content-Security-Policy', content: CONTENT_POLICY },
      injectTo: 'head-prepend',
    },
  ],
};

export default defineConfig({
  base: './',
  plugins: [backend(), contentPolicy],
  build: { target: 'es2023', assetsInlineLimit: 0, license: { fileName: 'licenses.md' } },
});
