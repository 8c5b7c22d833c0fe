// `npm run check`: what is worth running while writing. `npm run check -- src/core` runs the tests below src/core only.
import { checkTypes, lint, unitTests } from './checks.mjs';
import { forgetShell, main, step } from './tools.mjs';

forgetShell();
await main(async () => {
  await step('types', checkTypes);
  await step('lint and import rules', lint);
  await step('unit and component tests', () => unitTests(process.argv.slice(2)));
});
