/** Jest can't run `import()`. */
const importWithRequire = ({ template }) => {
  const required = template.expression('Promise.resolve().then(() => require(FILE))');
  return {
    visitor: {
      Import({ parentPath: call }) {
        call.replaceWith(required({ FILE: call.node.arguments[0] }));
      },
    },
  };
};

module.exports = (api) => ({
  presets: ['babel-preset-expo'],
  plugins: api.env('test') ? [importWithRequire] : [],
});
