/**
 * While `hold` is true, a browser asks before it reloads or closes the page, and its own back button calls `onBack`
 * instead of going back. The router's guard sees none of the three. On a phone it sees every way out. Without `onBack`,
 * the back button is left to the screen in front. There the app only notes that it has such a screen (`untilNothingHeld`).
 */
export type UseHoldPage = (hold: boolean, onBack: (() => void) | null) => void;
