/** A browser's elements can be dragged anywhere; the gesture library comes with the first one that is. */
export { View as GestureRoot } from 'react-native';
