import { defineConfig, type Plugin } from 'vite';
import { createBackend } from './backend/server.ts';

/** Answers the web service's requests in the same process and under the same address as the client. */
function backend(): Plugin {
  const mount = async ({ middlewares }: { middlewares: import('vite').Connect.Server }) => {
    const { handles, handle } = await createBackend();
    middlewares.use((request, response, next) => (handles(request.url ?? '') ? handle(request, response) : next()));
  };
  return { name: 'backend', configureServer: mount, configurePreviewServer: mount };
}

export default defineConfig({
  base: './',
  plugins: [backend()],
  build: { target: 'es2023', assetsInlineLimit: 0 },
});
