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

export default defineConfig({
  base: './',
  plugins: [backend()],
  build: { target: 'es2023', assetsInlineLimit: 0 },
});
