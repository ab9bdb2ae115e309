import { materialDari } from '@/components/laporan/form/rincian/baris';
import { pengukuranGarduApi } from '@/features/gardu/data/pengukuran';
import { isianGarduBaru } from '@/features/gardu/form/isian';
import { namaSlot, semuaSlot, slotTampil } from '@/features/pengukuran-gardu/form/slot-foto';
import { createForm } from '@/shared/form/form';
import { newPhoto } from '@/shared/form/photos';
import type { PlainObject } from '@/shared/util/json';
import { setSinyal } from '@/testing/laporan';

import type { RekamanSeimbang } from '../data';
import { cariUsulan } from './cari-usulan';
import { isianDariRekaman } from './dari-rekaman';
import { DRAF_SEIMBANG } from './draf';
import {
  FIELD_FOTO_FASA,
  isianBaru,
  lepasUsulan,
  terapkanUsulan,
  ubahNilai,
  ukuranTampil,
  type IsianSeimbang,
} from './isian';
import { alasanSeimbang, tempatFotoSeimbang } from './periksa';

const NILAI = { r: '100', s: '50,5', t: '30', n: '40', ff: '380', fn: '287,5' };
const SET = { sebelum: NILAI, sesudah: NILAI };
const KOSONG = isianBaru(isianGarduBaru(null, { kind: 'new' }, { asetGarduId: '', workOrderId: '' }), '2026-01-05');
const foto = (nama: string) => [newPhoto({ uri: `file:///${nama}.jpg`, width: 3, height: 4, source: 'gallery' })];

/** Complete in both modes. */
function lengkap(beda: Partial<IsianSeimbang> = {}, tanpaFoto: string[] = []): IsianSeimbang {
  const jurusan = ['a', 'b'].map((id) => ({ id, diseimbangkan: id === 'b', ...SET }));
  const slot = semuaSlot(FIELD_FOTO_FASA, jurusan);
  const tempat = [...slot.map((satu) => satu.tempat), 'eviden_gardu', 'eviden_pekerjaan'];
  return {
    ...KOSONG,
    up3: 'Lawaro',
    ulp: 'Kota',
    asetGarduId: 'g1',
    kodeGardu: 'GD-1',
    garduSnapshot: { fasa: 3 },
    induk: SET,
    jurusan,
    photos: Object.fromEntries(tempat.filter((satu) => !tanpaFoto.includes(satu)).map((satu) => [satu, foto(satu)])),
    ...beda,
  };
}

const set = (sebelum: object, sesudah: object = {}) => ({
  sebelum: { ...NILAI, ...sebelum },
  sesudah: { ...NILAI, ...sesudah },
});
const perJurusan = (...daftar: ReturnType<typeof set>[]): Partial<IsianSeimbang> => ({
  modeUkur: 'JURUSAN',
  jurusan: daftar.map((nilai, ke) => ({ id: 'ab'[ke]!, diseimbangkan: false, ...nilai })),
});
const tanpaTiga = { s: '', t: '', ff: '' };

test.each<[Partial<IsianSeimbang>, string[], string | null]>([
  [{}, [], null],
  [{ tanggal: '', asetGarduId: null }, [], 'Tanggal wajib diisi'],
  [{ asetGarduId: null, ulp: '' }, [], 'Aset Gardu wajib dipilih'],
  [{ ulp: ' ' }, [], 'ULP wajib diisi'],
  [{ induk: set({ t: '' }, { s: 'abc' }) }, [], 'Pengukuran S (sesudah) harus angka'],
  [{ induk: set({ ff: '1' }, { n: '' }) }, [], 'Pengukuran N (sesudah) wajib diisi'],
  [{ induk: set({ r: '-5', ff: '300', fn: '100' }, { ff: '450', fn: '288' }) }, [], null],
  [{ induk: set({ fn: '300' }, { ff: '455' }) }, [], 'Tegangan FF (sesudah) harus antara 300–450 V (input: 455 V)'],
  [{ induk: set({ fn: '288,1' }) }, ['r_sebelum'], 'Tegangan FN (sebelum) harus antara 100–288 V (input: 288.1 V)'],
  [{}, ['t_sebelum', 's_sesudah'], 'Foto S (sesudah) wajib diisi'],
  [{ garduSnapshot: { fasa: 1 }, induk: set(tanpaTiga, { ff: '1' }) }, ['s_sebelum', 'ff_sesudah'], null],
  [{ garduSnapshot: { fasa: 2 }, induk: set(tanpaTiga) }, [], 'Pengukuran S (sebelum) wajib diisi'],
  [perJurusan(SET), [], 'Mode per jurusan butuh minimal 2 jurusan'],
  [perJurusan(set({ n: '' }), SET), ['r_sebelum'], null],
  [perJurusan(set({}, { fn: '' }), set({ r: '' })), [], 'Jurusan 1 (sesudah): tegangan FN wajib diisi'],
  [perJurusan(SET, set({ r: '-5' })), [], 'Jurusan 2 (sebelum): arus Fasa R tidak boleh negatif'],
  [perJurusan(SET, SET), ['b|n_sesudah'], 'Jurusan 2 (sesudah): foto Netral (N) wajib diisi'],
  [{}, ['eviden_gardu', 'eviden_pekerjaan'], 'Foto Eviden Gardu wajib diisi (minimal 1)'],
  [{}, ['eviden_pekerjaan'], 'Foto Eviden Pekerjaan wajib diisi (minimal 1)'],
  [{ materials: materialDari([{ item: 'Kabel', jumlah: '0' }]) }, [], 'Jumlah tiap material wajib diisi'],
])('the check, case %#', (beda, tanpaFoto, alasan) => {
  expect(alasanSeimbang(lengkap(beda, tanpaFoto), { role: 'HAR_KONSTRUKSI', edit: false })).toBe(alasan);
});

test('a correction isn’t held back for photos that its report still waits for', () => {
  const tanpaFoto = lengkap({}, ['r_sebelum', 'eviden_gardu']);
  const periksa = (ditunggu: Set<string>) => alasanSeimbang(tanpaFoto, { role: 'TL_ULP', edit: true, ditunggu });
  expect(periksa(new Set(tempatFotoSeimbang(tanpaFoto)))).toBeNull();
  expect(periksa(new Set(['r_sebelum']))).toBe('Foto Eviden Gardu wajib diisi (minimal 1)');
});

test('an administrator picks the executor, but only of a new report', () => {
  expect(alasanSeimbang(lengkap(), { role: 'ADMIN', edit: false })).toBe('Pilih eksekutor: YANTEK atau NON-YANTEK.');
  expect(alasanSeimbang(lengkap(), { role: 'ADMIN', edit: true })).toBeNull();
});

test('a draft gives back all that was entered, in both modes', () => {
  const isian = lengkap({
    modeUkur: 'JURUSAN',
    eksekutor: 'NON-YANTEK',
    pelaksana: 'CV Maju',
    keterangan: 'Pindah 4 pelanggan',
    tanggal: '2026-01-02',
    latitude: '-3.3',
    longitude: '114.5',
    koordinatSource: 'EXIF',
    namaGardu: 'Jl. Mawar',
    usulanDipakai: '5 Agu 2024 · Siang',
    induk: set({ r: '1' }, { fn: '2' }),
    materials: materialDari([{ kategori: 'Kabel', item: 'NYY', jumlah: '1,5', satuan: 'm' }], { terlipat: false }),
  });
  const data = JSON.parse(JSON.stringify(DRAF_SEIMBANG.toDraft(isian))) as PlainObject;
  const tanpaKunci = (nilai: object): unknown =>
    JSON.parse(
      JSON.stringify(nilai, (nama, isi: unknown) => (nama === 'key' || nama === 'stampedAt' ? undefined : isi)),
    );
  expect(tanpaKunci({ ...KOSONG, ...DRAF_SEIMBANG.fromDraft(data) })).toEqual(tanpaKunci(isian));
  expect(data).toMatchObject({ rSebelum: '1', fotoSlots: { r_sebelum: {} }, fotoJurusan: { 'b|fn_sesudah': {} } });
});

test('of a single-phase substation S, T and FF count in no set, not even those of a proposal', () => {
  const lama = lengkap({ garduSnapshot: { fasa: 1 } });
  const isian = ukuranTampil(lama);
  expect([isian.induk, ...isian.jurusan]).toMatchObject([0, 1, 2].map(() => set(tanpaTiga, tanpaTiga)));
  expect(slotTampil(FIELD_FOTO_FASA, isian).map(({ tempat }) => tempat)).toEqual([
    ...['r_sebelum', 'r_sesudah', 'n_sebelum', 'n_sesudah', 'fn_sebelum', 'fn_sesudah'],
  ]);

  const terisi = terapkanUsulan({ label: 'kemarin', jurusan: [NILAI, NILAI] }, lama);
  expect(terisi).toMatchObject({ modeUkur: 'JURUSAN', usulanDipakai: 'kemarin' });
  expect(ukuranTampil(terisi).jurusan[1]).toMatchObject({ sebelum: { r: '100', ...tanpaTiga }, sesudah: { r: '' } });
});

test('another substation takes a proposal’s readings out again, but not what was typed since', () => {
  const terisi = terapkanUsulan({ label: 'kemarin', jurusan: [NILAI, NILAI] }, lengkap());
  const { id } = terisi.jurusan[0]!;
  const diketik = { ...terisi, ...ubahNilai(id, { fase: 'r', sisi: 'sebelum' }, '90')(terisi) };
  const draf = { ...KOSONG, ...DRAF_SEIMBANG.fromDraft(DRAF_SEIMBANG.toDraft(diketik)) };
  for (const isian of [diketik, draf]) {
    const { jurusan, usulanDipakai } = lepasUsulan(isian);
    expect(jurusan?.map(({ sebelum }) => Object.values(sebelum).join())).toEqual(['90,,,,,', ',,,,,']);
    expect(usulanDipakai).toBeNull();
  }
});

test('a photo without its stamp is called by its direction’s number', () => {
  expect(namaSlot(FIELD_FOTO_FASA, lengkap(), 'b|fn_sesudah')).toBe('Jurusan 2 FN (sesudah)');
});

test('a copy without its directions never reaches the form', () => {
  expect(isianDariRekaman({ laporan: { id: 'L1', mode: 'JURUSAN' } } as RekamanSeimbang, [])).toBe('tidak-lengkap');
});

test('only the substation that was picked last gets to propose', async () => {
  setSinyal(true);
  const jawab: (() => void)[] = [];
  jest.spyOn(pengukuranGarduApi, 'terakhir').mockImplementation(({ kodeGardu: tanggal }) => {
    const laporan = { mode: 'JURUSAN', tanggal, jurusan: [{}, {}] };
    return new Promise((resolve) => jawab.push(() => resolve({ laporan })));
  });
  const form = createForm({ kind: 'new' }, KOSONG, 'filling');
  const [pertama, kedua] = ['A', 'B'].map((id) => {
    form.change({ asetGarduId: id });
    return cariUsulan(form, { id, kodeGardu: id });
  });
  jawab[1]!();
  await kedua;
  jawab[0]!();
  await pertama;
  expect(form.read().usulan?.label).toBe('B');
});
