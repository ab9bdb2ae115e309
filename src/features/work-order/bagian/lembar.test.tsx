import { fireEvent, screen } from '@testing-library/react-native';
import { act } from 'react';

import { QK_TEMUAN } from '@/features/temuan/kunci';
import { temuanUntukWo } from '@/features/temuan/untuk-work-order';
import { awakeTags } from '@/platform/keep-awake/index.node';
import { HttpError } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { createForm } from '@/shared/form/form';
import { readCachedList, scheduleListCache } from '@/shared/offline/list-cache';
import { answerDialog, useDialogs } from '@/shared/ui/dialog/dialog';
import { untilDrawn } from '@/testing/clock';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { endInBackground } from '@/testing/put-away';
import { testQueryClient } from '@/testing/query-client';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';
import { until } from '@/testing/until';

import { workOrderApi } from '../api';
import { ISIAN_WO_KOSONG, type IsianWo } from '../buat/isian';
import { barisPekerjaanKosong } from '../buat/pekerjaan';
import { KIND_CACHE_KOTAK_TUGAS } from '../data/kunci';
import { normalisasiDetail } from '../rekaman';
import { normalisasiDaftarTugas } from '../tugas/item';
import { BatalWoMassalSheet } from './BatalWoMassalSheet';
import { BuatWorkOrderSheet } from './BuatWorkOrderSheet';
import { AlasanWo } from './detail/AlasanWo';
import { LaporanTertautWo } from './detail/LaporanTertautWo';
import { RiwayatWo } from './detail/RiwayatWo';
import { JenisWo } from './isian/JenisWo';

const buat = jest.spyOn(workOrderApi, 'buatDariTemuan');
const batal = jest.spyOn(workOrderApi, 'batal');
const [onClose, onSelesai] = [jest.fn(), jest.fn()];
const tekan = (teks: string) => fireEvent.press(screen.getByText(teks));

// Once only, since it takes the open replica's file away.
beforeAll(emptyPhone);
beforeEach(() => {
  for (const fungsi of [buat, batal, onClose, onSelesai]) fungsi.mockReset();
  signIn({ role: 'TL_ULP' });
});

test('the note offers what this team lead writes most often', async () => {
  const rows = [{ id: 'w1', sumber: 'WO', dibuatOleh: useAuth.getState().user?.name, ringkasan: 'Bawa tangga' }];
  const [kind, userId] = [KIND_CACHE_KOTAK_TUGAS, useAuth.getState().user!.id];
  scheduleListCache({ kind, userId, rows, getId: ({ id }) => id, dibaca: Date.now() });
  await until(async () => (await readCachedList(kind, userId)).length > 0);
  const temuan = { id: 't1', kode: 'TMN-1', ulp: 'Kota', gardu: true, ulpKey: 'KOTA', lokasi: 'Segmen 1' };
  renderPiece(
    <BuatWorkOrderSheet
      visible
      temuan={{ ...temuan, kelompok: 'NON_VEGETASI', prioritas: 'NORMAL' }}
      saranCatatan={['Andongan kendor']}
      onClose={onClose}
      onSelesai={onSelesai}
    />,
  );
  await untilDrawn(() => screen.queryByLabelText('Tambah Bawa tangga'));
  expect(screen.getByLabelText('Tambah Andongan kendor')).toBeTruthy();
});

test('the jobs that were asked for outlive a slip in the kind of work', () => {
  const awal: IsianWo = { ...ISIAN_WO_KOSONG, modul: 'pemeliharaan_gardu', baris: [barisPekerjaanKosong()] };
  const form = createForm({ kind: 'new' }, awal, 'filling');
  renderPiece(<JenisWo form={form} pilihan={['pemeliharaan_gardu', 'pengukuran_gardu']} />);
  for (const jenis of screen.getAllByRole('radio').reverse()) fireEvent.press(jenis);
  expect(form.read()).toEqual(awal);
});

test('a team lead hands an urgent finding to the tree crew as such; a double tap makes one work order', async () => {
  const items = ['P2 - Sedang', 'P0 - Darurat'].map((prioritas) => ({ kategori: 'Vegetasi', prioritas }));
  let jawab = (_: { id: string; kode: string; penerimaAktif: number }[]) => {};
  buat.mockReturnValue(new Promise((selesai) => (jawab = selesai)));
  renderPiece(
    <BuatWorkOrderSheet
      visible
      temuan={temuanUntukWo({ id: 't1', ulp: 'Kota', klasifikasi: 'VEGETASI', items })}
      saranCatatan={['Pangkas 3 m']}
      onClose={onClose}
      onSelesai={onSelesai}
    />,
  );
  await untilDrawn(() => screen.queryByText('Eksekusi ROW'));
  expect(screen.getByText('Belum bisa dibuat: pilih jenis pekerjaan')).toBeTruthy();
  tekan('Eksekusi ROW');
  await untilDrawn(() => screen.queryByText('HAR ROW'));
  fireEvent.press(screen.getByLabelText('Tambah Pangkas 3 m'));

  act(() => setSinyal(false));
  expect(screen.getByText('Tidak ada koneksi — Work Order hanya bisa dibuat saat online.')).toBeTruthy();
  tekan('Buat WO');
  act(() => setSinyal(true));
  tekan('Buat WO');
  tekan('Membuat Work Order…');
  fireEvent.press(screen.getByLabelText('Tutup'));
  expect(onClose).not.toHaveBeenCalled();

  jawab([{ id: 'w1', kode: 'WO-1', penerimaAktif: 1 }]);
  await untilDrawn(() => onSelesai.mock.calls.length > 0);
  expect(onSelesai.mock.calls).toEqual([['WO-1', { sudahDiberiTahu: false, idGagal: [] }]]);
  expect(buat.mock.calls).toEqual([
    [
      {
        modul: 'eksekusi_row',
        peranPenerima: 'HAR_ROW',
        catatan: 'Pangkas 3 m',
        tenggat: null,
        prioritas: 'DARURAT',
        alasan: 'TEMUAN',
        temuanId: 't1',
      },
    ],
  ]);
});

const TEMUAN = {
  kode: 'TMN-1',
  ulp: 'Kota',
  gardu: true,
  ulpKey: 'KOTA',
  lokasi: 'Segmen 1',
  prioritas: 'NORMAL',
} as const;
const lembarTemuan = (id: string, visible = true) =>
  renderPiece(
    <BuatWorkOrderSheet
      visible={visible}
      temuan={{ ...TEMUAN, id, kelompok: 'NON_VEGETASI' }}
      onClose={onClose}
      onSelesai={onSelesai}
    />,
  );

async function bukaTemuan(id: string) {
  const lembar = lembarTemuan(id);
  await untilDrawn(() => screen.queryByLabelText('Catatan untuk Pelaksana'));
  return lembar;
}

const catatan = () => (screen.getByLabelText('Catatan untuk Pelaksana').props as { value: string }).value;

const SUDAH_DITUGASKAN = new HttpError(
  '409',
  { method: 'POST', path: '/', headers: new Headers() },
  { status: 409, data: { error: 'Temuan sudah ditugaskan' } },
);

test('who is told that a colleague has just handed the finding out sees that everywhere', async () => {
  const kunci = QK_TEMUAN.detail('t1');
  testQueryClient.setQueryData(kunci, { status: 'OPEN' });
  buat.mockRejectedValue(SUDAH_DITUGASKAN);
  await bukaTemuan('t1');
  fireEvent.changeText(screen.getByLabelText('Catatan untuk Pelaksana'), 'Bawa tangga');
  await untilDrawn(() => !screen.queryByText(/^Belum bisa dibuat/));
  tekan('Buat WO');
  await untilDrawn(() => useDialogs.getState().waiting[0]?.message === 'Temuan sudah ditugaskan');
  expect(testQueryClient.getQueryState(kunci)?.isInvalidated).toBe(true);
  act(() => answerDialog(useDialogs.getState().waiting[0]!));
});

test('a work order whose answer was lost counts as made at the next tap', async () => {
  buat.mockRejectedValueOnce(new Error('Network Error'));
  const daftar = jest.spyOn(workOrderApi, 'daftar').mockRejectedValueOnce(new Error('Network Error'));
  await bukaTemuan('t9');
  fireEvent.changeText(screen.getByLabelText('Catatan untuk Pelaksana'), 'Bawa tangga');
  await untilDrawn(() => !screen.queryByText(/^Belum bisa dibuat/));
  tekan('Buat WO');
  await untilDrawn(() => useDialogs.getState().waiting[0]?.title === 'Work Order mungkin sudah dibuat');
  act(() => answerDialog(useDialogs.getState().waiting[0]!));

  const wo = { ...buat.mock.calls[0]![0], id: 'w9', kode: 'WO-9', createdByName: useAuth.getState().user?.name };
  daftar.mockResolvedValue({ total: 1, rows: [normalisasiDetail(wo)] });
  tekan('Buat WO');
  await untilDrawn(() => onSelesai.mock.calls.length > 0);
  expect(onSelesai.mock.lastCall).toEqual(['WO-9', { sudahDiberiTahu: false, idGagal: [] }]);
  daftar.mockRestore();
});

test('a half-filled work order is there again for its finding when Android has ended the app, until it is sent', async () => {
  const pertama = await bukaTemuan('t1');
  fireEvent.changeText(screen.getByLabelText('Catatan untuk Pelaksana'), 'Bawa tangga');
  await endInBackground(pertama);

  const lain = await bukaTemuan('t2');
  expect(catatan()).toBe('');
  lain.unmount();
  const hanyaDilihat = lembarTemuan('t1', false);
  await act(() => new Promise((selesai) => setTimeout(selesai, 50)));
  hanyaDilihat.unmount();
  const lagi = await bukaTemuan('t1');
  await untilDrawn(() => catatan() === 'Bawa tangga');
  buat.mockResolvedValue([{ id: 'w1', kode: 'WO-1', penerimaAktif: 1 }]);
  tekan('Buat WO');
  await untilDrawn(() => onSelesai.mock.calls.length > 0);
  lagi.unmount();
  await bukaTemuan('t1');
  expect(catatan()).toBe('');
});

test.each([
  ['is there again', 'Bawa tangga'],
  ['isn’t offered again where the server has it', ''],
])('a work order whose making is cut off by the end of the app %s', async (_, sisa) => {
  const pertama = await bukaTemuan('t7');
  fireEvent.changeText(screen.getByLabelText('Catatan untuk Pelaksana'), 'Bawa tangga');
  await untilDrawn(() => !screen.queryByText(/^Belum bisa dibuat/));
  let gagalkan = (_: Error) => {};
  buat.mockReturnValueOnce(new Promise((_, gagal) => (gagalkan = gagal)));
  tekan('Buat WO');
  await untilDrawn(() => buat.mock.calls.length === 1);
  await endInBackground(pertama);

  const wo = { ...buat.mock.calls[0]![0], id: 'w7', kode: 'WO-7', createdByName: useAuth.getState().user?.name };
  const rows = sisa ? [] : [normalisasiDetail(wo)];
  const daftar = jest.spyOn(workOrderApi, 'daftar').mockResolvedValue({ total: rows.length, rows });
  const lagi = await bukaTemuan('t7');
  await until(() => daftar.mock.calls.length > 0);
  expect(catatan()).toBe(sisa);
  expect(screen.queryByText('Work Order terakhir Anda sudah dibuat: WO-7.') !== null).toBe(sisa === '');
  lagi.unmount();

  // In this process the ended app lives on, and would keep the screen on for minutes.
  gagalkan(new Error('Network Error'));
  await until(() => awakeTags.size === 0);
  daftar.mockRestore();
  useDialogs.setState({ waiting: [] });
});

test('what a run has left over gets the same work order at the next try', async () => {
  const daftar = normalisasiDaftarTugas(
    ['1', '2', '3'].map((id) => ({ sumber: 'TEMUAN', id, kode: `TMN-${id}`, kodeGardu: 'LWK-1' })),
  );
  const lembar = (visible: boolean, dipilih: typeof daftar) => (
    <BuatWorkOrderSheet visible={visible} daftar={dipilih} onClose={onClose} onSelesai={onSelesai} />
  );
  const { rerender } = renderPiece(lembar(true, daftar));
  await untilDrawn(() => screen.queryByLabelText('Catatan untuk Pelaksana'));
  fireEvent.changeText(screen.getByLabelText('Catatan untuk Pelaksana'), 'Bawa tangga');
  buat.mockResolvedValueOnce([{ id: 'w1', kode: 'WO-1', penerimaAktif: 1 }]);
  const layarMenyala: number[] = [];
  buat.mockImplementation(() => {
    layarMenyala.push(awakeTags.size);
    return Promise.reject(new Error('Network Error'));
  });
  await untilDrawn(() => !screen.queryByText(/^Belum bisa dibuat/));
  tekan('Buat 3 WO');
  await untilDrawn(() => onSelesai.mock.calls.length > 0);
  expect(onSelesai.mock.lastCall).toMatchObject(['1 WO dibuat, 2 gagal', { idGagal: ['2', '3'] }]);
  expect([...layarMenyala, awakeTags.size]).toEqual([1, 1, 0]);
  act(() => answerDialog(useDialogs.getState().waiting[0]!));

  rerender(lembar(false, daftar));
  rerender(lembar(true, daftar.slice(2)));
  expect(catatan()).toBe('Bawa tangga');
  const diServer = jest.spyOn(workOrderApi, 'daftar').mockResolvedValue({ total: 0, rows: [] });
  buat.mockResolvedValue([{ id: 'w3', kode: 'WO-3', penerimaAktif: 1 }]);
  tekan('Buat WO');
  await untilDrawn(() => onSelesai.mock.calls.length > 1);
  diServer.mockRestore();
  expect(buat.mock.lastCall![0]).toMatchObject({ temuanId: '3', catatan: 'Bawa tangga' });

  rerender(lembar(false, daftar.slice(2)));
  rerender(lembar(true, daftar.slice(1, 2)));
  await untilDrawn(() => screen.queryByLabelText('Catatan untuk Pelaksana'));
  expect(catatan()).toBe('');
});

test('findings of different groups can’t be handed out together', async () => {
  const daftar = normalisasiDaftarTugas([
    { sumber: 'TEMUAN', id: '1', jenis: 'temuan_vegetasi' },
    { sumber: 'TEMUAN', id: '2', jenis: 'temuan_non_vegetasi' },
  ]);
  renderPiece(<BuatWorkOrderSheet visible daftar={daftar} onClose={onClose} onSelesai={onSelesai} />);
  await untilDrawn(() => screen.queryByText('Temuan ini tidak bisa ditugaskan bersama'));
  expect(screen.queryByText('Buat 2 WO')).toBeNull();
});

test('several work orders are cancelled with one reason, and what the server refuses is listed', async () => {
  const layarMenyala: number[] = [];
  batal.mockImplementation((id) => {
    layarMenyala.push(awakeTags.size);
    return id === '1' ? Promise.resolve() : Promise.reject(new Error('sudah dikerjakan'));
  });
  const daftar = normalisasiDaftarTugas(['1', '2'].map((id) => ({ sumber: 'WO', id, kode: `WO-${id}` })));
  const { rerender } = renderPiece(
    <BatalWoMassalSheet visible daftar={daftar} onClose={onClose} onSelesai={onSelesai} />,
  );
  await untilDrawn(() => screen.queryByText('Batalkan 2 WO'));
  const alasan = screen.getByLabelText('Alasan pembatalan');
  fireEvent.changeText(alasan, 'ab ');
  tekan('Batalkan 2 WO');
  expect(screen.getByText('Alasan wajib diisi (minimal 3 huruf).')).toBeTruthy();
  fireEvent.changeText(alasan, ' salah tim');
  tekan('Batalkan 2 WO');
  await untilDrawn(() => onSelesai.mock.calls.length > 0);

  expect(batal.mock.calls.map(([id, alasan]) => [id, alasan])).toEqual([
    ['1', 'salah tim'],
    ['2', 'salah tim'],
  ]);
  expect([layarMenyala[1], awakeTags.size]).toEqual([1, 0]);
  const [dialog] = useDialogs.getState().waiting;
  expect(dialog).toMatchObject({ title: '1 WO dibatalkan, 1 gagal', message: '• WO-2: sudah dikerjakan' });
  act(() => answerDialog(dialog!));
  // The sheet goes on with the rest, or a second press would cancel the first one again.
  expect([onSelesai.mock.calls, onClose.mock.calls.length]).toEqual([[[[daftar[1]]]], 0]);
  expect(alasan.props.value).toBe(' salah tim');

  batal.mockResolvedValue(undefined);
  rerender(<BatalWoMassalSheet visible daftar={daftar.slice(1)} onClose={onClose} onSelesai={onSelesai} />);
  tekan('Batalkan 1 WO');
  await untilDrawn(() => onSelesai.mock.calls.length > 1);
  expect([onSelesai.mock.lastCall, onClose.mock.calls.length]).toEqual([[[]], 1]);
});

test('the reason for refusing a work order outlives its sheet', () => {
  const lembar = (mode: 'tolak' | null) => (
    <AlasanWo wo={normalisasiDetail({ id: 'w1' })} mode={mode} onTutup={onClose} onSelesai={onSelesai} />
  );
  const { rerender } = renderPiece(lembar('tolak'));
  fireEvent.changeText(screen.getByLabelText('Alasan'), 'Regu di luar wilayah');
  rerender(lembar(null));
  rerender(lembar('tolak'));
  expect(screen.getByLabelText('Alasan').props.value).toBe('Regu di luar wilayah');
});

test('the sheet that cancels a work order has no "Batal", which would pass for the cancellation', () => {
  renderPiece(<AlasanWo wo={normalisasiDetail({ id: 'w1' })} mode="batal" onTutup={onClose} onSelesai={onSelesai} />);
  expect(['Batal', 'Kembali', 'Batalkan WO'].map((teks) => screen.queryAllByText(teks).length)).toEqual([0, 1, 1]);
});

test('a reason that is too short for the server is asked for in words that its author understands', async () => {
  const tolak = jest.spyOn(workOrderApi, 'tolak');
  renderPiece(<AlasanWo wo={normalisasiDetail({ id: 'w1' })} mode="tolak" onTutup={onClose} onSelesai={onSelesai} />);
  fireEvent.changeText(screen.getByLabelText('Alasan'), 'ok ');
  tekan('Tolak WO');
  await untilDrawn(() => useDialogs.getState().waiting.some(({ title }) => title === 'Alasan wajib'));
  expect(tolak).not.toHaveBeenCalled();
});

test.each([
  ['reject', 'Foto kurang', ['Alasan ditolak · Budi', 'Foto kurang']],
  ['approve', 'Rapi', ['Catatan persetujuan · Budi', 'Rapi']],
  ['reopen', 'Cek lagi', ['Catatan TL · Budi', 'Cek lagi']],
  ['reject', null, ['Ditolak · Budi']],
  ['approve', '', ['Disetujui · Budi']],
  ['reopen', null, []],
])('the team lead’s decision on a report, "%s" with the note "%s", reads %j', (aksi, catatan, harapan) => {
  const keputusan = { aksi, oleh: 'Budi', catatan };
  const wo = normalisasiDetail({ id: 'w1', laporan: [{ id: 'l1', status: 'PENDING', keputusan }] });
  renderPiece(<LaporanTertautWo wo={wo} menunggu="tidak-ada" />);
  const tampil = screen
    .queryAllByText(/Budi$|^Foto kurang$|^Rapi$|^Cek lagi$/)
    .map(({ props }) => props.children as string);
  expect(tampil).toEqual(harapan);
});

test.each([
  ['CLOSED', 'Diubah → Selesai'],
  [null, 'Diubah'],
])('a step of the history that led to %s reads "%s"', (to, teks) => {
  renderPiece(<RiwayatWo wo={normalisasiDetail({ id: 'w1', workflowHistory: [{ action: 'edit', to }] })} />);
  expect(screen.getByText(teks)).toBeTruthy();
});
