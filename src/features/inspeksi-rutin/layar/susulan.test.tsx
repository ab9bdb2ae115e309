import { act, fireEvent, screen } from '@testing-library/react-native';
import { ScrollView, Text } from 'react-native';

import { keyValueFaults, keyValueStore } from '@/platform/key-value/index.node';
import { setNetworkState } from '@/platform/network/index.node';
import { formDraft } from '@/shared/form/draft';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { todayWita } from '@/shared/util/wita';
import { hasilBaru } from '@/testing/inspeksi-rutin';
import { emptyPhone } from '@/testing/phone';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import type { HasilSusulan } from '../aturan/susulan';
import { useSusulanDraft } from '../data/draf-susulan';
import { judulDraf } from '../form/draf';
import { CatatSusulanScreen } from './CatatSusulanScreen';

const tampak = (teks: string | RegExp) => screen.findByText(teks);
const tombol = async (name: string) => (await screen.findAllByRole('button', { name })).at(-1)!;
const tekan = async (name: string) => {
  const satu = await tombol(name);
  await act(() => Promise.resolve(fireEvent.press(satu)));
};

const { getState } = useSusulanDraft;
/** The content shows once the header has been measured. */
const ukurKepala = () =>
  fireEvent(screen.getByTestId('header-kaca'), 'layout', { nativeEvent: { layout: { height: 120 } } });

function buka(): void {
  renderScreen(<CatatSusulanScreen />, {
    url: '/susulan',
    routes: { 'inspeksi-rutin/index': () => <Text>Beranda</Text>, 'inspeksi-rutin/hasil': () => <Text>Form</Text> },
  });
  ukurKepala();
}

beforeEach(async () => {
  await emptyPhone();
  setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' });
  signIn('u1');
});
afterEach(() => {
  keyValueFaults.clear();
  signIn(null);
});

async function draf(ulpSegmen: string): Promise<void> {
  await getState().pastikan('u1');
  await getState().ubah((lama) => ({ ...lama, up3: 'Lawaro', ulp: 'Lawaro Kota' }));
  const { gardu: _, ...hasil } = await hasilBaru('h1');
  await getState().simpanHasil({ ...hasil, ulpSegmen } as unknown as HasilSusulan);
}

test('who may not record patrols gets no draft', async () => {
  signIn({ role: 'YANTEK' });
  buka();
  await tampak('Peran Anda tidak dapat mencatat inspeksi penyulang.');
  expect(getState().draft).toBeNull();
});

test('who can’t begin a past patrol on a full phone reads what to do', async () => {
  keyValueFaults.add(/^set/, new Error('database or disk is full'));
  buka();
  await tampak('Memori HP penuh. Kosongkan ruang penyimpanan, lalu coba lagi.');
});

test('a past patrol is saved once it is whole, even when its draft can’t be deleted then', async () => {
  await draf('Tompeha');
  buka();
  await tampak('1 hasil · 1 segmen · draf');
  await tampak(/ada di ULP Tompeha, bukan ULP Lawaro Kota/);
  await tekan('Simpan susulan');
  await tampak('Pilih tanggal patroli dulu.');
  expect(await tombol('Simpan susulan')).toBeDisabled();

  await act(() =>
    getState().ubah((lama) => ({
      ...lama,
      tanggalInspeksi: todayWita(),
      hasil: lama.hasil.map((satu) => ({ ...satu, ulpSegmen: 'ULP Lawaro Kota' })),
    })),
  );
  keyValueFaults.add(/^remove/);
  await tekan('Simpan susulan');
  await tampak('Susulan tersimpan');
  await tampak(/^1 hasil tanggal .* masuk antrean kirim — terkirim otomatis saat ada sinyal\.$/);
  expect((await getMutations()).map(({ type }) => type)).toEqual([
    'inspeksi_rutin.mulai',
    'inspeksi_rutin.hasil',
    'inspeksi_rutin.selesai',
  ]);
  await tekan('OK');
  await tampak('Beranda');
  keyValueFaults.clear();
  expect(await getState().pastikan('u1')).toMatchObject({ hasil: [] });
});

test('what scrolls around the pickers takes no tap beside their search fields', async () => {
  await draf('Tompeha');
  buka();
  await tampak('1 hasil · 1 segmen · draf');
  expect(screen.UNSAFE_getByType(ScrollView).props.keyboardShouldPersistTaps).toBe('handled');
});

test('who saves a past patrol while the app has kept a result that was never saved is led to its form', async () => {
  await draf('Lawaro Kota');
  const { id: sesiId } = getState().draft!;
  await formDraft.save('hasil-patroli', 'u1', { title: judulDraf({ jenis: 'susulan', sesiId }), data: {} });
  buka();
  await tekan('Simpan susulan');
  fireEvent.press(await tampak(/^Isian hasil terakhir belum tersimpan/));
  await tampak('Form');
});

test('a past patrol that was begun in the unit before is gone on with, and saved for that', async () => {
  await draf('Lawaro Kota');
  await getState().ubah((lama) => ({ ...lama, tanggalInspeksi: todayWita() }));
  signIn({ id: 'u1', ulp: 'Tompeha' });
  buka();
  await tampak('ULP Lawaro Kota');
  expect(screen.queryByText(/^Ganti ke ULP/)).toBeNull();
  await tekan('Simpan susulan');
  await tekan('Simpan susulan');
  await tampak('Susulan tersimpan');
  const [mulai] = await getMutations();
  expect(JSON.parse(mulai!.payload)).toMatchObject({ inspeksi: { up3: 'Lawaro', ulp: 'Lawaro Kota' } });
  await tekan('OK');
  await tampak('Beranda');
});

test('a draft that can’t be thrown away says so, and is still there', async () => {
  await draf('Lawaro Kota');
  buka();
  keyValueFaults.add(/^remove/);
  await tekan('Buang draf susulan');
  await tampak('1 hasil di draf ini dihapus dari HP. Tidak ada yang terkirim.');
  await tekan('Buang');
  await tampak('Draf gagal dibuang');
  expect(await keyValueStore.get('dorirur.inspeksi-rutin.susulan.u1')).toContain('h1');
});
