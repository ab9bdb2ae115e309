import { fireEvent, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { kotakTugasApi } from '@/features/work-order/api';
import { normalisasiItemTugas } from '@/features/work-order/tugas/item';
import { POTONGAN_KOSONG, type HasilKotakTugas } from '@/features/work-order/tugas/potongan';
import { databaseFaults } from '@/platform/database/index.node';
import { apiClient } from '@/shared/api/client';
import { getDb } from '@/shared/db/sqlite';
import { writeCache } from '@/shared/offline/write-cache';
import { advance, advanceUntil } from '@/testing/clock';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { testQueryClient } from '@/testing/query-client';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { jumlahTab } from '../aturan';
import { useSaringFokus } from '../saring/use-saring-fokus';
import { DaftarTugas } from './DaftarTugas';
import { useAntreanEksekutor } from './use-antrean';
import { useTabTugas } from './use-tab-tugas';

function Layar() {
  const antrean = useAntreanEksekutor(null, '2026-01-05');
  return <DaftarTugas antrean={antrean} tab={useTabTugas(antrean.baris, useSaringFokus())} hariIni="2026-01-05" />;
}

test('when the phone can’t be read, the queue says so and offers no task, which may have been reported', async () => {
  await emptyPhone();
  signIn({ id: 'u1', role: 'HAR_ROW' });
  const tugas = { sumber: 'TEMUAN', id: 't1', kode: 'T-1', jenis: 'temuan_vegetasi', statusTampil: 'DITUGASKAN' };
  await writeCache(getDb(), 'u1', [{ kind: 'kotak_tugas#list', resourceId: 'TEMUAN:t1', data: tugas }], Date.now());
  setSinyal(false);
  databaseFaults.add(/mutation_queue/);
  renderScreen(<Layar />);
  await advanceUntil(() => screen.queryByText(/^Data di HP ini tidak bisa dibaca/));
  databaseFaults.clear();
  fireEvent.press(screen.getByText('Coba lagi'));
  await advanceUntil(() => screen.queryByText(/T-1|Temuan Vegetasi/));
});

test('open findings don’t pass for the whole queue while the task box is loading, nor after it has failed', async () => {
  await emptyPhone();
  signIn({ id: 'u1', role: 'HAR_ROW' });
  setSinyal(true);
  const temuan = { id: 'x1', klasifikasi: 'VEGETASI', status: 'OPEN', createdAt: '2026-01-04T02:00:00Z' };
  jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data: { temuan: [temuan] } });
  let jawab!: (hasil: HasilKotakTugas) => void;
  let gagal!: (galat: Error) => void;
  const bacaKotak = jest.spyOn(kotakTugasApi, 'daftarSaya');
  bacaKotak.mockReturnValueOnce(new Promise((_, reject) => (gagal = reject)));
  bacaKotak.mockReturnValue(new Promise((resolve) => (jawab = resolve)));
  function Tab() {
    const { baris, terjawab } = useAntreanEksekutor(null, '2026-01-05');
    return <Text>{`${baris.length} baris, Tugas ${jumlahTab(baris.length, terjawab)}`}</Text>;
  }
  renderScreen(
    <>
      <Tab />
      <Layar />
    </>,
  );
  await advanceUntil(() => screen.queryByText(/^1 baris/));
  expect(screen.getByText('1 baris, Tugas null')).toBeTruthy();
  screen.getByText('Daftar tugas sedang dimuat…');
  gagal(new Error('403'));
  await advanceUntil(() => screen.queryByText('Daftar tugas gagal dimuat.'));
  expect(screen.getAllByTestId('baris-antrean')).toHaveLength(1);
  fireEvent.press(screen.getByText('Coba lagi'));
  await advanceUntil(() => screen.queryByText('Daftar tugas sedang dimuat…'));
  const tugas = { sumber: 'TEMUAN', id: 't1', kode: 'T-1', jenis: 'temuan_vegetasi', statusTampil: 'DITUGASKAN' };
  jawab({ total: 1, rows: [normalisasiItemTugas(tugas)!], sumber: 'kotak-tugas', perSumber: POTONGAN_KOSONG });
  await advanceUntil(() => screen.queryByText('2 baris, Tugas 2'));
  expect(screen.queryByText(/^Daftar tugas/)).toBeNull();
});

test('an empty task box is still known after a restart without a signal, unless the server has given out tasks since', async () => {
  await emptyPhone();
  signIn({ id: 'u1', role: 'HAR_KONSTRUKSI' });
  const kosong: HasilKotakTugas = { total: 0, rows: [], sumber: 'kotak-tugas', perSumber: POTONGAN_KOSONG };
  const bacaKotak = jest.spyOn(kotakTugasApi, 'daftarSaya').mockResolvedValue(kosong);
  jest.spyOn(apiClient, 'get').mockRejectedValue(new Error('putus'));
  function mulaiLagi(sinyal: boolean) {
    screen.unmount();
    testQueryClient.clear();
    setSinyal(sinyal);
    renderScreen(<Layar />);
  }
  setSinyal(true);
  renderScreen(<Layar />);
  await advanceUntil(() => screen.queryByText('Tidak ada tugas'));

  bacaKotak.mockRejectedValue(new Error('putus'));
  mulaiLagi(false);
  await advanceUntil(() => screen.queryByText('Tidak ada tugas'));
  screen.getByText(/^Sinkron terakhir /);

  // On a weak signal, the answer may bring new tasks.
  let jawab!: (hasil: HasilKotakTugas) => void;
  bacaKotak.mockReturnValue(new Promise((resolve) => (jawab = resolve)));
  mulaiLagi(true);
  await advance(10_000);
  expect(screen.queryByText('Tidak ada tugas')).toBeNull();
  const tugas = { sumber: 'WO', id: 'w1', kode: 'WO-1', jenis: 'pemeliharaan_gardu', statusTampil: 'DITUGASKAN' };
  jawab({ ...kosong, total: 1, rows: [normalisasiItemTugas(tugas)!] });
  await advanceUntil(() => screen.queryByTestId('baris-antrean'));

  // A full phone has kept no copies of them.
  await getDb().run("DELETE FROM offline_downloads WHERE kind LIKE '%#list'");
  bacaKotak.mockRejectedValue(new Error('putus'));
  mulaiLagi(false);
  await advanceUntil(() => screen.queryByText('Coba lagi'));
});

test('in an offline session on a line that never answers, the queue says so instead of loading for minutes', async () => {
  await emptyPhone();
  signIn({ id: 'u1', role: 'HAR_ROW' }, { sesiServer: false });
  jest.spyOn(kotakTugasApi, 'daftarSaya').mockReturnValue(new Promise(() => {}));
  renderScreen(<Layar />);
  const sebab = () => screen.queryByText(/Sesi sedang offline\. Aplikasi menyambung sendiri/);
  await advanceUntil(sebab);
  fireEvent.press(screen.getByText('Coba lagi'));
  await advanceUntil(() => !sebab());
  await advanceUntil(sebab);
});
