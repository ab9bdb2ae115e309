/** The root view that gestures need. It stands around all screens. */
export { GestureHandlerRootView as GestureRoot } from 'react-native-gesture-handler';
