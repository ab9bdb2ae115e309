import type { ViewStyle } from 'react-native';

/** Blurs what shines through a view from behind it. Android can't do that. */
export const BLURRED_BACKDROP: ViewStyle = {};
