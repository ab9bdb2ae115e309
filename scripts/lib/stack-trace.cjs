/**
 * Stands in the place of `stacktrace-js`, with which jest-expo looks for its mocks. That one loses the parentheses in the name of
 * a folder, such as "dorirur (1)" for a second download.
 */
exports.getSync = () => new Error().stack.match(/(\/|\w:\\).*(?=:\d+:\d+)/g).map((fileName) => ({ fileName }));
