import { fireEvent, render, screen } from '@testing-library/react-native';

import { TabelSebaran } from './TabelSebaran';

const baris = (label: string) => ({ label, jumlah: 1, nilai: [1] });
const tekan = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));

test('a table shows ten rows of each tab until asked for all, and an opened row stays open', () => {
  const dimensi = [
    { key: 'ulp', label: 'ULP', baris: [{ ...baris('KOTA'), anak: [baris('Utara')] }] },
    { key: 'zona', label: 'Zona', baris: Array.from({ length: 11 }, (_, n) => baris(`Z${n + 1}`)) },
  ];
  render(<TabelSebaran dimensi={dimensi} kolom={['Lap']} sel={({ jumlah }) => [`${jumlah}`]} />);
  // Without a filter, the whole row opens its children.
  tekan(/^KOTA/);
  tekan('Zona');
  expect(screen.getByText('11 zona')).toBeVisible();
  expect(screen.queryByText('Z11')).toBeNull();
  tekan('Tampilkan semua (11)');
  expect(screen.getByText('Z11')).toBeVisible();

  tekan('ULP');
  expect(screen.getByText('Utara')).toBeVisible();
  tekan('Zona');
  expect(screen.queryByText('Z11')).toBeNull();
});
