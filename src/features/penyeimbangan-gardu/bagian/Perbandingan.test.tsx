import { screen } from '@testing-library/react-native';

import { renderPiece } from '@/testing/render';

import { PengukuranSection } from './Perbandingan';

test('a stored balancing says how unbalanced both sides are, and no longer advises to move load', () => {
  const laporan = { rSebelum: 100, sSebelum: 50, tSebelum: 30, rSesudah: 90, sSesudah: 50, tSesudah: 40 };
  renderPiece(<PengukuranSection laporan={laporan} perJurusan={false} />);
  expect(screen.getAllByText('TIDAK SEIMBANG')).toHaveLength(2);
  expect(screen.queryByText(/^• Alihkan/)).toBeNull();
});
