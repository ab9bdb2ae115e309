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
  {
    title: 'once open, also answers those who cannot wait',
    async run(store) {
      await store.set('uji.lama', 'lama');
      await store.open();
      store.setSync('uji.baru', 'baru');
      const stored = [store.getSync('uji.lama'), store.getSync('uji.baru')];
      await store.remove('uji.lama');
      return [...stored, store.getSync('uji.lama')];
    },
    expected: ['lama', 'baru', null],
  },
];
