/** The browser app is served by the server it talks to, unless the build names another. */
export const pageOrigin: string | null = window.location.origin;
