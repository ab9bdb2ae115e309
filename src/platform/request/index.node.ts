import { withFetch } from './with-fetch';

export const sendRequest = withFetch();
