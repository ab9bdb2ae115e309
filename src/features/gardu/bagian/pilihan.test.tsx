import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';

import { buatPenampung } from '@/shared/lokasi/penampung';
import { renderPiece } from '@/testing/render';
import { deliver, emptyReplica, read } from '@/testing/replika';

import { useCariGardu, useGarduTerdekat, type LingkupGardu } from '../data/pilihan';
import { AsetGarduPickerSheet } from './AsetGarduPickerSheet';
import { KartuGarduForm, type KartuGarduFormProps } from './KartuGarduForm';
import { PencarianGardu } from './PencarianGardu';

const SAYA = { latitude: -4, longitude: 122 };
const SEMUA: LingkupGardu = { userUp3: null, userUlp: null, scopeAll: true };

const keUtara = (meter: number, kode_gardu: string) => ({ kode_gardu, latitude: -4 + meter / 110_574, longitude: 122 });

beforeEach(emptyReplica);

test('in a dense town the nearest are found, although more stand in the box than are read', async () => {
  await deliver('aset_gardu', [
    ...Array.from({ length: 300 }, (_, nomor) => keUtara(-900 + nomor, `jauh${nomor}`)),
    keUtara(12.4, 'dekat'),
  ]);
  const { saran } = await read(() => useGarduTerdekat(SAYA, SEMUA));
  expect([saran.length, saran[0]?.gardu.kodeGardu, saran[0]?.jarakMeter, saran[1]?.jarakMeter]).toEqual([
    10,
    'dekat',
    12,
    601,
  ]);
});

test('the radius is tested before rounding, and no point finds nothing', async () => {
  const sudut = { ...keUtara(800, 'sudut'), longitude: 122.008 };
  await deliver('aset_gardu', [keUtara(999.6, 'dalam'), keUtara(1000.2, 'luar'), sudut, { kode_gardu: 'tanpa' }]);
  expect((await read(() => useGarduTerdekat(SAYA, SEMUA))).saran).toMatchObject([
    { gardu: { kodeGardu: 'dalam' }, jarakMeter: 1000 },
  ]);
  expect((await read(() => useGarduTerdekat({ ...SAYA, latitude: NaN }, SEMUA))).saran).toEqual([]);
});

test.each<[string, Partial<LingkupGardu>, string]>([
  ['', { userUlp: 'KOTA', userUp3: 'Lain' }, 'A'],
  ['', { userUlp: 'ALL', userUp3: 'lawaro' }, 'AB'],
  ['', { userUlp: 'Kota', scopeAll: true }, 'ABC'],
  ['3456000', {}, 'B'],
  ['0', { userUlp: 'Kota' }, ''],
])('a search for "%s" within %j finds %s', async (dicari, lingkup, kode) => {
  await deliver('aset_gardu', [
    { kode_gardu: 'B', up3: 'Lawaro', ulp: 'Desa', ssot_number: 1_234_560_000_000_000 },
    { kode_gardu: 'A', up3: 'Lawaro ', ulp: 'Kota ', ssot_number: 41 },
    { kode_gardu: 'C' },
  ]);
  const { gardu } = await read(() => useCariGardu(dicari, { ...SEMUA, scopeAll: false, ...lingkup }));
  expect(gardu.map(({ kodeGardu }) => kodeGardu).join('')).toBe(kode);
});

test('the picker hands over the whole record, and opens again without the last search', async () => {
  const onSelect = jest.fn();
  const sheet = (visible: boolean) => (
    <AsetGarduPickerSheet {...SEMUA} visible={visible} onSelect={onSelect} onClose={() => {}} />
  );
  renderPiece(sheet(true));
  fireEvent.changeText(await screen.findByPlaceholderText(/^Cari kode/), ' zz ');
  await screen.findByText('Belum ada data aset gardu di perangkat');
  await deliver('aset_gardu', [{ kode_gardu: 'GT-1', merk: 'Arunika' }]);
  await screen.findByText('Tidak ditemukan aset "zz"');
  screen.rerender(sheet(false));
  screen.rerender(sheet(true));
  fireEvent.press(await screen.findByText('GT-1'));
  expect(onSelect).toHaveBeenCalledWith(expect.objectContaining({ id: '1', merk: 'Arunika' }));
});

test('the card suggests by the position, keeps its suggestions while that moves, and then sums up the choice', async () => {
  await deliver('aset_gardu', [{ ...keUtara(50, 'GT-1'), kapasitas: 100 }]);
  const penampung = buatPenampung();
  const pindah = (latitude: number) =>
    act(() =>
      penampung.set({
        location: { ...SAYA, latitude, accuracy: 300, timestamp: 0 },
        isLoading: false,
        isRequested: false,
        error: null,
      }),
    );
  const aksi = { onPilihBaris: jest.fn(), onUbah: jest.fn(), onBatalUbah: jest.fn(), onCari: jest.fn() };
  const kosong = {
    asetGarduId: null,
    kodeGardu: '',
    garduSnapshot: null,
    terkunci: undefined,
    ubahGardu: false,
    catatan: '',
  };
  const kartu = (lain: Partial<KartuGarduFormProps>) => (
    <KartuGarduForm {...SEMUA} {...aksi} {...kosong} penampung={penampung} {...lain} />
  );
  renderPiece(kartu({}));
  expect(screen.getByText('Mencari lokasi perangkat…')).toBeTruthy();

  pindah(-4);
  await screen.findByLabelText('Gardu GT-1, 50 meter dari lokasi Anda');
  expect(screen.getByText('Akurasi GPS ±300 m — periksa lagi gardunya.')).toBeTruthy();
  pindah(-4 + 20 / 110_574);
  const saran = screen.getByLabelText('Gardu GT-1, 30 meter dari lokasi Anda');
  await waitFor(() => expect(saran).toBeEnabled());
  fireEvent.press(saran);
  expect(aksi.onPilihBaris).toHaveBeenCalledWith(expect.objectContaining({ id: '1', kapasitas: 100 }));

  const garduSnapshot = { kapasitas: 100, fasa: 3, ulp: ' ', penyulang: 'Eboni', zona: 'Z1' };
  screen.rerender(kartu({ asetGarduId: '1', kodeGardu: 'GT-1', garduSnapshot, terkunci: 'Dari WO', ubahGardu: true }));
  expect(screen.getByText('100 kVA · 3 fasa · Eboni → Z1')).toBeTruthy();
  expect([screen.queryByText('Dari WO'), screen.queryByText('Ubah')].map(Boolean)).toEqual([true, false]);
});

test('a search around a point says that nothing stands near it, but not before it has looked, nor without a register', async () => {
  const aksi = { onPilih: jest.fn(), onCari: jest.fn(), onBatal: jest.fn() };
  const cari = (titik: typeof SAYA | null) => (
    <PencarianGardu
      titik={titik}
      {...aksi}
      lingkup={SEMUA}
      mencariTitik={false}
      sumber="dari titik hasil"
      sumberKosong="dari titik ini"
      garduAktifId={null}
    />
  );
  renderPiece(cari(null));
  const kosong = 'Tidak ada gardu dalam 1 km dari titik ini.';
  expect([screen.queryByText(kosong), screen.queryByText('Mencari lokasi perangkat…')]).toEqual([null, null]);
  screen.rerender(cari(SAYA));
  expect(screen.queryByText(kosong)).toBeNull();
  await screen.findByText(/^Belum ada data aset gardu/);
  await deliver('aset_gardu', [keUtara(2000, 'jauh')]);
  await screen.findByText(kosong);
});
