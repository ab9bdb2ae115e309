import type { ContractCase } from '../test-case';
import type { SecureStore } from './types';

const LONG = 'kata sandi «rahasia» ✓ '.repeat(500);

export const secureStoreContract: ContractCase<SecureStore>[] = [
  {
    title: 'keeps texts of any length until they are replaced or removed',
    async run(store) {
      const before = await store.get('uji.kunci-1');
      await store.set('uji.kunci-1', 'lama');
      await store.set('uji.kunci-1', LONG);
      await store.set('uji.kunci_2', '');
      const stored = [await store.get('uji.kunci-1'), await store.get('uji.kunci_2')];
      await store.remove('uji.kunci-1');
      await store.remove('uji.kunci-1');
      return [before, ...stored, await store.get('uji.kunci-1')];
    },
    expected: [null, LONG, '', null],
  },
];
