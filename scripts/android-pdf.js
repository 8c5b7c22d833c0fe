// Puts the library that draws PDFs among the app's assets, where the page that shows a PDF finds it.
const { cpSync } = require('node:fs');
const { basename, dirname, join } = require('node:path');
const { withDangerousMod } = require('expo/config-plugins');

// The modern build needs a newer web view than many phones have.
const PARTS = [
  'legacy/build/pdf.min.mjs',
  'legacy/build/pdf.worker.min.mjs',
  'cmaps',
  'standard_fonts',
  'wasm',
  'iccs',
];
/** What only web views without WebAssembly, or documents with scripts, would ask for. */
const NEVER_USED = /nowasm_fallback|quickjs/;

function copyPdfLibrary(folder) {
  const library = dirname(require.resolve('pdfjs-dist/package.json'));
  for (const part of PARTS) {
    const filter = (name) => !NEVER_USED.test(name);
    cpSync(join(library, part), join(folder, basename(part)), { recursive: true, filter });
  }
}

module.exports = (config) =>
  withDangerousMod(config, [
    'android',
    (project) => {
      copyPdfLibrary(join(project.modRequest.platformProjectRoot, 'app/src/main/assets/pdf'));
      return project;
    },
  ]);
module.exports.copyPdfLibrary = copyPdfLibrary;
