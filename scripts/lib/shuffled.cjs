// With SHUFFLE=0.7, most file operations and requests take some milliseconds longer, as on a busy machine. A test that is red then
// counts on an order that nothing keeps, and is red by chance for others too. Or the app does, which is worse.
const files = require('node:fs/promises');
const http = require('node:http');
const { setTimeout: pause } = require('node:timers/promises');

const SHARE = Number(process.env.SHUFFLE ?? 0);
const MOST_MS = 30;

const delay = async () => void (Math.random() < SHARE && (await pause(Math.random() * MOST_MS)));

// These modules belong to the process, which runs many test files.
if (SHARE > 0 && !files.isShuffled) {
  files.isShuffled = true;
  for (const name of ['readFile', 'writeFile', 'copyFile', 'rename', 'mkdir']) {
    const work = files[name];
    files[name] = (...values) => work(...values).finally(delay);
  }
  const { createServer } = http;
  http.createServer = (answer) => createServer((...request) => void delay().then(() => answer(...request)));
}
