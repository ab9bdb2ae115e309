/** Around all screens: what is in it can be dragged. */
export { GestureHandlerRootView as GestureRoot } from 'react-native-gesture-handler';
