import type { ViewStyle } from 'react-native';

export const BLURRED_BACKDROP = { backdropFilter: 'blur(8px)' } as unknown as ViewStyle;
