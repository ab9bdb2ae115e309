// Jest gives a worker half a second to end, and then warns of a leak. A Node process that ends by itself first takes
// its whole heap apart, which after many test files takes longer; `process.exit` skips that. A real leak keeps this
// event from coming, and so is still reported.
//
// On a very busy machine the warning can still come without a leak: after this event, the system needs up to half a
// second to take back a worker's 500 MB.
process.once('beforeExit', () => process.exit());

// A worker whose Jest was ended would go on with its test, and a journey with its browser, for many minutes. A listener for
// "disconnect" would keep the event above from coming.
setInterval(() => process.connected === false && process.exit(), 1000).unref();
