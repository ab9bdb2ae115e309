import { withFetch } from './with-fetch';

export { fetchFile } from './with-fetch';
/** A browser keeps answers by their address alone, and would hand them to the next user after a sign-out. */
export const sendRequest = withFetch('no-store');
