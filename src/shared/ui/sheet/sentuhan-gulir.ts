import type { ScrollView } from 'react-native';

import type { Tarikan } from './use-tarikan';

/** Lets the finger that scrolled a list to its top go on with the sheet. On a phone the gesture library does it. */
export function useSentuhanGulir(_gulir: ScrollView | null, _tarikan: Tarikan): void {}
