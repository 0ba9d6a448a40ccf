import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import manifest from './package.json' with { type: 'json' };
import { findChromium } from './scripts/chromium.mjs';

/** Used by the phone's shell alone, or loaded by their own rules. */
const NOT_BUNDLED = /^@capacitor\/(android|ios)|^@tesseract|^tesseract\.js-core|^lucide-static/;

export default defineConfig({
  // A dependency first met while tests run would reload them, and the run hangs.
  optimizeDeps: {
    include: [
      ...Object.keys(manifest.dependencies).filter(name => !NOT_BUNDLED.test(name)),
      'lit-html/async-directive.js',
      'lit-html/directive.js',
      'lit-html/directives/class-map.js',
      'lit-html/directives/guard.js',
      'lit-html/directives/live.js',
      'lit-html/directives/repeat.js',
      'lit-html/directives/unsafe-html.js',
      'dayjs/plugin/customParseFormat',
      'dayjs/locale/fr',
      'dayjs/locale/es',
      'zxing-wasm/reader',
    ],
  },
  test: {
    maxWorkers: 4, // each opens a browser page of its own
    onConsoleLog: text => !text.startsWith('Lit is in dev mode'),
    projects: [
      {
        extends: true,
        test: {
          name: 'client',
          include: ['src/**/*.test.ts'],
          setupFiles: ['scripts/own-database.ts'],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            instances: [{ browser: 'chromium' }],
            provider: playwright({
              launchOptions: { executablePath: findChromium() },
              contextOptions: {
                timezoneId: 'America/Chicago', // clocks change there, which rules of time must stand
                // With credentials, requests are intercepted from the page's first one. Turned on by a test file's
                // first mock, interception can begin a moment late, and the real module is loaded.
                httpCredentials: { username: '', password: '' },
              },
            }),
          },
        },
      },
      { test: { name: 'backend', include: ['backend/**/*.test.ts'] } },
    ],
  },
});
