import { fmtTetap } from '@/shared/util/angka';

import type { KomponenHi } from '../rekaman-health-index';
import { rowsToRiwayat } from '../rekaman-riwayat';
import { jenjangWilayah } from './detail';
import { bobotEfektif, catatanPembatas, tanggalHi } from './health-index';
import { selisihSiangMalam } from './pengukuran';
import { uraikanEntri } from './riwayat';
import { tataTren } from './tren';

test('a sub-ULP that repeats its ULP is left out', () => {
  expect(jenjangWilayah({ up3: 'Lawaro', ulp: 'Kota', subUlp: ' KOTA' })).toEqual(['Lawaro', 'Kota']);
});

test.each([
  [100, 130, 'Malam +30.0 A (30%)'],
  [130, 100, 'Siang +30.0 A (30%)'],
  [50, 50, 'Malam +0.0 A (0%)'],
  [0, 5, 'Malam +5.0 A'],
])('day %d A against night %d A', (siang, malam, teks) => {
  expect(selisihSiangMalam(siang, malam).teks).toBe(teks);
});

describe('the trend', () => {
  const titik = (hari: number, iPeak: number, waktu: 'Siang' | 'Malam' | null = 'Siang') => ({
    tanggal: `2024-05-0${hari}`,
    waktu,
    iPeak,
  });

  test('spreads the dates evenly, oldest first, and labels at most five', () => {
    const tata = tataTren(
      [9, 8, 7, 6, 5, 4, 3, 2, 1].map((hari) => titik(hari, hari === 1 ? 10 : 110)),
      'both',
      364,
    )!;
    expect(tata.label).toEqual([
      { teks: '05-01', x: 34 },
      { teks: '05-04', x: 154 },
      { teks: '05-07', x: 274 },
      { teks: '05-09', x: 354 },
    ]);
    expect([tata.garis[0], tata.garis[4]]).toEqual([
      { nilai: 0, y: 144 },
      { nilai: 120, y: 14 },
    ]);
  });

  test.each([
    [[810], ['809.0', '809.5', '810.0', '810.5', '811.0']],
    [
      [810, 810.5],
      ['809.0', '809.6', '810.3', '810.9', '811.5'],
    ],
    [[0], ['0.0', '0.3', '0.5', '0.8', '1.0']],
    [
      [810, 812],
      ['809', '810', '811', '812', '813'],
    ],
  ])('of %j A names no two lines alike', (arus, nama) => {
    const data = arus.map((iPeak, ke) => titik(ke + 1, iPeak));
    const { garis, desimal } = tataTren(data, 'both', 364)!;
    expect(garis.map(({ nilai }) => fmtTetap(nilai, desimal))).toEqual(nama);
  });

  test('puts a single date in the middle, and draws only the chosen time', () => {
    const data = [titik(1, 50), titik(1, 70, 'Malam'), titik(2, 9, null)];
    expect(tataTren(data, 'Siang', 364)?.seri).toEqual([{ waktu: 'Siang', titik: [{ nilai: 50, x: 194, y: 79 }] }]);
    expect(tataTren(data.slice(2), 'both', 364)).toBeNull();
  });
});

describe('the history', () => {
  const foto = (history_id: string, jenis: string, ...urls: string[]) => ({
    history_id,
    jenis,
    foto_urls: JSON.stringify(urls),
  });
  function uraikan(row: object, fotoRows: Record<string, string>[] = []) {
    const rows = [
      { id: 'baru', aset_gardu_id: 'g', verified_at: 'T2', ...row },
      { id: 'lama', aset_gardu_id: 'g', created_at: 'T1' },
    ];
    const [entry, prev] = rowsToRiwayat(rows, fotoRows).history;
    return uraikanEntri(entry!, prev);
  }

  test('asks for a removed photo as the older entry had it', () => {
    const uraian = uraikan({}, [
      foto('lama', 'Trafo', 'a', 'b'),
      foto('baru', 'Trafo', 'a', 'c'),
      foto('lama', 'Gardu', 'g'),
      foto('baru', 'Gardu', 'g'),
    ]);
    expect(uraian.foto.map(({ status, url }) => `${status} ${url.split('/foto/')[1]}`)).toEqual([
      'tetap trafo/0?v=T2',
      'baru trafo/1?v=T2',
      'dihapus trafo/1?v=T1',
    ]);
    expect(uraian).toMatchObject({ ringkasan: '1 foto baru · 1 foto dihapus', tandaiBaru: true });
  });

  test.each([
    [{ changed_fields: '["kode_gardu","up3","up3Key",7,"tap"]', note: 'x' }, 'Kode Gardu, UP3 +1 · catatan', []],
    [{ changed_fields: '["ulpKey","updated_at"]' }, 'Kolom sistem', ['Kunci ULP', 'Updated At']],
    [{ changed_fields: '["data"]', action: 'CREATE' }, 'Aset dibuat', []],
  ])('sums up %j', (row, ringkasan, sistem) => {
    const uraian = uraikan(row);
    expect([uraian.ringkasan, uraian.sistem.map(({ label }) => label)]).toEqual([ringkasan, sistem]);
  });

  test('shows old and new values, and who was involved', () => {
    const snapshot_after = '{"statusOperasi":"aktif","owner":false}';
    const row = {
      changed_fields: '["statusOperasi","owner"]',
      snapshot_after,
      submitted_by_name: 'Eko',
      verified_by: 'Eko',
    };
    expect(uraikan(row)).toMatchObject({
      pelaku: 'Oleh Eko',
      utama: [
        { sebelum: '—', sesudah: 'aktif', warna: '#15803D' },
        { sesudah: 'Tidak', warna: undefined },
      ],
    });
    expect(uraikan({}).bisaDibuka).toBe(false);
  });
});

describe('the health index', () => {
  const BOBOT = { beban: 30, keseimbangan: 20, tegangan: 20, netral: 15, temuan: 15 };
  const komponen = (...skor: (number | null)[]) =>
    Object.entries(BOBOT).map(
      ([kunci, bobot], i) => ({ kunci, label: kunci.toUpperCase(), bobot, skor: skor[i] }) as KomponenHi,
    );

  test('shares out the weight of a component without data', () => {
    const efektif = (semua: KomponenHi[]) => semua.map((satu) => bobotEfektif(satu, semua));
    expect(efektif(komponen(1, 1, 1, null, 1))).toEqual([35, 24, 24, null, 18]);
    expect(efektif(komponen(1, 1, 1, 1, 1))).toEqual([null, null, null, null, null]);
  });

  test.each([
    [[80, 90, 15, 100, 85], 'Dibatasi paling tinggi 39 karena tegangan bernilai 15 (di bawah 20).'],
    [[35, 90, 35, 100, 85], 'Dibatasi paling tinggi 59 karena beban bernilai 35 (di bawah 40).'],
    [[80, 90, 40, 10, 85], null],
    [[35, 60, 60, 60, 60], null],
  ])('the scores %j are capped: %s', (skor, catatan) => {
    expect(catatanPembatas(komponen(...skor))).toBe(catatan);
  });

  test('dates are shown as they are written', () => {
    expect(['2024-03-05T23:00:00Z', '2024-13-05', 'besok', null].map(tanggalHi)).toEqual([
      '5 Mar 2024',
      '5 13 2024',
      'besok',
      '—',
    ]);
  });
});
