import { defineConfig } from '@playwright/test';

const timezoneId = 'America/Sao_Paulo';
process.env.TZ = timezoneId; // the journeys count days as the phones do, also late in the evening

export default defineConfig({
  testDir: 'e2e',
  fullyParallel: true,
  workers: process.env.CI ? 4 : undefined,
  timeout: 150_000, // the longest journeys take a minute on a busy machine
  expect: { timeout: 15_000 }, // a busy machine takes its time to start the app
  use: {
    viewport: { width: 412, height: 892 },
    locale: 'pt-BR',
    timezoneId,
    screenshot: 'only-on-failure',
    launchOptions: {
      executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
      args: [
        '--disable-gpu',
        '--disable-background-networking',
        '--disable-component-update',
        '--disable-sync',
        '--no-first-run',
        '--use-fake-device-for-media-stream',
      ],
    },
  },
});
