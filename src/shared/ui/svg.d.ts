import type { SvgProps as Props } from 'react-native-svg/lib/typescript/elements/Svg';

declare module 'react-native-svg' {
  /** The library's declarations for the browser leave it out. */
  export type SvgProps = Props;
}
