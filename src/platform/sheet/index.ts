import type { KeepClicks, UseCoveredApp, UseGrabberElement, UseListTouch, UseSheetElement } from './types';

export const KEEP_CLICKS: KeepClicks = {};
export const useCoveredApp: UseCoveredApp = () => {};
export const useSheetElement: UseSheetElement = () => {};
export const useGrabberElement: UseGrabberElement = () => {};
export const useListTouch: UseListTouch = () => {};
