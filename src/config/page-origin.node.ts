/** Only a browser has a page whose address can stand in for the server's. */
export const pageOrigin: string | null = null;
