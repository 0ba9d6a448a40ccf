import { createServer } from 'node:net';
import { defineConfig } from '@playwright/test';
import { findChromium } from './scripts/chromium.mjs';

function findPort() {
  return new Promise<string>(resolve => {
    const server = createServer();
    server.listen(0, () => {
      const { port } = server.address() as { port: number };
      server.close(() => resolve(String(port)));
    });
  });
}

/** Free ones, known to the workers too, so that the journeys can run beside any other server. */
process.env.JOURNEYS_PORTS ??= [await findPort(), await findPort()].join();
const PORTS = process.env.JOURNEYS_PORTS.split(',').map(Number);
/** Each worker has a stand-in of its own, with its day. */
const ownPort = PORTS[Number(process.env.TEST_PARALLEL_INDEX ?? 0)];

const MORNING_HOUR = 10;
const HOURS_PER_DAY = 24;

/** A working day needs its hours: wherever and whenever the journeys run, they begin in the morning. */
function morningZone() {
  const ahead = (MORNING_HOUR - new Date().getUTCHours() + HOURS_PER_DAY) % HOURS_PER_DAY;
  const offset = ahead > HOURS_PER_DAY / 2 ? ahead - HOURS_PER_DAY : ahead;
  return `Etc/GMT${offset > 0 ? '-' : '+'}${Math.abs(offset)}`; // these names count westwards
}

/** Journeys through the built client, each against the stand-in web service as it was seeded. */
export default defineConfig({
  testDir: 'tests',
  outputDir: 'test-results',
  workers: PORTS.length,
  timeout: 30_000,
  retries: 1, // its trace tells whether a browser has died on a busy machine, or two things have raced
  failOnFlakyTests: true,
  reporter: 'list',
  use: {
    baseURL: `http://localhost:${ownPort}`,
    viewport: { width: 390, height: 844 },
    locale: 'en-US',
    timezoneId: morningZone(),
    trace: 'retain-on-failure',
    launchOptions: { executablePath: findChromium() },
  },
  webServer: PORTS.map(port => ({
    command: `npx vite preview --port ${port} --strictPort --bypass-lock`,
    port,
    env: { DEMO_PASSWORD: 'journey' },
    reuseExistingServer: false,
  })),
});
