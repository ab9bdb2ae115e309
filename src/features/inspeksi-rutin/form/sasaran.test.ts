/*
 * Checks what the result form settles on from its address, the session it was opened for and the
 * queues: something to record, or a page with a message. Raw rows pass through bacaDetail in
 * `server`, `terbaca` merges them with the phone's copy by way of patroliKini, and `koreksi` runs
 * sasaranKoreksi on the outcome for result 'h'. The queue given to patroliKini stays empty, so
 * what waits or was refused reaches the code through the second argument of `koreksi`.
 */
import { startOf } from '@/shared/form/edit-start';
import { testHasil, testSesi } from '@/testing/inspeksi-rutin';

import { ANTREAN_KOSONG, patroliKini } from '../aturan/patroli';
import type { HasilInspeksi } from '../rekaman';
import { bacaDetail, type DetailSesiServer } from '../rekaman-server';
import { EDIT_HASIL } from './draf';
import { isianAwal } from './isian';
import {
  bacaParamHasil,
  sasaranBaru,
  sasaranKoreksi,
  sasaranSusulan,
  sasaranTambahan,
  temuanPengunci,
  type Sasaran,
  type SesiTerbaca,
} from './sasaran';

const eviden = (url: string) => [{ id: 't', status: 'OPEN', idLaporan: 'T-1', fotoEvidenUrls: [url] }];
/**
 * The session belongs to 'u1', the user that `terbaca` supplies, so a correction is allowed unless
 * a test passes another createdBy.
 */
const server = (hasil: object[], inspeksi: object = {}) =>
  bacaDetail({
    inspeksi: { id: 's', createdBy: 'u1', status: 'AKTIF', tanggalInspeksi: '2025-04-10', ...inspeksi },
    hasil,
  });
type Isi = Partial<Pick<SesiTerbaca, 'segar' | 'lokal' | 'online'>> & { server?: DetailSesiServer };
function terbaca({ server: jawaban, segar = false, lokal: hp = null, online = true }: Isi): SesiTerbaca {
  const isi = jawaban ? { isi: jawaban, sebelum: ANTREAN_KOSONG } : null;
  const sesi = patroliKini({ jawaban: isi, segar, lokal: hp, antrean: ANTREAN_KOSONG });
  return { sesi, segar, lokal: hp, online, hariIni: '2025-04-10', user: { id: 'u1', role: 'INSPEKSI' } };
}
const lokal = (...hasil: HasilInspeksi[]) => testSesi('s', { hasil });
const TENANG = { menunggu: false, ditolak: false, koreksiDitolak: false, foto: [] };
const MENUNGGU = { ...TENANG, menunggu: true };
const koreksi = (isi: Isi, antrean: Parameters<typeof sasaranKoreksi>[1]['antrean'] = TENANG) =>
  sasaranKoreksi(terbaca(isi), { hasil: 'h', denganAlasan: false, antrean });
/**
 * A page gives its message instead of a note, so a correction that stops unexpectedly shows its
 * reason in the failed comparison.
 */
const catatan = (sasaran: ReturnType<typeof koreksi>) =>
  sasaran.jenis === 'halaman' ? sasaran.pesan : sasaran.asal?.catatan;

// The third row has two switches on: susulan outranks tambah, and the result then comes from
// `ubah`. A repeated parameter counts by its first value, so ['h', 'x'] gives 'h'. A switch is on
// at '1' alone, which is why 'ya' falls back to 'baru', and a tier of '3' is dropped.
test.each([
  [{}, 'baru', ''],
  [{ tambah: '1', sesi: 's', alasan: '1' }, 'tambahan', ''],
  [{ susulan: '1', ubah: 'h', tambah: '1' }, 'susulan', 'h'],
  [{ koreksi: ['h', 'x'], susulan: '1' }, 'koreksi', 'h'],
  [{ tambah: 'ya', tier: '3', lain: '1' }, 'baru', ''],
])('the address %j opens one kind of form', (params, jenis, hasil) => {
  expect(bacaParamHasil(params)).toMatchObject({ jenis, hasil, tier: undefined });
});

// The rows are computed while the file loads, so the helpers they call must be declared above.
// `koreksi({}, MENUNGGU)` has no session at all, yet speaks of waiting, because that check comes
// before the search for the result. In the last row the result is found, and the other owner is
// what stops it.
test.each([
  [sasaranBaru(null, '2'), /^Tidak ada sesi inspeksi aktif\. .* Inspeksi Tier 2\.$/],
  [sasaranSusulan(null, ''), /^Draf susulan tidak ditemukan/],
  [sasaranTambahan(terbaca({})), 'Sesi tidak ditemukan.'],
  [sasaranTambahan(terbaca({ server: server([], { createdBy: 'u2' }) })), /tidak berhak/],
  [koreksi({ online: false }), 'Hasil tidak ditemukan di HP ini — buka lagi saat online.'],
  [koreksi({}, MENUNGGU), 'Perubahan menunggu terkirim.'],
  [koreksi({ server: server([{ id: 'h' }], { createdBy: 'u2' }), segar: true }), /tidak berhak/],
])('without anything to record, the form says so', (sasaran, pesan) => {
  expect(sasaran).toMatchObject({ jenis: 'halaman', pesan: expect.stringMatching(pesan) as string });
});

test.each([
  ['the server’s answer of just now', { segar: true }, TENANG, 'server'],
  ['the phone’s copy while a change waits', { segar: false }, MENUNGGU, 'hp'],
  ['the phone’s copy rather than an answer of before', { segar: false }, TENANG, 'hp'],
  ['an answer of before when there is nothing else', { segar: false, lokal: null }, TENANG, 'server'],
])('a correction begins from %s', (_, isi, antrean, asal) => {
  const keduanya = {
    server: server([{ id: 'h', catatan: 'server' }]),
    lokal: lokal(testHasil('h', { catatan: 'hp' })),
  };
  // The row is spread last, so that its `lokal: null` can take the phone's copy away.
  expect(catatan(koreksi({ ...keduanya, ...isi }, antrean))).toBe(asal);
});

test('stored evidence can be removed only when the phone knows all of it', () => {
  // Both findings name '/a', and the address must still come out once.
  const buruk = { id: 'h', kondisi: 'TEMUAN', temuan: [...eviden('/a'), ...eviden('/a')] };
  const antre = { ...TENANG, foto: [{ group: 'eviden', localPath: 'file:///b' }] };
  const hasil = (sasaran: ReturnType<typeof koreksi>) => (sasaran as Extract<Sasaran, { jenis: 'koreksi' }>).eviden;
  expect(hasil(koreksi({ server: server([buruk]), segar: true }))).toEqual({ alamat: ['/a'], terkunci: false });
  // The same answer, but not a fresh one: for a TEMUAN that is enough to lock the photos.
  expect(hasil(koreksi({ server: server([buruk]) }))).toMatchObject({ terkunci: true });
  const masihDikirim = hasil(koreksi({ server: server([buruk]), segar: true }, antre));
  expect(masihDikirim).toEqual({ alamat: ['/a', 'file:///b'], terkunci: true });
  expect(hasil(koreksi({ lokal: lokal(testHasil('h')) }))).toMatchObject({ terkunci: false });
  // With the result itself refused, no photo of it can be unknown to the phone. The lock stays off
  // although this is a TEMUAN without a fresh answer and with a photo still queued.
  const ditolak = koreksi({ lokal: lokal(testHasil('h', { kondisi: 'TEMUAN' })) }, { ...antre, ditolak: true });
  expect(hasil(ditolak)).toEqual({ alamat: ['file:///b'], terkunci: false });
});

test('a photo that is still on its way stands for the result’s own', () => {
  const foto = [{ group: 'foto', localPath: 'file:///baru' }];
  const sasaran = koreksi(
    { server: server([{ id: 'h', fotoUrl: 'https://f/lama' }]), segar: true },
    { ...TENANG, foto },
  );
  // The old address has to be emptied too, or the result would carry two different photos at once.
  expect((sasaran as Sasaran).asal).toMatchObject({ fotoUri: 'file:///baru', fotoUrl: null });
});

test('a correction begins alike with and without a signal, unless the photo was replaced', () => {
  const [hash, lain] = ['a'.repeat(64), 'b'.repeat(64)];
  const awal = (isi: Isi) =>
    startOf(isianAwal(koreksi(isi, { ...TENANG, hashFoto: { 'file:///a': hash } }) as Sasaran), EDIT_HASIL).text;
  const diServer = (foto: string) =>
    awal({ server: server([{ ...testHasil('h'), fotoUrl: `https://f/${foto}/foto.jpg` }]), segar: true });
  const diHp = awal({ lokal: lokal(testHasil('h', { fotoUri: 'file:///a' })) });
  expect(diServer(hash)).toBe(diHp);
  expect(diServer(lain)).not.toBe(diHp);
});

test('the photos of a measurement come from whichever copy knows more, and a local one locks them', () => {
  const ukur = (...fotoUrls: string[]) =>
    bacaDetail({
      inspeksi: { id: 's' },
      hasil: [{ id: 'h', pengukuran: [{ alat: 'PD', nilaiDb: 3, tingkat: 'WASPADA', fotoUrls }] }],
    }).hasil[0]!;
  const foto = (sasaran: ReturnType<typeof koreksi>) => {
    const { ukur: tersimpan } = sasaran as Extract<Sasaran, { jenis: 'koreksi' }>;
    return [tersimpan!.foto.PD, tersimpan!.terkunci];
  };
  // One address against two files: 1 >= 2 fails, so the files are taken and lock the photos. With
  // `fotoUkurUris` empty, 1 >= 0 holds, and the address stays with the queued file behind it,
  // which locks them again.
  const hp = { ...ukur('https://f/1'), fotoUkurUris: { PD: ['file:///1', 'file:///2'] } };
  const antre = { ...MENUNGGU, foto: [{ group: 'pd', localPath: 'file:///3' }] };
  expect(foto(koreksi({ server: server([ukur('https://f/1', 'https://f/2')]), segar: true }))).toEqual([
    ['https://f/1', 'https://f/2'],
    false,
  ]);
  expect(foto(koreksi({ lokal: lokal(hp) }))).toEqual([['file:///1', 'file:///2'], true]);
  expect(foto(koreksi({ lokal: lokal({ ...hp, fotoUkurUris: {} }) }, antre))).toEqual([
    ['https://f/1', 'file:///3'],
    true,
  ]);
});

test('a finding that somebody has taken up keeps the result in its place', () => {
  // The report id stays null, so the status alone decides. Lower-case 'open' must not lock, nor
  // must a cancelled finding.
  const pengunci = (status: string | null) =>
    temuanPengunci(
      koreksi({ lokal: lokal(testHasil('h', { temuan: [{ id: 't', idLaporan: null, status }] })) }) as Sasaran,
    );
  expect([null, 'open', 'CANCELLED', 'Delegasi'].map((status) => pengunci(status)?.id)).toEqual([
    undefined,
    undefined,
    undefined,
    't',
  ]);
});
