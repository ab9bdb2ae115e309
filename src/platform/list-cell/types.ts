import type { ComponentType } from 'react';
import type { ViewProps } from 'react-native';

/** Draws a cell of a recycling list. Left undefined, the list does so itself. */
export type ListCell = ComponentType<ViewProps> | undefined;
