const { relative } = require('node:path');

/** Names what failed once more at the very end: what a screen looked like then takes hundreds of lines. */
module.exports = class {
  onRunComplete(_, { testResults: files }) {
    for (const { testFilePath, testResults: tests, numFailingTests, failureMessage } of files) {
      if (!failureMessage) continue;
      const names = tests.filter(({ status }) => status === 'failed').map(({ fullName }) => fullName);
      console.error(`✗ ${relative('', testFilePath)}: ${numFailingTests ? names.join('\n  ') : 'could not be run'}`);
    }
  }
};
