import type { Role } from 'react-native';

/** How a control tells whoever can't see it that it is chosen. Undefined means that it can't be. */
export type SelectionProps = (role: Role, selected: boolean | undefined) => object;
