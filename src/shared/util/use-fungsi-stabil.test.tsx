import { render } from '@testing-library/react-native';
import { useLayoutEffect } from 'react';

import { useFungsiStabil } from './use-fungsi-stabil';

test('one function for life, which calls that of the latest drawing, also from the effects of children', () => {
  const calls: string[] = [];
  const identities = new Set<unknown>();
  const Anak = ({ simpan, ke }: { simpan: (ke: number) => string; ke: number }) => {
    useLayoutEffect(() => {
      identities.add(simpan);
      calls.push(simpan(ke));
    }, [simpan, ke]);
    return null;
  };
  const Induk = ({ nama, ke }: { nama: string; ke: number }) => {
    const simpan = useFungsiStabil((nomor: number) => `${nama} ${nomor}`);
    return <Anak simpan={simpan} ke={ke} />;
  };

  const { rerender } = render(<Induk nama="lama" ke={1} />);
  rerender(<Induk nama="baru" ke={2} />);

  expect(calls).toEqual(['lama 1', 'baru 2']);
  expect(identities.size).toBe(1);
});
