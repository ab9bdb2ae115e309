/** What a request gives `fetch` as its `cache`, so that the answer isn't kept where the next user could read it. */
export type PrivateCacheMode = 'no-store' | undefined;
