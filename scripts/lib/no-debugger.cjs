// At its start, React Native's server downloads an app of 115 MB for the debugger. Chrome shows that too.
const shell = require('@react-native/debugger-shell');

shell.unstable_prepareDebuggerShell = () =>
  Promise.resolve({ code: 'platform_not_supported', humanReadableMessage: 'The debugger opens in Chrome.' });
