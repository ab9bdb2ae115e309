import { normalisasiItemTugas, type ItemTugas } from './item';
import { woDijawab, type LaporanGardu } from './wo-dijawab';

const tugas = (isi: object): ItemTugas => normalisasiItemTugas({ sumber: 'WO', id: 'w1', ...isi })!;

describe('the order that a new report of a substation answers', () => {
  const laporan = { modul: 'pengukuran_gardu', asetGarduId: 'g1', tanggal: '2026-01-05' } as const;
  const siang: LaporanGardu = { ...laporan, waktu: 'Siang', modeUkur: 'INDUK' };
  const wo = (id: string, isi: object = {}) =>
    tugas({ id, jenis: 'pengukuran_gardu', asetGarduId: 'G1', dibuatPada: '2026-01-05T01:00:00Z', ...isi });

  test.each<[string, string | null, Partial<LaporanGardu>, ...ItemTugas[]]>([
    ['the first of two that fit', 'a', {}, wo('lain', { asetGarduId: 'g2' }), wo('a'), wo('b')],
    ['one for this time and mode', 'a', {}, wo('a', { waktuUkur: 'SIANG', modeUkur: 'INDUK' })],
    ['not one for another time', 'b', {}, wo('a', { waktuUkur: 'MALAM' }), wo('b')],
    ['not one for another mode', null, {}, wo('a', { modeUkur: 'JURUSAN' })],
    ['one for any mode while none is chosen', 'a', { modeUkur: null }, wo('a', { modeUkur: 'JURUSAN' })],
    ['not one that he has reported', 'b', {}, { ...wo('a'), dilaporkan: true }, wo('b')],
    ['not one that somebody has reported', null, {}, wo('a', { statusAsli: 'PENDING' })],
    ['one that was given out early on the day of the work', 'a', {}, wo('a', { dibuatPada: '2026-01-04T16:30:00Z' })],
    ['not one that was given out later', null, {}, wo('a', { dibuatPada: '2026-01-05T16:30:00Z' })],
    ['not one for maintenance', null, {}, wo('a', { jenis: 'pemeliharaan_gardu' })],
    ['one for balancing', 'b', { modul: 'penyeimbangan_gardu' }, wo('a'), wo('b', { jenis: 'penyeimbangan_gardu' })],
  ])('%s', (_, id, isi, ...kotak) => {
    expect(woDijawab(kotak, { ...siang, ...isi }, 'HAR_KONSTRUKSI')?.id ?? null).toBe(id);
  });

  test('none for a role that makes no such reports', () => {
    expect(woDijawab([wo('a')], siang, 'HAR_ROW')).toBeNull();
  });
});
