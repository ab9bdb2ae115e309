import { rowToAsetGardu } from '@/features/gardu/rekaman';
import { changePhotos, newPhoto } from '@/shared/form/photos';
import type { MutasiAntre } from '@/shared/laporan/antrean-rekaman';
import type { KomponenGardu } from '@/shared/master/komponen';
import { survivesSpoiltAnswers } from '@/testing/spoil';

import { denganGardu, isianBaru, isianKoreksi, ubahKomponen, type IsianInspeksi } from '../form/isian';
import { alasanBelum, alasanTerlambat, kunciDaftar, perubahanKoreksi } from '../form/periksa';
import { grupFotoKomponen } from '../komponen';
import { bacaBarisLaporan, bacaDetailLaporan, type LaporanInspeksiGardu } from '../rekaman';
import { fotoLain, selRincian, teksItem } from '../rincian';
import { terapkanAntrean } from './antrean';
import { itemKirimDari, type DraftKomponen } from './daftar-periksa';
import { hakKelolaLaporan, ringkasStatusKomponen, teksBuktiHadir } from './laporan';

const HARI = '2025-04-10';
const GARDU = { id: 'g', kodeGardu: 'LWK1', up3: null, ulp: null, penyulang: null, zona: null, alamat: null };
const ITEM = { key: 'a', masterTemuanId: null, kategori: 'Trafo', jenis: 'Bocor', prioritas: 'P1', jumlah: '1' };

const ubah = (isian: IsianInspeksi, kode: KomponenGardu, isi: Partial<DraftKomponen>): IsianInspeksi => ({
  ...isian,
  ...ubahKomponen(kode, () => isi)(isian),
});
const foto = (isian: IsianInspeksi, kode: KomponenGardu, source: 'camera' | 'gallery' = 'gallery') => ({
  ...isian,
  ...changePhotos(grupFotoKomponen(kode), () => [newPhoto({ uri: kode, width: 3, height: 4, source })])(isian),
});

/** Only one component is left, so that its own rule shows. */
function hanya(kode: KomponenGardu, tier: 1 | 2, isi: Partial<DraftKomponen>): IsianInspeksi {
  let isian: IsianInspeksi = { ...isianBaru(tier, HARI), gardu: { ...GARDU, latitude: -3, longitude: 114 } };
  for (const lain of ['GARDU', 'FCO', 'ARRESTER', 'TRAFO', 'PHBTR'] as const) {
    isian = ubah(isian, lain, lain === kode ? isi : { ada: false });
  }
  return isian;
}
const temuan = (item: Partial<typeof ITEM>) =>
  foto(hanya('TRAFO', 1, { kondisi: 'TEMUAN', items: [{ ...ITEM, ...item }] }), 'TRAFO');

test.each<[string, IsianInspeksi, string | null]>([
  ['no substation', isianBaru(1, HARI), 'pilih gardu'],
  [
    'a substation at 0, 0',
    { ...isianBaru(1, HARI), gardu: { ...GARDU, latitude: 0, longitude: 0 } },
    'gardu LWK1 belum berkoordinat — lengkapi di Kelola Aset Gardu',
  ],
  ['tomorrow', { ...isianBaru(1, HARI), tanggalInspeksi: '2025-04-11' }, 'tanggal tidak boleh melewati hari ini'],
  ['no mark', hanya('TRAFO', 1, {}), 'Trafo: pilih Baik atau Temuan'],
  ['no photo', hanya('TRAFO', 1, { kondisi: 'BAIK' }), 'tambahkan foto Trafo'],
  [
    'a photo being stamped',
    foto(hanya('TRAFO', 1, { kondisi: 'BAIK' }), 'TRAFO', 'camera'),
    'foto Trafo sedang distempel',
  ],
  ['a finding without an item', temuan({ kategori: ' ' }), 'tambahkan item temuan Trafo'],
  ['an item without priority', temuan({ prioritas: '' }), 'lengkapi jenis & prioritas item Trafo'],
  ['an item of none', temuan({ jumlah: '0' }), 'jumlah item Trafo wajib lebih dari 0'],
  ['one instrument to choose from', hanya('PHBTR', 2, {}), 'PHB-TR: centang Thermovision lalu isi angkanya'],
  ['two', hanya('FCO', 2, {}), 'FCO: centang minimal satu alat (Thermovision atau Partial Discharge)'],
  ['nothing', temuan({}), null],
])('a new inspection with %s', (_, isian, alasan) => expect(alasanBelum(isian, HARI)).toBe(alasan));

test('the tick that a concrete substation has taken comes back with another one, unless it was touched', () => {
  const pilih = (isian: IsianInspeksi, jenis: string): IsianInspeksi => ({
    ...isian,
    ...denganGardu(rowToAsetGardu({ id: jenis, kode_gardu: jenis, jenis }))(isian),
  });
  const beton = pilih(isianBaru(1, HARI), 'Beton');
  const disentuh = ubah(beton, 'FCO', { ada: false });
  const berisi = ubah(isianBaru(1, HARI), 'FCO', { kondisi: 'BAIK' });
  const semua = [beton, pilih(beton, 'Portal'), pilih(pilih(beton, 'Portal'), 'Beton'), pilih(disentuh, 'Portal')];
  expect([...semua, pilih(berisi, 'Beton')].map(({ daftar }) => daftar.FCO.ada)).toEqual([
    false,
    true,
    false,
    false,
    true,
  ]);
});

const REKAMAN = {
  id: 'i1',
  idLaporan: 'IGD-1',
  tanggalInspeksi: HARI,
  asetGarduId: 'g',
  createdBy: 'u1',
  latitude: -3,
  longitude: 114,
  createdAt: `${HARI}T01:00:00Z`,
  komponen: [{ komponen: 'TRAFO', kondisi: 'TEMUAN', fotoUrl: '/foto/a.jpg' }],
  items: [{ kategori: 'Trafo', komponen: 'TRAFO' }],
};
const buka = (rekaman: object, id = 'u1', amplop: object = {}): IsianInspeksi => ({
  ...isianBaru(1, HARI),
  ...isianKoreksi(bacaDetailLaporan({ laporan: { ...REKAMAN, ...rekaman }, ...amplop })!, { id, role: 'TL_ULP' }),
});

describe('a correction', () => {
  const tanpaLain = (isian: IsianInspeksi) =>
    (['GARDU', 'FCO', 'ARRESTER', 'PHBTR'] as const).reduce((lama, kode) => ubah(lama, kode, { ada: false }), isian);

  test('needs a change, and of another’s record a reason; old items may stay incomplete', () => {
    const isian = buka({
      komponen: ['GARDU', 'FCO', 'ARRESTER', 'PHBTR']
        .map((komponen) => ({ komponen, kondisi: 'TIDAK_ADA' }))
        .concat(REKAMAN.komponen),
    });
    expect(alasanBelum({ ...isian, alasan: 'tanpa perubahan' }, HARI)).toBe('belum ada yang diubah');
    const diubah = { ...isian, catatan: 'Pagar rusak' };
    expect([
      alasanBelum(diubah, HARI),
      alasanBelum({ ...diubah, koreksi: { ...isian.koreksi!, pengguna: { id: 'u2', role: 'TL_ULP' } } }, HARI),
    ]).toEqual([null, 'isi alasan koreksi']);
    expect(alasanTerlambat(diubah, '2025-04-11')).toContain('sudah lewat hari simpan laporan');
  });

  test('on a phone whose clock is a day behind can keep the day of the inspection', () => {
    const isian = { ...tanpaLain(buka({})), catatan: 'Pagar rusak', alasan: 'Salah catat' };
    const baru = { ...isian, koreksi: null };
    const kemarin = '2025-04-09';
    expect([isian, baru].flatMap((satu) => [alasanBelum(satu, kemarin), alasanTerlambat(satu, kemarin)])).toEqual([
      null,
      null,
      'tanggal tidak boleh melewati hari ini',
      'tanggal tidak boleh melewati hari ini',
    ]);
  });

  test.each([
    ['a record whose content is closed', { isiTertutup: true }, 'tertutup'],
    ['an old record with findings', { komponen: null, jumlahTemuan: 1 }, 'temuan'],
    [
      'an old record with measurements',
      { komponen: null, tier: 2, pengukuran: [{ alat: 'PD', nilaiDb: 1, tingkat: 'NORMAL' }] },
      'ukur',
    ],
    ['an old record with neither', { komponen: null }, null],
  ])('of %s', (_, rekaman, kunci) => {
    const isian = buka(rekaman);
    expect([kunciDaftar(isian), perubahanKoreksi(isian as never).daftar]).toEqual([kunci, false]);
    expect(alasanBelum({ ...isian, tanggalInspeksi: '2025-04-09' }, HARI)).toBeNull();
  });

  test('sends the checklist of an old record only once a component is ticked', () => {
    const isian = tanpaLain(buka({ komponen: null }));
    const dicentang = foto(ubah(isian, 'TRAFO', { ada: true, kondisi: 'BAIK' }), 'TRAFO');
    expect(perubahanKoreksi(dicentang as never)).toMatchObject({ daftar: true, tanggal: false, catatan: false });
  });
});

const baris = (isi: object) => bacaBarisLaporan({ id: 'i1', idLaporan: 'IGD-1', tanggalInspeksi: HARI, ...isi })!;
const mutasi = (aksi: string, status: string, isi: Partial<MutasiAntre> = {}) =>
  ({
    type: `inspeksi_gardu.${aksi}`,
    resourceId: 'i1',
    payload: null,
    snapshot: null,
    clientActionAt: 0,
    status,
    lastError: status === 'pending' ? null : 'ditolak',
    ...isi,
  }) as MutasiAntre;
const snapshot = { laporan: { id: 'i1', tanggalInspeksi: HARI } };

test.each<[string, LaporanInspeksiGardu[], MutasiAntre[], object]>([
  [
    'a save whose copy is listed',
    [baris({ idLaporan: '' })],
    [mutasi('simpan', 'pending', { snapshot })],
    { lokal: true },
  ],
  [
    'a dropped save',
    [],
    [mutasi('simpan', 'dropped', { snapshot })],
    { lokal: true, kirim: { keadaan: 'gagal', aksi: 'simpan', pesan: 'ditolak' } },
  ],
  [
    'a save that the server has',
    [baris({})],
    [mutasi('simpan', 'failed_permanent', { snapshot })],
    { idLaporan: 'IGD-1' },
  ],
  [
    'a correction behind a refused one',
    [baris({})],
    [
      mutasi('koreksi', 'failed_permanent'),
      mutasi('koreksi', 'pending', { payload: { tanggalInspeksi: '2025-04-01' } }),
    ],
    { menunggu: 'koreksi', kirim: { keadaan: 'gagal' }, tanggalInspeksi: '2025-04-01' },
  ],
  [
    'a cancelled save when the clock was set back in between',
    [],
    [mutasi('simpan', 'pending', { snapshot, clientActionAt: 2 }), mutasi('batal', 'pending', { clientActionAt: 1 })],
    { status: 'DIBATALKAN', menunggu: 'batal' },
  ],
  ['a refused cancellation', [baris({})], [mutasi('batal', 'failed_permanent')], { status: 'AKTIF' }],
  ['an accepted cancellation', [baris({})], [mutasi('batal', 'sync_scheduled')], { status: 'DIBATALKAN' }],
])('the list shows %s', (_, rows, antrean, hasil) => expect(terapkanAntrean(rows, antrean)).toMatchObject([hasil]));

test('a record of any shape is read, and its texts stay as they are', () => {
  expect(bacaBarisLaporan({ id: ' ' })).toBeNull();
  expect(
    bacaBarisLaporan({
      id: ' x ',
      tier: '2',
      status: 'dibatalkan',
      jarakGarduM: '12.5',
      latitude: '',
      petugas: ' ',
      createdByName: 'Adi',
    }),
  ).toMatchObject({
    id: ' x ',
    tier: 2,
    status: 'AKTIF',
    jarakGarduM: 12.5,
    latitude: null,
    petugas: 'Adi',
    kodeGardu: '—',
  });
  const detail = bacaDetailLaporan({
    id: 'i',
    jumlahTemuan: 3,
    jumlahTemuanTerbaca: 2,
    komponen: [{ komponen: 'TRAFO', kondisi: 'BAIK' }],
  });
  expect(detail!.laporan).toMatchObject({ isiTertutup: true, statusKomponen: { TRAFO: 'BAIK' } });
});

test('rights, presence and summary', () => {
  const laporan = { status: 'AKTIF', createdBy: 'u1', createdAt: `${HARI}T01:00:00Z` } as const;
  const diambil = [{ id: 't', idLaporan: 't', status: 'on_progress', komponen: null, deskripsi: null }];
  expect(hakKelolaLaporan(laporan, diambil, { id: 'u1', role: 'INSPEKSI' }, HARI)).toEqual({
    pemilik: true,
    koreksi: true,
    batal: false,
    wajibAlasan: false,
    bolehFoto: true,
  });
  expect(hakKelolaLaporan(laporan, diambil, { id: 'u2', role: 'INSPEKSI' }, HARI)).toMatchObject({
    koreksi: false,
    bolehFoto: false,
  });
  expect([teksBuktiHadir('JAUH', 1234), teksBuktiHadir('DI_LOKASI', 0), teksBuktiHadir('JAUH', null)]).toEqual([
    'Susulan · dicatat 1,2 km dari gardu',
    'Di lokasi · 0 m',
    'Susulan · jauh dari gardu',
  ]);
  expect(ringkasStatusKomponen({ GARDU: 'TEMUAN', TRAFO: 'TEMUAN', PHBTR: 'TIDAK_ADA' })).toBe(
    'Gardu, Trafo temuan · 1 tidak ada',
  );
  expect(itemKirimDari({ ...ITEM, jumlah: '2,5', prioritas: ' ' }, 'TRAFO')).toMatchObject({
    jumlah: 3,
    prioritas: null,
  });
});

test('an answer with a spoilt field harms neither the detail nor the correction', () => {
  const ukur = { alat: 'PD', nilaiDb: 3, tingkat: 'WASPADA', fotoUrls: ['/foto/pd.jpg'] };
  const jawaban = {
    laporan: {
      ...REKAMAN,
      tier: 2,
      alat: ['PD'],
      buktiHadir: 'JAUH',
      jarakGarduM: 1234,
      statusKomponen: { TRAFO: 'TEMUAN' },
      komponen: [{ komponen: 'TRAFO', kondisi: 'TEMUAN', fotoUrl: '/foto/a.jpg', pengukuran: [ukur] }],
      items: [{ kategori: 'Trafo', jenis: 'Bocor', prioritas: 'P1', jumlah: 1, komponen: 'TRAFO' }],
      fotoGabungan: ['/foto/b.jpg'],
    },
    temuan: [{ id: 't', idLaporan: 'TMN-1', status: 'OPEN', komponen: 'TRAFO' }],
    gardu: { id: 'g', kodeGardu: 'LWK1', latitude: -3, longitude: 114 },
    riwayat: [{ ...REKAMAN, id: 'lama' }],
  };
  survivesSpoiltAnswers(jawaban, bacaDetailLaporan, (detail) => {
    if (!detail) return;
    selRincian(detail);
    fotoLain(detail.laporan);
    detail.laporan.items.forEach((item) => teksItem(item));
    isianKoreksi(detail, { id: 'u1', role: 'TL_ULP' });
  });
});
