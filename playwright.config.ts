import { availableParallelism } from 'node:os';
import { defineConfig } from '@playwright/test';

const WAIT_MS = 30_000;

export default defineConfig({
  testMatch: '*.journey.ts',
  projects: [
    { name: 'browser', testDir: 'journeys' },
    { name: 'phone', testDir: 'phone' },
  ],
  outputDir: 'build/journeys',
  fullyParallel: true,
  // A share in per cent would count the machine's processors, of which a container may have a few only.
  workers: Number(process.env.WORKERS ?? Math.ceil(availableParallelism() * 0.75)),
  // Whoever breaks the start of the app need not wait for every journey to fail.
  maxFailures: 10,
  reporter: 'list',
  // Long enough for a machine that is busy with other things as well: nothing here measures speed.
  timeout: 180_000,
  expect: { timeout: WAIT_MS },
  use: {
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    hasTouch: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    actionTimeout: WAIT_MS,
    screenshot: 'only-on-failure',
    launchOptions: {
      executablePath: process.env.HEADLESS_SHELL || process.env.CHROMIUM,
      args: ['--disable-background-networking', '--disable-component-update', '--disable-quic'],
    },
  },
});
