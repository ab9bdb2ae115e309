import { waitFor } from '@testing-library/react-native';

import { signIn } from '@/testing/sign-in';

import { prefetchImages } from './prefetch';

const mockFetched: string[] = [];
const mockRunning = new Set<string>();
jest.mock('@/platform/image', () => ({
  async prefetchImage(address: string) {
    mockRunning.add(address);
    await new Promise(setImmediate);
    mockFetched.push([...mockRunning].join(' '));
    mockRunning.delete(address);
    if (address.endsWith('hilang.jpg')) throw new Error('The image was not fetched.');
  },
}));

test('photos are fetched ahead one at a time, so that a new photo needn’t wait for them, and twice if need be', async () => {
  const photos = ['https://foto.test/hilang.jpg', 'https://foto.test/a.jpg', 'https://foto.test/b.jpg'];
  prefetchImages([photos[0], null, ...photos.slice(1)]);
  await waitFor(() => expect(mockFetched).toEqual([photos[0], ...photos]), { timeout: 5000 });
});

test('photos that still wait for their turn are not fetched for the next user of the phone', async () => {
  mockFetched.length = 0;
  signIn('u1');
  prefetchImages(['https://foto.test/a.jpg', 'https://foto.test/b.jpg']);
  signIn('u2');
  prefetchImages(['https://foto.test/c.jpg']);
  await waitFor(() => expect(mockFetched).toEqual(['https://foto.test/c.jpg']));
});
