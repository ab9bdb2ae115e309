// The lint rules of our own. Where each of them holds is said in .oxlintrc.json.

const isTypeOnly = (node) => node.importKind === 'type' || node.exportKind === 'type';

/** Visitors that call `look` with the name and the node of each import, re-export and `import()`. */
function onEachImport(look) {
  const visit = (node) => typeof node.source?.value === 'string' && look(node.source.value, node);
  return {
    ImportDeclaration: visit,
    ImportExpression: visit,
    ExportNamedDeclaration: visit,
    ExportAllDeclaration: visit,
  };
}

/** The names of the values that an import takes; "*" stands for all of them. */
function valuesTaken(node) {
  if (isTypeOnly(node)) return [];
  const specifiers = node.specifiers ?? [{ type: 'All' }];
  return specifiers
    .filter((specifier) => !isTypeOnly(specifier))
    .map(({ type, imported, local }) => (type === 'ExportSpecifier' ? local.name : (imported?.name ?? '*')));
}

const SENTUH = { home: 'src/shared/ui/Sentuh.tsx', use: 'Sentuh or Tombol' };

/** What React Native has and we have a piece for, with the one file that may use it. */
const RAW_PIECES = new Map([
  ['Text', { home: 'src/shared/ui/Text.tsx', use: 'Text' }],
  ['TextInput', { home: 'src/shared/ui/TextInput.tsx', use: 'TextInput or KolomIsian' }],
  ['Alert', { use: 'showDialog' }],
  ['Modal', { home: 'src/shared/ui/Modal.tsx', use: 'Modal or BottomSheet' }],
  ...['Pressable', 'Button', 'TouchableOpacity', 'TouchableHighlight'].map((name) => [name, SENTUH]),
  ...['TouchableWithoutFeedback', 'TouchableNativeFeedback', 'RectButton'].map((name) => [name, SENTUH]),
]);

const SIDEWAYS_HOME = 'src/shared/ui/GulirSamping.tsx';

const basicPieces = {
  create(context) {
    const file = context.filename.replaceAll('\\', '/');
    function refuse(name, node) {
      const piece = RAW_PIECES.get(name);
      if (!piece || (piece.home && file.endsWith(piece.home))) return;
      context.report({ node, message: `Use ${piece.use} of shared/ui instead of React Native's ${name}.` });
    }
    return {
      ...onEachImport((source, node) => {
        if (source !== 'react-native' && source !== 'react-native-gesture-handler') return;
        for (const name of valuesTaken(node)) {
          if (name === '*' && source === 'react-native') context.report({ node, message: 'Import by name.' });
          refuse(name, node);
        }
      }),
      JSXMemberExpression: (node) => node.object.name === 'Animated' && refuse(node.property.name, node),
      JSXOpeningElement(node) {
        const has = (prop) => node.attributes.some(({ name }) => name?.name === prop);
        const sideways = node.name.name === 'ScrollView' && has('horizontal') && !has('pagingEnabled');
        if (!sideways || file.endsWith(SIDEWAYS_HOME)) return;
        context.report({ node, message: 'Use GulirSamping of shared/ui: a mouse can reach its end.' });
      },
    };
  },
};

const COLOUR_CODE = /^#[\da-f]{3,4}$|(^|[\s:,("'])#([\da-f]{2}){3,4}\b|\b(rgb|hsl)a?\(\s*\d/i;
const COLOUR_NAME = /^(white|black|gr[ae]y|red|green|blue|yellow|orange)$/;
const TAKES_COLOUR = /colou?r$|^(fill|stroke)$/i;

/** What shared/ui/token.ts has for the light theme alone. */
const LIGHT_ONLY = ['colors', 'lightNeutral', 'statusPengajuan', 'skalaKalender'];

const colourCodes = {
  create(context) {
    const refuse = (node) => context.report({ node, message: 'A colour stands in the theme or in a warna.ts.' });
    const named = (key, value) => TAKES_COLOUR.test(key.name ?? '') && COLOUR_NAME.test(value?.value) && refuse(value);
    return {
      Literal: (node) => typeof node.value === 'string' && COLOUR_CODE.test(node.value) && refuse(node),
      TemplateElement: (node) => COLOUR_CODE.test(node.value.raw) && refuse(node),
      Property: ({ key, value }) => named(key, value),
      JSXAttribute: ({ name, value }) => named(name, value),
    };
  },
};

const themedColours = {
  create: (context) =>
    onEachImport((source, node) => {
      if (!source.endsWith('/ui/token')) return;
      for (const name of valuesTaken(node).filter((taken) => taken === '*' || LIGHT_ONLY.includes(taken))) {
        context.report({ node, message: `${name} is wrong in the dark theme. Take the colour from useWarna.` });
      }
    }),
};

const fontSizes = {
  create(context) {
    const message = 'Take the size from fontSize of shared/ui/token, or a variant of Text.';
    const isNumber = (node) => node?.type === 'Literal' && typeof node.value === 'number';
    const named = (key, value) =>
      key.name === 'fontSize' && isNumber(value) && context.report({ node: value, message });
    return {
      Property: ({ key, value }) => named(key, value),
      JSXAttribute: ({ name, value }) => named(name, value?.expression),
    };
  },
};

/** These queue a photo or a change by itself: a kill beside them leaves half of a save. */
const QUEUES_ALONE = ['enqueueFotoUploadV2', 'enqueueFotoUpload', 'useEnqueueFoto', 'useEnqueueMutation'];

const wholeSaves = {
  create: (context) =>
    onEachImport((source, node) => {
      if (!/\/(foto|mutation)-queue\//.test(source)) return;
      for (const name of valuesTaken(node).filter((taken) => taken === '*' || QUEUES_ALONE.includes(taken))) {
        const message = `${name} queues outside the save's transaction. Use simpanBersama or simpanEdit of shared/sync.`;
        context.report({ node, message });
      }
    }),
};

/** What only its own home uses, and what everybody else takes instead. */
const WRAPPED = {
  useNetStore: 'Ask useOnline, useTerhubung or useAdaJaringan of shared/network, which says when to take which.',
  freezeCovered: 'Give a stack `screenLayout={layarStack}` of shared/ui, which also keeps a crash to its own screen.',
};

const wrappedPieces = {
  create: (context) =>
    onEachImport((source, node) => {
      for (const name of valuesTaken(node).filter((taken) => Object.hasOwn(WRAPPED, taken))) {
        context.report({ node, message: WRAPPED[name] });
      }
    }),
};

/** Its option lists the packages that may be imported. A name that ends in "/" allows only what lies below it. */
const packages = {
  meta: { schema: [{ type: 'array', items: { type: 'string' } }] },
  create(context) {
    const [allowed] = context.options;
    return onEachImport((source, node) => {
      if (/^(\.|@\/)/.test(source)) return;
      if (allowed.some((name) => (name.endsWith('/') ? source.startsWith(name) : source === name))) return;
      const piecewise = allowed.find((name) => name.startsWith(`${source}/`) && name.endsWith('/'));
      if (piecewise && valuesTaken(node).length === 0) return;
      const message = piecewise
        ? `Import one by one from ${piecewise}: the package's index brings all of it into the bundle.`
        : `Reach ${source} through src/platform. If it runs alike everywhere, list it in .oxlintrc.json.`;
      context.report({ node, message });
    });
  },
};

const noIndex = {
  create: (context) => ({
    Program(node) {
      const exportsAgain = node.body.filter(({ type, source }) => type.startsWith('Export') && source);
      if (/[/\\]index\.tsx?$/.test(context.filename)) {
        context.report({ node, message: 'Name a file after its subject. An index pulls a whole folder into a page.' });
      } else if (exportsAgain.length > 0 && exportsAgain.length === node.body.length) {
        context.report({ node, message: 'This file only exports again. Import from where the things are.' });
      }
    },
  }),
};

/** A single value that is or may be a text. What a name such as `now` holds can't be seen from here. */
const mayBeText = ({ type, value, name }) =>
  typeof value === 'string' || /^(Template|Logical)/.test(type) || /teks|text|tanggal|instant/i.test(name ?? '');

const instants = {
  create(context) {
    const message = "Read a time with toInstant of shared/util/wita: the phone's engine misreads some of the server's.";
    return {
      MemberExpression(node) {
        if (node.object.name === 'Date' && node.property.name === 'parse') context.report({ node, message });
      },
      NewExpression(node) {
        const [only, second] = node.arguments;
        if (node.callee.name === 'Date' && only && !second && mayBeText(only)) context.report({ node, message });
      },
    };
  },
};

const spreadLiterals = {
  create(context) {
    const message = 'Write these fields one by one: packed into a spread literal, they are easily overlooked.';
    const look = ({ argument }) => argument.type === 'ObjectExpression' && context.report({ node: argument, message });
    return { JSXSpreadAttribute: look, SpreadElement: look };
  },
};

const tileRatios = {
  create(context) {
    const message =
      'Give this tile an alignSelf: a row that wraps stretches it, and a phone then forgets its aspectRatio.';
    return {
      ObjectExpression(node) {
        const valueOf = (name) => node.properties.find(({ key }) => key?.name === name)?.value;
        const sharesRow = /^\d?\d(\.\d+)?%$/.test(valueOf('width')?.value);
        if (sharesRow && valueOf('aspectRatio') && !valueOf('alignSelf')) context.report({ node, message });
      },
    };
  },
};

export default {
  meta: { name: 'house' },
  rules: {
    'basic-pieces': basicPieces,
    'colour-codes': colourCodes,
    'themed-colours': themedColours,
    'whole-saves': wholeSaves,
    'wrapped-pieces': wrappedPieces,
    'font-sizes': fontSizes,
    instants,
    packages,
    'no-index': noIndex,
    'spread-literals': spreadLiterals,
    'tile-ratios': tileRatios,
  },
};
