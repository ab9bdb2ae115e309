import { act, screen } from '@testing-library/react-native';

import { gabungHalaman, offsetBerikutnya } from '@/components/daftar/katalog';
import { setNetworkState } from '@/platform/network/index.node';
import { advance, stopClock } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { renderPiece, renderScreen } from '@/testing/render';
import { survivesSpoiltAnswers } from '@/testing/spoil';

import { asetPeralatanApi } from './api';
import { asalPosisi, bandingKubikel, nilaiAtribut, seksiPerJenis, teksLetak } from './aturan';
import { Kedudukan, SusunanKubikel } from './bagian/Kedudukan';
import { DetailPeralatanScreen } from './layar/DetailPeralatanScreen';
import { bacaDetail, bacaHalaman } from './rekaman';

const REKAMAN = {
  id: 'p/1',
  nama: 'GH Kota',
  kodePeralatan: 'GH-1',
  jenis: 'GH',
  statusOperasi: 'OPERASI',
  ulp: 'ulp  kota',
  penyulang: 'Melati',
  latitude: -0.9,
  longitude: 122.7,
  latEfektif: -0.9,
  lngEfektif: 122.7,
  atribut: { jumlah_sel: 0, rating_arus_a: 1250 },
  kubikel: [
    { id: 'k10', nama: 'A', jenis: 'KUBIKEL', atribut: { nomor_sel: '10' } },
    { id: 'k2', nama: 'B', jenis: 'KUBIKEL', atribut: { nomor_sel: 2 } },
    { id: 'k0', nama: 'C', jenis: 'KUBIKEL', indukNama: 'GH Kota', indukJenis: 'GH' },
  ],
  tiang: { id: 't1', nomorTiang: '00012', kodeTiang: 'JTM-12', latitude: null, longitude: null },
  foto: [{ url: '/foto/a.jpg', keterangan: null }],
};
const detail = (lain = {}) => bacaDetail({ peralatan: { ...REKAMAN, ...lain } })!;

test('no spoilt answer takes a screen down', () => {
  survivesSpoiltAnswers({ peralatan: { ...REKAMAN, kubikel: REKAMAN.kubikel.slice(0, 1) } }, bacaDetail, (p) => {
    if (!p) return;
    teksLetak(p);
    asalPosisi(p);
    renderPiece(
      <>
        <SusunanKubikel {...p} />
        <Kedudukan {...p} />
      </>,
    ).unmount();
  });
});

test('cells stand by their number, and one without a number first', () => {
  expect(
    detail()
      .kubikel.sort(bandingKubikel)
      .map(({ id }) => id),
  ).toEqual(['k0', 'k2', 'k10']);
  renderPiece(<SusunanKubikel {...detail({ jenis: 'GI', kubikel: null })} />);
  expect(screen.getByText('Belum ada kubikel yang dicatat di gardu induk ini.')).toBeTruthy();
});

test('0 is a value, and an unfilled attribute is none', () => {
  const nilai = (kunci: string, satuan?: string) => nilaiAtribut(detail(), { kunci, label: '', satuan });
  expect([nilai('jumlah_sel'), nilai('rating_arus_a', 'A'), nilai('media'), nilai('constructor')]).toEqual([
    '0',
    '1.250 A',
    null,
    null,
  ]);
});

test.each([
  [{}, 'Koordinat milik peralatan ini — tiang 00012 belum berkoordinat.'],
  [{ tiang: { ...REKAMAN.tiang, latitude: -0.9, longitude: 122.7 } }, 'Koordinat tiang 00012 tempatnya terpasang.'],
  [{ tiang: null, latitude: 0, longitude: 0, gardu: { id: 'g', kodeGardu: 'LWK001' } }, /^Koordinat gardu LWK001/],
  [{ tiang: null, latitude: null }, null],
])('where the position of %j comes from', (lain, asal) => {
  const teks = asalPosisi(detail(lain));
  if (asal instanceof RegExp) expect(teks).toMatch(asal);
  else expect(teks).toBe(asal);
});

test('only a cell names what it stands in', () => {
  const [, , kubikel] = detail().kubikel;
  expect([teksLetak(detail({ indukNama: 'X' })), teksLetak(kubikel!)]).toEqual([
    'Melati · ULP KOTA',
    'di GH GH Kota · ULP —',
  ]);
});

test('pages end with the register, and a row that two pages have stands once', () => {
  const halaman = (offset: number, count: number, ...id: string[]) =>
    bacaHalaman({ total: 450, count, offset, peralatan: id.map((satu) => ({ id: satu })) }, 0);
  expect([halaman(0, 200), halaman(400, 50), halaman(200, 0)].map(offsetBerikutnya)).toEqual([
    200,
    undefined,
    undefined,
  ]);
  const rows = gabungHalaman([halaman(0, 2, 'a', 'b'), halaman(2, 2, 'b', 'c')]);
  expect(rows.map(({ id }) => id)).toEqual(['a', 'b', 'c']);
  expect(seksiPerJenis(detail().kubikel, [{ jenis: 'KUBIKEL', jumlah: 40 }])).toMatchObject([{ jumlah: 40 }]);
});

test('what was read before the signal went is shown with its time, for somebody may have changed it since', async () => {
  await emptyPhone();
  stopClock(new Date('2026-03-05T08:00:00+08:00'));
  jest.spyOn(asetPeralatanApi, 'detail').mockResolvedValue(detail());
  renderScreen(<DetailPeralatanScreen id="p/1" />);
  await advance(2000);
  expect(screen.getByText('Operasi')).toBeTruthy();
  expect(screen.queryByText(/^Data per/)).toBeNull();

  act(() => setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' }));
  await advance(2000);
  expect(screen.getByText('Data per 5 Mar 2026 08:00 WITA, belum bisa diperbarui.')).toBeTruthy();
  jest.useRealTimers();
});
