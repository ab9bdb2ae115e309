// Jest gives a worker half a second to end, and then warns of a leak. A Node process that ends by itself first takes
// its whole heap apart, which after many test files takes longer; `process.exit` skips that. A real leak keeps this
// event from coming, and so is still reported.
process.once('beforeExit', () => process.exit());
