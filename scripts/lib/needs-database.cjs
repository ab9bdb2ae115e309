/**
 * Runs once before the tests, which use a real database. npm goes on without its package where GitHub is blocked and nothing can compile
 * it, since the app itself does without: otherwise some hundred test files would fail with a missing module.
 */
module.exports = () => {
  try {
    const Sqlite = require('better-sqlite3');
    new Sqlite(':memory:').close();
  } catch {
    console.error(
      "\n✗ The tests need the package better-sqlite3, which npm couldn't install for this Node. Run npm ci where downloads from GitHub aren't blocked, or once Python and a C++ compiler are installed.",
    );
    process.exit(1);
  }
};
