import { createContext } from 'react';
import type { View } from 'react-native';

/** Scrolls the form until this view stands just under the header. Outside a form it does nothing. */
export const GulirKeAtas = createContext<(view: View) => void>(() => {});
