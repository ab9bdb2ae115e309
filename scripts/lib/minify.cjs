const { transform } = require('esbuild');

const asComment = (map) =>
  `\n//# sourceMappingURL=data:application/json;base64,${Buffer.from(JSON.stringify(map)).toString('base64')}`;

/** Shortens a module of the browser app. Metro's own tool takes much longer for the same size. */
module.exports = async function minify({ code, map, filename }) {
  const short = await transform(map ? code + asComment(map) : code, {
    minify: true,
    legalComments: 'none',
    sourcefile: filename,
    sourcemap: map ? 'external' : false,
    sourcesContent: false,
  });
  return { code: short.code, map: map && JSON.parse(short.map) };
};
