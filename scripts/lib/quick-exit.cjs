// Jest waits only so long for a worker's end (`END_MS` in jest-runner.cjs), and then warns of a leak. A Node process that ends by
// itself first takes its whole heap apart, which after many test files takes longer; `process.exit` skips that. A real leak keeps this
// event from coming, and so is still reported.
process.once('beforeExit', () => process.exit());

// A worker whose Jest was ended would go on with its test, and a journey with its browser, for many minutes. A listener for
// "disconnect" would keep the event above from coming.
setInterval(() => process.connected === false && process.exit(), 1000).unref();
