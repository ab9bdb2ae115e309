/** Opens the page of the phone's settings on which its date and time are set. Null where an app can't do that. */
export type OpenDateSettings = (() => Promise<void>) | null;
