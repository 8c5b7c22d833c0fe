// `npm test`: everything, in the order in which a failure is cheapest to learn of.
import { checkAndroidParts } from './build.mjs';
import { checkTypes, lint, playJourneys, playOnPhone, unitTests } from './checks.mjs';
import { forgetShell, main, step } from './tools.mjs';

forgetShell();
await main(async () => {
  await step('types', checkTypes);
  await step('lint and import rules', lint);
  await step('unit and component tests', () => unitTests());
  await step('Android bundle and manifest', checkAndroidParts);
  await step("journeys on the phone's bundle", () => playOnPhone());
  await step('journeys in Chromium', () => playJourneys());
  console.log(
    'Passed: types, lint, import rules, unit and component tests, Android bundle, browser version, journeys on both.',
  );
});
