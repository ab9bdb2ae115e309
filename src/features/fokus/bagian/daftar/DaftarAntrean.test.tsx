import { fireEvent, screen } from '@testing-library/react-native';
import { Profiler } from 'react';
import { Text } from 'react-native';

import { renderPiece } from '@/testing/render';

import { DaftarAntrean } from './DaftarAntrean';

test('a long queue shows its first screenful before the other rows, and more of them on request', () => {
  const items = Array.from({ length: 70 }, (_, ke) => `Tugas ${ke}`);
  let tergambar = 0;
  const perGambar: number[] = [];
  const catat = () => void perGambar.push(tergambar);
  const baris = (item: string, { terakhir }: { terakhir: boolean }) => {
    tergambar = items.indexOf(item) + 1;
    return <Text key={item}>{terakhir ? `${item}, terakhir` : item}</Text>;
  };
  renderPiece(
    <Profiler id="antrean" onRender={catat}>
      <DaftarAntrean items={items} baris={baris} />
    </Profiler>,
  );
  expect(perGambar).toEqual([10, 30]);
  screen.getByText('Tugas 29, terakhir');

  fireEvent.press(screen.getByText('Tampilkan 30 lagi'));
  screen.getByText('Tugas 59, terakhir');
  screen.getByText('10 lainnya belum ditampilkan');
});
