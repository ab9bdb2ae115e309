import { StatusBar } from 'react-native';

/** The distance between the top of the screen and the bar of the first screen. */
export const jarakAtasTopBar = (tepiAtas: number): number => 8 + Math.max(tepiAtas, StatusBar.currentHeight ?? 24);
