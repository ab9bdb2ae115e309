/*
 * Builds a session from a server answer, a phone copy or both, lets `patroliKini` merge them, and
 * checks what `tawaranSesi` offers on the result. Each row of the table passes through
 * `ditawarkan`, which fills in defaults and reduces the offers to the names of those that are
 * true. The last test takes the same merged session to `hitunganKelola` instead, to check its
 * counts.
 */
import type { PatrolRow } from '@/shared/mutation-queue/queue/patroli';
import { testHasil, testSesi } from '@/testing/inspeksi-rutin';

import type { HasilInspeksi, SesiInspeksi } from '../rekaman';
import { cobaBacaDetail, type DetailSesiServer } from '../rekaman-server';
import { ANTREAN_KOSONG, patroliKini } from './patroli';
import { SLOT_KOSONG } from './sesi';
import { hitunganKelola } from './tampilan';
import { tawaranSesi, type TawaranSesi } from './tawaran';

/**
 * Two days after the default `tanggalInspeksi` below. The row about 60 days replaces it with
 * 2025-06-10, which is 61 days after.
 */
const HARI_INI = '2025-04-12';
/**
 * The id equals the default `createdBy`, which makes this user the session's own officer.
 */
const PETUGAS = { id: 'u1', role: 'INSPEKSI' };
const PEMIMPIN = { id: 'tl', role: 'TL_ULP' };
const SATU = [testHasil('h1')];

/**
 * `kepala` is spread last so that a row can replace any default. No tier is given, yet the rows
 * that fill slot 1 expect it to matter, so the session has to come out with tier 1.
 */
const dariServer = (kepala: Record<string, unknown>, hasil: readonly HasilInspeksi[] = SATU, temuan: unknown[] = []) =>
  cobaBacaDetail({
    inspeksi: { id: 's', status: 'SELESAI', tanggalInspeksi: '2025-04-10', createdBy: 'u1', ...kepala },
    hasil,
    temuan,
  });

interface Sumber {
  server?: DetailSesiServer | null;
  lokal?: SesiInspeksi;
}
/** The patrol with all results of the phone, which the server has yet to get. */
function sesiKini({ server = null, lokal: hp }: Sumber): DetailSesiServer | null {
  const baris = (hp?.hasil ?? []).map(({ id }) => ({ id, type: 'inspeksi_rutin.hasil', resource_id: id }));
  // The cast hides that these rows have three fields only. Should `patroliKini` come to read
  // another column, it gets undefined here without a type error.
  const antrean = { baris: baris as unknown as PatrolRow[], fotoUtama: [] };
  const jawaban = server && { isi: server, sebelum: ANTREAN_KOSONG };
  return patroliKini({ jawaban, segar: true, lokal: hp ?? null, antrean });
}

/**
 * `sesi` is left out because `ditawarkan` builds it from the two sources.
 */
type Keadaan = Sumber & Partial<Omit<Parameters<typeof tawaranSesi>[0], 'sesi'>>;

function ditawarkan({ server, lokal: hp, ...keadaan }: Keadaan): string[] {
  // `dariServer` follows from whether there is a server answer, so a row with a phone copy alone
  // counts as unknown to the server.
  const dasar = { dariServer: !!server, dariSalinan: false, user: PETUGAS, aktifTier: SLOT_KOSONG, hariIni: HARI_INI };
  const tawaran = tawaranSesi({ ...dasar, ...keadaan, sesi: sesiKini({ server, lokal: hp }) });
  // Sorted, so the expected lists must be alphabetical, whatever the order of the keys in the
  // offers.
  return (Object.keys(tawaran) as (keyof TawaranSesi)[]).filter((nama) => tawaran[nama]).sort();
}

/**
 * Shares the id `s` with the server's head, so that both stand for one patrol.
 */
const lokal = (beda: Partial<SesiInspeksi>) => ({ lokal: testSesi('s', beda) });

// Slot 1 decides several rows: holding `x`, it blocks `lanjutkan` and, for an own session that is
// AKTIF, brings `selesaikan`. Holding `s` itself, it brings neither.
test.each<[string, Keadaan, string[]]>([
  [
    'an officer may continue, correct or cancel their ended patrol',
    { server: dariServer({}) },
    ['batal', 'koreksi', 'lanjutkan', 'ubah'],
  ],
  [
    'but not continue it beside a running one',
    { server: dariServer({}), aktifTier: { 1: testSesi('x'), 2: null } },
    ['batal', 'koreksi', 'ubah'],
  ],
  [
    'and ends one that was reopened meanwhile, which keeps the running one from the server',
    { server: dariServer({ status: 'AKTIF' }), aktifTier: { 1: testSesi('x'), 2: null } },
    ['batal', 'koreksi', 'selesaikan', 'ubah'],
  ],
  [
    'but not here what runs on this phone',
    { server: dariServer({ status: 'AKTIF' }), aktifTier: { 1: testSesi('s'), 2: null } },
    ['batal', 'koreksi', 'ubah'],
  ],
  [
    'nor after 60 days, and then they name a reason',
    { server: dariServer({}), hariIni: '2025-06-10' },
    ['batal', 'koreksi', 'perluAlasan', 'ubah'],
  ],
  ['a copy for times without a signal is only for reading', { server: dariServer({}), dariSalinan: true }, []],
  [
    'a team lead acts in the place of the officer',
    { server: dariServer({}), user: PEMIMPIN },
    ['batal', 'bukaLagi', 'koreksi', 'perluAlasan', 'tambahHasil', 'ubah'],
  ],
  [
    'and ends what still runs',
    { server: dariServer({ status: 'AKTIF', objek: 'GARDU' }), user: PEMIMPIN },
    ['batal', 'koreksi', 'perluAlasan', 'selesaikan', 'ubah'],
  ],
  [
    'a cancelled patrol is restored or removed by its lead',
    { server: dariServer({ status: 'DIBATALKAN' }), user: PEMIMPIN },
    ['hapusPermanen', 'pulihkan'],
  ],
  ['and only removed by its officer', { server: dariServer({ status: 'DIBATALKAN' }) }, ['hapusPermanen']],
  ['one without results is deleted', lokal({}), ['hapus', 'koreksi', 'ubah']],
  ['one with results on the phone alone is cancelled', lokal({ hasil: SATU }), ['batal', 'koreksi', 'ubah']],
  [
    'also while the server has none of them',
    { server: dariServer({ status: 'AKTIF' }, []), ...lokal({ hasil: SATU }) },
    ['batal', 'koreksi', 'ubah'],
  ],
  [
    'work on a finding keeps the officer from cancelling',
    { server: dariServer({}, SATU, [{ id: 't', status: 'delegasi' }]) },
    ['koreksi', 'lanjutkan', 'ubah'],
  ],
  ['another officer gets nothing', { server: dariServer({}), user: { id: 'u2', role: 'INSPEKSI' } }, []],
])('%s', (_, keadaan, hasil) => expect(ditawarkan(keadaan)).toEqual(hasil));

test('findings that the server has yet to make count as open', () => {
  const temuan = { kondisi: 'TEMUAN', items: [{ kategori: 'VEGETASI' }, { kategori: 'TIANG' }] } as never;
  const sumber = { server: dariServer({}), lokal: testSesi('s', { hasil: [...SATU, testHasil('h2', temuan)] }) };
  // `h1` is on both sides but counts once, which gives 2 results with `h2`. The two items of `h2`
  // make the 2 open findings.
  expect(hitunganKelola(sesiKini(sumber)!)).toEqual({ jumlahHasil: 2, jumlahTemuanOpen: 2, temuanBerjalan: false });
});
