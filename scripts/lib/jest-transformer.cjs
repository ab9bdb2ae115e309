const { readFileSync } = require('node:fs');
const { createHash } = require('node:crypto');

const babelJest = require('babel-jest').default;
const esbuild = require('esbuild');

/** React Native's own packages are written in Flow. Its animations and `jest.mock` need plugins of Babel. */
const FOR_BABEL_BY_PATH = /[\\/]node_modules[\\/](@react-native|react-native)[\\/]/;
const FOR_BABEL_BY_CONTENT = /\bjest\.(un)?mock\(|worklet|react-native-(reanimated|gesture-handler)|@flow\b/;

/** For a browser, Babel leads each of these imports to the one file of react-native-web that it needs. */
const IMPORTS_REACT_NATIVE = /['"]react-native['"]/;

/**
 * esbuild hands over a copy of each module that is imported or exported. That takes time in files with many imports, and
 * a test's spy on a module would change only the test's own copy. As Babel does, these hand over the module itself.
 */
const HELPERS = [
  [
    /^var __toESM = [\s\S]*?\n\)\);$/m,
    'var __toESM = (mod) => mod && mod.__esModule ? mod : Object.create(Object(mod) === mod ? mod : null, { default: { value: mod, enumerable: true } });',
  ],
  [/^var __toCommonJS = .*$/m, 'var __toCommonJS = (mod) => __defProp(mod, "__esModule", { value: true });'],
  // A spy replaces an export, so it must be possible to define it again.
  [/get: all\[name\], enumerable: true/, 'get: all[name], enumerable: true, configurable: true'],
];

const OWN_VERSION = createHash('sha256').update(readFileSync(__filename)).update(esbuild.version).digest('hex');

/** Leaves each line where it was, so that the source map still fits. */
const withOwnHelpers = (code) =>
  HELPERS.reduce(
    (changed, [helper, own]) => changed.replace(helper, (old) => own + '\n'.repeat(old.split('\n').length - 1)),
    code,
  );

function transform(source, file, platform) {
  const { code, map } = esbuild.transformSync(source, {
    sourcefile: file,
    loader: /\.tsx?$/.test(file) ? (file.endsWith('x') ? 'tsx' : 'ts') : 'jsx',
    format: 'cjs',
    target: 'node20',
    jsx: 'automatic',
    sourcemap: 'external',
    // An `import()` becomes a `require`, since Jest can't run it.
    supported: { 'dynamic-import': false },
    define: { 'process.env.EXPO_OS': JSON.stringify(platform) },
    logLevel: 'silent',
  });
  return { code: withOwnHelpers(code), map };
}

/**
 * Turns source files into what Jest can run. esbuild does most of them, many times faster than Babel. The options are
 * those of Babel's own transformer, which does the rest.
 */
module.exports = {
  createTransformer(options) {
    const babel = babelJest.createTransformer(options);
    const { platform } = options.caller;
    const isForBabel = (source, file) =>
      FOR_BABEL_BY_PATH.test(file) ||
      FOR_BABEL_BY_CONTENT.test(source) ||
      (platform === 'web' && IMPORTS_REACT_NATIVE.test(source));
    return {
      canInstrument: true,
      getCacheKey(source, file, request) {
        if (request.instrument || isForBabel(source, file)) return babel.getCacheKey(source, file, request);
        return createHash('sha256').update(`${OWN_VERSION}\0${platform}\0${file}\0`).update(source).digest('hex');
      },
      process(source, file, request) {
        if (request.instrument || isForBabel(source, file)) return babel.process(source, file, request);
        return transform(source, file, platform);
      },
    };
  },
};
