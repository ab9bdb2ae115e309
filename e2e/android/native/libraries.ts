import { constants, ignoring, inert, listeners, nothing, type Fakes, type Native } from './fake';
import { INSETS, WINDOW } from './react-native';
import { opSqlite } from './sqlite';

const MAP_MODULES = 'Camera GeoJSONSource Images Location Log MapView Network Offline StaticMap VectorSource';

/** The libraries that are not Expo's. An empty fake lets its library load; a journey that uses it adds what it calls. */
export function libraryModules(native: Native): Fakes {
  /** Such a library's module only puts the library's real interface among the globals. */
  const installs = (name: string, api: object, result: unknown = true) => {
    return () => {
      native.engine.global[name] = native.engine.adopt(api);
      return result;
    };
  };
  return {
    ...Object.fromEntries(MAP_MODULES.split(' ').map((name) => [`MLRN${name}Module`, {}])),
    // The renderer never says that it is ready, so nothing is asked of a map's camera.
    MLRNLogModule: { setLogLevel: nothing, onLog: () => ({ remove: nothing }) },
    MLRNTransformRequestModule: ignoring('addHeader'),
    NativePowerSyncHelper: { resolveDefaultDatabaseLocation: () => null },
    NitroModules: { install: installs('NitroModulesProxy', inert, null) },
    OPSQLite: { ...constants(), install: installs('__OPSQLiteProxy', opSqlite(native)) },
    ReanimatedModule: { installTurboModule: installs('__reanimatedModuleProxy', secondThread(native)) },
    RNCDatePicker: {},
    RNCMaterialDatePicker: {},
    RNCMaterialTimePicker: {},
    RNCSafeAreaContext: constants({ initialWindowMetrics: { frame: WINDOW, insets: INSETS } }),
    RNCTimePicker: {},
    RNGestureHandlerModule: {
      install: () => true,
      ...ignoring('attachGestureHandler createGestureHandler dropGestureHandler updateGestureHandler'),
      ...ignoring('flushOperations handleClearJSResponder handleSetJSResponder'),
    },
    RNSentry: {},
    RNShare: constants(),
    RNSkiaModule: { install: installs('SkiaApi', inert) },
    RNSModule: {},
    RNSVGRenderableModule: {},
    RNSVGSvgViewModule: {},
    VolumeManager: listeners,
    VolumeManagerSilentListener: listeners,
    WorkletsModule: { installTurboModule: installs('__workletsModuleProxy', secondThread(native)), start: nothing },
  };
}

/** Reanimated's thread runs nothing, so every shared value keeps its first value and no animation ends. */
function secondThread({ engine }: Native): object {
  const handle = () => engine.adopt({});
  const members: Record<PropertyKey, unknown> = {
    getStaticFeatureFlag: (name: string) => name === 'USE_SYNCHRONIZABLE_FOR_MUTABLES',
    getSettledUpdates: () => [],
    synchronizableGetBlocking: () => false,
  };
  return new Proxy(members, {
    get: (_, name) => members[name] ?? (String(name).startsWith('create') ? handle : nothing),
  });
}
