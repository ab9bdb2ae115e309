import { fireEvent, screen } from '@testing-library/react-native';
import { ScrollView } from 'react-native';

import { PALET_GELAP, PALET_TERANG } from '@/shared/ui/palet';
import { Text } from '@/shared/ui/Text';
import { layOutHeader } from '@/testing/layout';
import { renderPiece } from '@/testing/render';

import { CreateFAB, warnaIsi } from './CreateFAB';
import { useKendaliLayar } from './konteks-layar';
import { LayarDaftar } from './LayarDaftar';
import { useAtasKaca } from './LayarKaca';
import { TAB_DASHBOARD } from './TabBar';
import { usePeriode } from './use-periode';

const digambar = jest.fn();

function Isi() {
  digambar();
  return (
    <ScrollView testID="isi" onScroll={useKendaliLayar()?.saatGulir}>
      <Text>mulai di {useAtasKaca().atas}</Text>
    </ScrollView>
  );
}

function Layar() {
  return (
    <LayarDaftar
      header={{ judul: 'Temuan' }}
      periode={usePeriode('SEMUA')}
      tab={[{ ...TAB_DASHBOARD, isi: <Isi /> }]}
      fab={(ringkas) => <CreateFAB moduleKey="temuan" boleh label="Buat Temuan" ringkas={ringkas} onPress={() => {}} />}
    />
  );
}

test('the content waits for the header’s height, follows it, and stays while the screen is covered', () => {
  renderPiece(<Layar />);
  expect(screen.queryByTestId('isi')).toBeNull();
  for (const tinggi of [120, 149.6, 0]) layOutHeader(tinggi);
  expect(screen.getByText('mulai di 150')).toBeVisible();
});

test('scrolling shrinks the create button and a sheet opens, without the tab being drawn again', async () => {
  renderPiece(<Layar />);
  layOutHeader();
  digambar.mockClear();
  expect(screen.getByLabelText('Buat Temuan')).toHaveTextContent('Buat Temuan');
  fireEvent.scroll(screen.getByTestId('isi'), { nativeEvent: { contentOffset: { y: 25 } } });
  expect(screen.getByLabelText('Buat Temuan')).toHaveTextContent('');
  fireEvent.press(screen.getByLabelText('Periode: Semua Periode'));
  await screen.findByText('Semua data, tanpa batas tanggal');
  expect(digambar).not.toHaveBeenCalled();
});

test('the calendar jumps to a month, which can be chosen whole while the sheet stays open', async () => {
  renderPiece(<Layar />);
  const tahun = new Date().getFullYear() - 9;
  fireEvent.press(screen.getByLabelText('Periode: Semua Periode'));
  const langkah = ['Pilih tahun', '12 tahun sebelumnya', `Tahun ${tahun}`, 'Pilih bulan', `Januari ${tahun}`];
  for (const label of [...langkah, 'Bulan sebelumnya', `Pilih seluruh Desember ${tahun - 1}`]) {
    fireEvent.press(await screen.findByLabelText(label));
  }
  expect(screen.getByText('Aktif')).toBeOnTheScreen();
  expect(screen.getByLabelText(`Periode: 1–31 Des ${tahun - 1}`)).toBeOnTheScreen();
});

test('only the dark theme fills the create button with an accent’s darker twin', () => {
  expect(warnaIsi(PALET_GELAP.hijau[600], PALET_GELAP)).toBe(PALET_GELAP.okIsi);
  expect(warnaIsi(PALET_GELAP.kuning[700], PALET_GELAP)).toBe(PALET_GELAP.kuning[700]);
  expect(warnaIsi(PALET_TERANG.hijau[600], PALET_TERANG)).toBe(PALET_TERANG.hijau[600]);
});
