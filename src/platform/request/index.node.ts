import { withFetch } from './with-fetch';

export { fetchFile } from './with-fetch';
export const sendRequest = withFetch();
