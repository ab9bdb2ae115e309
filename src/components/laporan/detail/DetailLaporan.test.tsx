import { act, fireEvent, screen } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { v7 as uuidv7 } from 'uuid';

import { BelumTerkirim } from '@/components/detail/BelumTerkirim';
import { setAppState } from '@/platform/app-state/index.node';
import { apiClient } from '@/shared/api/client';
import { HttpError } from '@/shared/api/http';
import type { Role } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { tundaPassword, useTundaPassword } from '@/shared/auth/tanya-password';
import { getDb } from '@/shared/db/sqlite';
import { formDraft } from '@/shared/form/draft';
import { ADA_FOTO_BARU } from '@/shared/laporan/aksi';
import { BELUM_TERBACA } from '@/shared/laporan/baca-rekaman';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import type { Laporan } from '@/shared/laporan/rekaman';
import { getMutationsOfRecord } from '@/shared/mutation-queue/queue/baca';
import { tandaiInFlight } from '@/shared/mutation-queue/queue/kiriman';
import { removeCached } from '@/shared/offline/offline-cache';
import type { ModulKerja } from '@/shared/schemas/modul';
import { Text } from '@/shared/ui/Text';
import { DAY_MS } from '@/shared/util/durasi';
import { advance, untilDrawn } from '@/testing/clock';
import { setSinyal, simpanRow } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { renderPiece, renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { DetailLaporan } from './DetailLaporan';
import { AlasanTolak, TidakBisaDiedit } from './KabarLaporan';
import { KartuInfoLaporan } from './KartuInfoLaporan';
import { RAGAM_BEBAN, RAGAM_EKSEKUSI, RAGAM_PEMELIHARAAN, type Ragam } from './ragam';
import { useDetailLaporan } from './use-detail-laporan';
import { useDialogEdit } from './use-dialog-edit';
import { useTeksTanpaFoto, useTungguFoto } from './use-tunggu-foto';

const get = jest.fn<Promise<Laporan>, [string]>();
const patch = jest.spyOn(apiClient, 'patch');
const gagalHttp = (status?: number) =>
  new HttpError(
    'gagal',
    { method: 'GET', path: '/', headers: new Headers() },
    status ? { status, data: {} } : undefined,
  );

const diServer = (lain: Partial<Laporan>) =>
  get.mockResolvedValue({ id: 'l1', idLaporan: 'ROW-1', createdBy: 'u1', ...lain });

interface Props {
  modul?: ModulKerja;
  id?: string;
  ragam?: Ragam;
  buka?: string;
  kartu?: ReactNode;
}

function Layar({ modul = 'eksekusi_row', id = 'l1', ragam = RAGAM_EKSEKUSI, buka, kartu }: Props) {
  const detail = useDetailLaporan({ modul, get }, id);
  const edit = useDialogEdit(detail, buka);
  return (
    <DetailLaporan detail={detail} ragam={ragam} onEdit={edit.buka}>
      {({ laporan }) => (
        <>
          <BelumTerkirim bacaan={detail} id={laporan.id} />
          {edit.terkunci && <TidakBisaDiedit laporan={laporan} />}
          <AlasanTolak laporan={laporan} />
          {kartu}
          <KartuInfoLaporan detail={detail} laporan={laporan} />
          {edit.mode && <Text onPress={edit.tutup}>{`dialog ${edit.mode}`}</Text>}
        </>
      )}
    </DetailLaporan>
  );
}

async function tampilkan(props: Props = {}) {
  const layar = renderScreen(<Layar {...props} />, {
    url: '/detail',
    routes: { 'eksekusi-row/index': () => null, 'eksekusi-row/create': () => null },
  });
  await advance();
  return layar;
}

// Android's stack draws the header's buttons a second time, in its own hidden bar.
const tombol = (name: string | RegExp) => screen.getAllByRole('button', { name })[0]!;

async function tekan(...semua: (string | RegExp)[]): Promise<void> {
  for (const name of semua) {
    fireEvent.press(tombol(name));
    await advance(400);
  }
}

const terlihat = (teks: string | RegExp) => screen.queryAllByText(teks).length > 0;

beforeEach(async () => {
  await emptyPhone();
  signIn({ id: 'u1', role: 'HAR_ROW' });
  get.mockReset();
  patch.mockReset();
});

test('a reason is required, outlasts a failed try, and shows on the report once it is rejected', async () => {
  signIn({ id: 'tl', role: 'TL_ULP' });
  diServer({ status: 'PENDING' });
  await tampilkan();
  await tekan('Tolak');
  fireEvent.changeText(screen.getByLabelText('Alasan'), '  ');
  await tekan('Kirim');
  expect(patch).not.toHaveBeenCalled();

  patch.mockRejectedValueOnce(gagalHttp());
  fireEvent.changeText(screen.getByLabelText('Alasan'), ' Foto buram ');
  await tekan('Kirim');
  expect(terlihat('Aksi persetujuan butuh koneksi. Coba lagi saat sinyal tersedia.')).toBe(true);

  patch.mockResolvedValueOnce({ status: 200, data: {} });
  diServer({ status: 'REJECT', workflowHistory: [{ action: 'reject', note: 'Foto buram', byName: 'Eko' }] });
  await tekan('Kirim', 'OK');
  expect(patch.mock.lastCall?.slice(0, 2)).toEqual([
    '/api/laporan-eksekusi-row/l1/status',
    { action: 'reject', note: 'Foto buram' },
  ]);
  expect(['Laporan Ditolak', 'Foto buram', 'Aksi gagal', 'Setujui'].map(terlihat)).toEqual([true, true, false, false]);
});

test.each([
  ['to look at a photo again', 'requestClose', 'Tolak', 'Foto buram'],
  ['with "Batal"', 'Batal', 'Tolak', ''],
  ['before a colleague approved the report', 'requestClose', 'Buka Ulang', 'Foto buram'],
  ['before he approved the report himself', 'requestClose', 'Setujui', ''],
])('a lead who closed the sheet for his reason %s', async (_, tutup, lalu, teks) => {
  signIn({ id: 'tl', role: 'TL_ULP' });
  diServer({ status: 'PENDING' });
  await tampilkan();
  await tekan('Tolak');
  fireEvent.changeText(screen.getByLabelText('Alasan'), 'Foto buram');
  if (tutup === 'Batal') await tekan(tutup);
  else fireEvent(screen.getByLabelText('Alasan'), tutup);
  await advance(400);
  if (lalu !== 'Tolak') diServer({ status: 'CLOSED' });
  patch.mockResolvedValueOnce({ status: 200, data: {} });
  if (lalu === 'Setujui') await tekan('Setujui', 'Lanjut', 'OK');
  act(() => ['background', 'active'].forEach((keadaan) => setAppState(keadaan as 'active')));
  await advance();
  await advance(800);
  await tekan(lalu === 'Tolak' ? lalu : 'Buka Ulang');
  expect(screen.getByLabelText('Alasan').props.value).toBe(teks);
});

test.each([
  ['REVISION', true],
  ['CLOSED', false],
])('the page of a report in %s tells whoever decides of new photos, and waits for them: %s', async (status, ada) => {
  signIn({ id: 'tl', role: 'TL_ULP' });
  const workflowHistory = [{ action: 'submit_revision', note: ADA_FOTO_BARU }];
  diServer({ status, updatedAt: new Date().toISOString(), workflowHistory });
  await tampilkan();
  expect(['Informasi laporan', ADA_FOTO_BARU].map(terlihat)).toEqual([true, ada]);
  get.mockClear();
  await advance(60_000);
  expect(get.mock.calls.length > 0).toBe(ada);
});

test.each([
  ['there is no signal', () => setSinyal(false)],
  ['the server gives no answer', () => void get.mockRejectedValue(gagalHttp(503))],
])('while %s, a report is said to be the phone’s copy, also as it is read again', async (_, putus) => {
  const teks = 'Salinan tersimpan di HP — bisa belum memuat perubahan terbaru.';
  diServer({ status: 'PENDING' });
  const { unmount } = await tampilkan();
  expect(terlihat(teks)).toBe(false);
  unmount();
  act(putus);
  await tampilkan();
  expect(['Informasi laporan', teks].map(terlihat)).toEqual([true, true]);
  get.mockReturnValue(new Promise(() => {}));
  act(() => setSinyal(true));
  act(() => ['background', 'active'].forEach((keadaan) => setAppState(keadaan as 'active')));
  await advance();
  expect(terlihat(teks)).toBe(true);
});

function TanpaFoto() {
  useTungguFoto(true);
  return <Text>{useTeksTanpaFoto()}</Text>;
}

test.each([
  [6, 'Foto belum sampai', true],
  [8, 'Belum ada foto', false],
])('a photo that a report lacks %d days after its last change: %s', async (hari, teks, ditunggu) => {
  diServer({ status: 'PENDING', updatedAt: new Date(Date.now() - hari * DAY_MS).toISOString() });
  await tampilkan({ kartu: <TanpaFoto /> });
  get.mockClear();
  await advance(60_000);
  expect([terlihat(teks), get.mock.calls.length > 0]).toEqual([true, ditunggu]);

  // A colleague deletes the report.
  get.mockRejectedValue(gagalHttp(404));
  await advance(120_000);
  get.mockClear();
  await advance(120_000);
  expect(get).not.toHaveBeenCalled();
});

test('while photos are awaited on a weak signal, the page doesn’t move with each answer that is lost', async () => {
  diServer({ status: 'PENDING', updatedAt: new Date().toISOString() });
  await tampilkan({ kartu: <TanpaFoto /> });
  get.mockClear();
  get.mockRejectedValue(gagalHttp(503));
  await advance(60_000);
  expect([get.mock.calls.length > 0, terlihat(/^Salinan tersimpan di HP/)]).toEqual([true, false]);
});

test('a verdict is no longer called failed once the report that is read later has it', async () => {
  signIn({ id: 'tl', role: 'TL_ULP' });
  const laporan = { id: 'l1', status: 'PENDING', updatedAt: '2026-01-05T00:00:00.000Z' };
  diServer(laporan);
  await tampilkan();
  const baca = jest.spyOn(apiClient, 'get').mockResolvedValueOnce({ status: 200, data: laporan });
  patch.mockRejectedValueOnce(gagalHttp());
  await tekan('Setujui', 'Lanjut');
  // He tries again, and the signal is still away.
  baca.mockRejectedValueOnce(gagalHttp());
  await tekan('Setujui', 'Lanjut');
  expect(terlihat('Aksi gagal')).toBe(true);

  const workflowHistory = [{ action: 'approve', by: 'tl', at: '2026-01-05T01:00:00.000Z' }];
  diServer({ status: 'CLOSED', workflowHistory });
  act(() => ['background', 'active'].forEach((keadaan) => setAppState(keadaan as 'active')));
  await advance();
  expect(['Aksi gagal', 'Buka Ulang'].map(terlihat)).toEqual([false, true]);

  // This tap was meant for the button that stood there a moment ago.
  await tekan('Buka Ulang');
  expect(terlihat('Buka ulang laporan')).toBe(false);
  await advance(300);
  await tekan('Buka Ulang');
  expect(terlihat('Buka ulang laporan')).toBe(true);
});

test('a rejection that is written while a colleague approves the report doesn’t reopen it', async () => {
  signIn({ id: 'tl', role: 'TL_ULP' });
  diServer({ status: 'PENDING' });
  await tampilkan();
  await tekan('Tolak');
  diServer({ status: 'CLOSED' });
  act(() => ['background', 'active'].forEach((keadaan) => setAppState(keadaan as 'active')));
  await advance();
  expect(terlihat('Setujui')).toBe(false);
  patch.mockRejectedValueOnce(gagalHttp(409));
  fireEvent.changeText(screen.getByLabelText('Alasan'), 'Foto buram');
  await tekan('Kirim');
  expect(patch.mock.lastCall?.[1]).toEqual({ action: 'reject', note: 'Foto buram' });
  expect(terlihat(/^Data sudah berubah di server/)).toBe(true);
});

test.each([
  ['patch', ['Setujui', 'Lanjut'], 'ROW-1: Laporan disetujui.'],
  ['delete', ['Aksi lainnya', /^Hapus Laporan/, 'Hapus'], 'ROW-1: Laporan telah dihapus.'],
] as const)(
  'who opens the next report before a %s is answered reads which one it was, and stays there',
  async (...kasus) => {
    const [cara, aksi, pesan] = kasus;
    signIn({ id: 'tl', role: 'TL_ULP' });
    diServer({ status: 'PENDING' });
    const { unmount } = await tampilkan();
    let terima = (_: { status: number; data: object }) => {};
    jest.spyOn(apiClient, cara).mockReturnValueOnce(new Promise((resolve) => (terima = resolve)));
    await tekan(...aksi);
    unmount();
    diServer({ id: 'l2', idLaporan: 'ROW-2', status: 'PENDING' });
    const layar = await tampilkan({ id: 'l2' });
    terima({ status: 200, data: {} });
    await advance(400);
    expect(terlihat(pesan)).toBe(true);
    await tekan('OK');
    expect(layar.getPathname()).toBe('/detail');
  },
);

test('while one action runs, neither the bar nor the menu starts another', async () => {
  signIn({ id: 'tl', role: 'TL_ULP' });
  diServer({ status: 'PENDING' });
  patch.mockReturnValue(new Promise(() => {}));
  await tampilkan({ ragam: RAGAM_BEBAN });
  await tekan('Approve');
  expect(terlihat('ROW-1 akan disetujui dan status berubah menjadi CLOSED.')).toBe(true);
  await tekan('Lanjut');
  for (const name of ['Approve', 'Tolak', 'Aksi lainnya']) expect(tombol(name)).toBeDisabled();
});

test('a draft that is sent without a signal says so, and can’t be sent again, not even by a double tap', async () => {
  diServer({ status: 'DRAFT' });
  await tampilkan();
  act(() => setSinyal(false));
  const kirim = tombol('Kirim ke Approver');
  fireEvent.press(kirim);
  fireEvent.press(kirim);
  await tekan('Lanjut');
  expect(terlihat('Tersimpan')).toBe(true);
  await tekan('OK');
  expect(['Perubahan belum terkirim', 'PENDING', 'Kirim ke Approver'].map(terlihat)).toEqual([true, true, false]);
});

test('a report that only waits for the password says so, and brings back the question that was put off', async () => {
  get.mockRejectedValue(gagalHttp(404));
  const id = await simpanRow([], { id: uuidv7(), draftId: null });
  useAuth.setState({ sesiServer: false, butuhPassword: true });
  tundaPassword(true);
  await tampilkan({ id });
  expect(terlihat('Tersimpan di HP ini dan dikirim setelah Anda memasukkan password.')).toBe(true);
  await tekan('Masukkan password');
  expect(useTundaPassword.getState().ditunda).toBe(false);
});

test('only a report that the server never had is said to go from this phone alone', async () => {
  diServer({ status: 'DRAFT' });
  const { unmount } = await tampilkan();
  await tekan('Aksi lainnya', /Hapus Laporan/);
  expect(terlihat(/^Laporan ROW-1 akan dihapus permanen/)).toBe(true);
  await tekan('Batal');
  unmount();

  signIn({ id: 'tl', role: 'TL_ULP' });
  get.mockRejectedValue(gagalHttp(404));
  const layar = await tampilkan({ id: await simpanRow() });
  await tekan('Aksi lainnya', /Hapus Laporan/);
  expect(terlihat('Laporan ini akan dibuang dari perangkat ini.')).toBe(true);
  await tekan('Hapus');
  expect(['Gagal memuat detail', /belum pernah terkirim ke server/].map(terlihat)).toEqual([false, true]);
  await tekan('OK');
  expect(layar.getPathname()).toBe('/eksekusi-row');
});

test('what another user of the phone hasn’t sent yet can’t be seen by its address', async () => {
  get.mockRejectedValue(gagalHttp(404));
  const id = await simpanRow();
  signIn({ id: 'tl', role: 'TL_ULP' });
  await tampilkan({ id });
  expect(['Gagal memuat detail', 'Informasi laporan'].map(terlihat)).toEqual([true, false]);
  expect(screen.queryAllByRole('button', { name: 'Aksi lainnya' })).toEqual([]);
});

test('a report that left while its detail was open is not said to go from this phone alone', async () => {
  signIn({ id: 'tl', role: 'TL_ULP' });
  get.mockRejectedValue(gagalHttp(404));
  const id = await simpanRow();
  await tampilkan({ id });
  await tandaiInFlight((await getMutationsOfRecord('eksekusi_row', id)).map((row) => row.id));
  await tekan('Aksi lainnya', /Hapus Laporan/);
  expect([/dibuang dari perangkat ini/, /akan dihapus permanen/].map(terlihat)).toEqual([false, true]);
  await tekan('Batal');
});

test('a report that a colleague deletes says so where its copy is shown, and offers nothing more', async () => {
  signIn({ id: 'tl', role: 'TL_ULP' });
  diServer({ status: 'PENDING' });
  const { unmount } = await tampilkan();
  expect(terlihat('Setujui')).toBe(true);
  unmount();
  get.mockRejectedValue(gagalHttp(404));
  await tampilkan();
  const teks = ['Laporan tidak ada lagi di server', 'Informasi laporan', 'Setujui'];
  expect(teks.map(terlihat)).toEqual([true, true, false]);
  expect(screen.queryAllByRole('button', { name: 'Bagikan ke WhatsApp' })).toEqual([]);
});

test('a deletion that got no answer is no longer called failed once the report is found to be gone', async () => {
  signIn({ id: 'tl', role: 'TL_ULP' });
  diServer({ status: 'PENDING' });
  await tampilkan();
  jest.spyOn(apiClient, 'get').mockRejectedValueOnce(gagalHttp());
  await tekan('Aksi lainnya', /^Hapus Laporan/, 'Hapus');
  expect(terlihat('Aksi gagal')).toBe(true);

  get.mockRejectedValue(gagalHttp(404));
  act(() => ['background', 'active'].forEach((keadaan) => setAppState(keadaan as 'active')));
  await advance();
  expect(['Aksi gagal', 'Laporan tidak ada lagi di server'].map(terlihat)).toEqual([false, true]);
});

const DRAF = { module: 'eksekusi-row', title: 'S12', data: {} } as const;

test('a refused report whose form is gone says so, is not waited for, and can only be deleted', async () => {
  get.mockRejectedValue(gagalHttp(404));
  const id = await simpanRow([], { id: uuidv7(), draftId: null });
  await getDb().run("UPDATE mutation_queue SET status = 'failed_permanent'");
  await removeCached('eksekusi_row', id);
  await tampilkan({ id, ragam: RAGAM_PEMELIHARAAN });
  await tekan('Aksi lainnya');
  const teks = [
    'Laporan tidak diterima server',
    'Hapus Laporan',
    /Edit Laporan/,
    /Tarik Kembali/,
    /Menunggu sinkronisasi/,
  ];
  expect(teks.map(terlihat)).toEqual([true, true, false, false, false]);
  await tekan('Batal');
});

test.each<[string, string[], Role]>([
  ['the box that says so', [], 'HAR_ROW'],
  ['the menu', ['Aksi lainnya'], 'HAR_ROW'],
  ['the same box, also after a change of role', [], 'YANTEK'],
])('a refused report whose form the phone has kept opens it again from %s, once', async (_, dahulu, role) => {
  signIn({ id: 'u1', role });
  get.mockRejectedValue(gagalHttp(404));
  const id = await simpanRow([], { id: uuidv7(), draftId: null, draft: DRAF });
  await getDb().run("UPDATE mutation_queue SET status = 'failed_permanent'");
  const layar = await tampilkan({ id });
  for (const nama of dahulu) await tekan(nama);
  const edit = screen.getAllByRole('button', { name: /^Edit Laporan/ }).at(-1)!;
  fireEvent.press(edit);
  fireEvent.press(edit);
  await untilDrawn(() => layar.getPathname() === '/eksekusi-row/create');
  expect(await formDraft.list('eksekusi-row', 'u1')).toMatchObject([{ title: 'S12', laporanId: id }]);
});

test.each([
  ['rbac', 'out of ulp scope', 'Laporan ini di luar ULP Anda.', 'Buka Status Sinkron'],
  ['business_rule', 'Jenis pohon tidak dikenal', 'Alasannya: “Jenis pohon tidak dikenal”.', 'Edit Laporan'],
])('who was refused (%s) for "%s" reads why, and is led to the form only if he can mend it there', async (...kasus) => {
  const [kategori, alasan, teks, tombol] = kasus;
  get.mockRejectedValue(gagalHttp(404));
  const id = await simpanRow([], { id: uuidv7(), draftId: null, draft: DRAF });
  await getDb().run("UPDATE mutation_queue SET status = 'failed_permanent', error_category = ?, last_error = ?", [
    kategori,
    alasan,
  ]);
  await tampilkan({ id });
  expect(terlihat(`${teks} Laporan ini hanya tersimpan di HP ini.`)).toBe(true);
  expect(['Edit Laporan', 'Buka Status Sinkron'].filter(terlihat)).toEqual([tombol]);
});

test.each([
  ['REJECT', 'dialog edit-submit'],
  ['DRAFT', 'dialog edit-kirim'],
])('a link to correct a report that is %s opens its dialog once', async (status, dialog) => {
  diServer({ status });
  await tampilkan({ buka: 'edit-submit' });
  fireEvent.press(screen.getByText(dialog));
  act(() => setSinyal(false));
  await advance();
  expect([dialog, 'Laporan ini tidak bisa Anda edit'].map(terlihat)).toEqual([false, false]);
});

test('that link says whose report it is to a colleague who can’t correct it', async () => {
  signIn({ id: 'u2', role: 'YANTEK' });
  diServer({ status: 'REJECT', createdByName: 'Joko' });
  await tampilkan({ buka: 'edit-submit' });
  expect(['Laporan ini tidak bisa Anda edit', /dibuat oleh Joko/, /^dialog/].map(terlihat)).toEqual([
    true,
    true,
    false,
  ]);
});

test('that link opens nothing for a report that is under review, or that a colleague has deleted', async () => {
  signIn({ id: 'u1', role: 'TL_ULP' });
  diServer({ status: 'PENDING' });
  const { unmount } = await tampilkan({ buka: 'edit-submit' });
  expect(['Setujui', 'Statusnya mungkin sudah berubah.', /^dialog/].map(terlihat)).toEqual([true, true, false]);
  unmount();
  diServer({ status: 'REJECT' });
  await bacaTerbaru({ modul: 'eksekusi_row', get }, 'l1');
  get.mockRejectedValue(gagalHttp(404));
  await tampilkan({ buka: 'edit-submit' });
  const teks = ['Laporan tidak ada lagi di server', 'Laporan ini tidak bisa Anda edit', /^dialog/];
  expect(teks.map(terlihat)).toEqual([true, false, false]);
});

test.each([
  ['Cannot move from REJECT', 'REVISION', 'Status laporan sudah diubah orang lain', /ajukan lagi bila perlu/],
  ['Cannot move from CLOSED', 'CLOSED', 'Status laporan sudah diubah orang lain', /minta TL membukanya kembali/],
  ['out of ulp scope', 'PENDING', 'Perubahan tidak diterima server', /di luar ULP Anda/],
])('a move of the status that was refused with "%s" for a report in %s says "%s"', (last_error, status, ...teks) => {
  const ditolak = { adaYangDitolak: true, hanyaStatusDitolak: true, penolakan: { last_error, error_category: null } };
  const data = { laporan: { id: 'l1', status } };
  renderPiece(<BelumTerkirim bacaan={{ ...BELUM_TERBACA, ...ditolak, modul: 'eksekusi_row', data }} id="l1" />);
  expect(teks.map(terlihat)).toEqual([true, true]);
});

test('a report that the server puts off for a day says why, and doesn’t promise that a signal is enough', () => {
  const macet = { adaYangMenunggu: true, alasanMacet: 'Kesalahan di server' };
  renderPiece(<BelumTerkirim bacaan={{ ...BELUM_TERBACA, ...macet }} id="l1" />);
  expect([/“Kesalahan di server”/, /begitu koneksi tersedia/].map(terlihat)).toEqual([true, false]);
});

test('a maintenance report that the server doesn’t know is waited for, but not called new for ever', async () => {
  get.mockRejectedValue(gagalHttp(404));
  await tampilkan({ ragam: RAGAM_PEMELIHARAAN });
  await advance(6500);
  expect(terlihat(/Menunggu sinkronisasi…/)).toBe(true);
  expect(get).toHaveBeenCalledTimes(4);
  await advance(24_000);
  expect([/Menunggu sinkronisasi…/, 'Gagal memuat detail'].map(terlihat)).toEqual([false, true]);
  diServer({ status: 'CLOSED' });
  await advance(3000);
  expect(terlihat('Informasi laporan')).toBe(true);
});

test('a team lead corrects the executor, and finds the newest step of the history first', async () => {
  signIn({ id: 'tl', role: 'TL_ULP' });
  const workflowHistory = [
    { seq: 1, action: 'create', at: '2026-01-05T01:00:00Z' },
    { seq: 2, action: 'submit_new', at: '2026-01-05T01:00:00Z' },
    { action: 'impor' },
    { seq: 3, action: 'approve', at: '2026-01-06T01:00:00Z' },
  ];
  diServer({ status: 'CLOSED', eksekutor: 'yantek', workflowHistory });
  patch.mockResolvedValue({ status: 200, data: {} });
  await tampilkan({ modul: 'pemeliharaan_gardu', ragam: RAGAM_PEMELIHARAAN });
  await tekan('Ubah');
  fireEvent.press(screen.getByRole('radio', { name: 'NON-YANTEK' }));
  fireEvent.changeText(screen.getByLabelText('Nama pelaksana (vendor / SPK)'), ' PT Karya ');
  await tekan('Simpan');
  const koreksi = { eksekutor: 'NON-YANTEK', pelaksana: 'PT Karya' };
  expect(patch).toHaveBeenCalledWith('/api/laporan-eksekutor/pemeliharaan_gardu/l1', koreksi, expect.anything());
  expect(terlihat('Eksekutor laporan diperbarui.')).toBe(true);
  await tekan('OK');

  // On a slow network the sheet may be closed before the correction fails.
  let gagal = (_: Error) => {};
  patch.mockReturnValue(new Promise((_, reject) => (gagal = reject)));
  await tekan('Ubah', 'Simpan', 'Batal');
  gagal(gagalHttp(500));
  await advance();
  expect(terlihat('Eksekutor belum diperbarui')).toBe(true);
  await tekan('OK');

  fireEvent.press(screen.getByRole('tab', { name: 'Riwayat (4)' }));
  const langkah = screen.getAllByText(/^(Dibuat|Diajukan|Disetujui|impor)$/);
  expect(langkah.map(({ props }) => props.children as string)).toEqual(['Disetujui', 'Diajukan', 'Dibuat', 'impor']);
});
