import { fireEvent, screen } from '@testing-library/react-native';

import { advance } from '@/testing/clock';
import { renderScreen } from '@/testing/render';

import { TemuanReferenceCard } from './TemuanReferenceCard';

const items = [{ kategori: 'Vegetasi', jenis: 'Dahan', jumlah: 0 }, {}, { jenis: 'Bambu' }, {}, {}];
const kartu = <TemuanReferenceCard temuan={{ id: 't1', idLaporan: 'TMN-1', items, fotoUrls: ['a', 'b', 'c'] }} />;

test('the card of a finding counts the items and photos that it has no room for, and leads to its detail', async () => {
  const { getPathname } = renderScreen(kartu, { routes: { 'temuan/[id]': () => null } });
  await advance();
  expect(screen.getByText('Vegetasi · Dahan (0) · — · Bambu · +2')).toBeTruthy();
  expect(screen.getByText('+2')).toBeTruthy();
  fireEvent.press(screen.getByText('Lihat'));
  expect(getPathname()).toBe('/temuan/t1');
});
