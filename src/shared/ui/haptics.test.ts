import { felt } from '@/platform/haptics/index.node';

import { withHaptic } from './haptics';

test('a wrapped handler is felt first, and gets nothing of the event', () => {
  const segarkan = jest.fn(() => {
    expect(felt).toEqual(['light']);
    throw new Error('gagal');
  });
  const ditarik: (peristiwa: string) => void = withHaptic(segarkan);
  expect(() => ditarik('tarikan')).toThrow('gagal');
  expect(segarkan).toHaveBeenCalledWith();
});
