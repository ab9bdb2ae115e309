/** Stands in the place of a package that a library loads for parts which the app doesn't use. */
module.exports = new Proxy({}, { get: (_, name) => (name === '__esModule' ? true : () => null) });
