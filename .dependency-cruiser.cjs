// From top to bottom; an import may only point down the list.
const layers = ['routes', 'start', 'features', 'components', 'shared', 'platform', 'config'];

const upward = layers.slice(1).map((layer, index) => ({
  name: `${layer}-imports-upward`,
  severity: 'error',
  from: { path: `^src/${layer}/` },
  to: { path: `^src/(${layers.slice(0, index + 1).join('|')})/` },
}));

module.exports = {
  forbidden: [
    ...upward,
    { name: 'circle', severity: 'error', from: {}, to: { circular: true } },
    {
      name: 'screen-of-another-feature',
      comment: 'Screens of other features are reached by their address, their pieces move to components/.',
      severity: 'error',
      from: { path: '^src/features/([^/]+)/' },
      to: { path: '^src/features/[^/]+/(layar|bagian)/', pathNot: '^src/features/$1/' },
    },
    {
      name: 'server-and-app-apart',
      severity: 'error',
      from: { path: '^(server|src)/', pathNot: '\\.test\\.tsx?$|^src/testing/' },
      to: { path: '^(server|src)/', pathNot: '^$1/' },
    },
    { name: 'unresolved', severity: 'error', from: {}, to: { couldNotResolve: true } },
  ],
  options: {
    doNotFollow: { path: 'node_modules' },
    exclude: { path: '^(dist|android|\\.cache|public)/' },
    tsConfig: { fileName: 'tsconfig.json' },
    tsPreCompilationDeps: true,
    enhancedResolveOptions: {
      exportsFields: ['exports'],
      conditionNames: ['react-native', 'import', 'require', 'node', 'default', 'types'],
      extensions: ['.ts', '.tsx', '.js', '.mjs', '.cjs', '.json', '.d.ts'],
    },
  },
};
