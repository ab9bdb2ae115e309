import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { router } from 'expo-router';
import { NavigationContext } from 'expo-router/react-navigation';
import type { ContextType, ReactElement } from 'react';
import { View } from 'react-native';

import { receiver } from '@/platform/location/index.node';
import { apiClient } from '@/shared/api/client';
import type { Role } from '@/shared/auth/roles';
import { useAuth } from '@/shared/auth/store';
import { formDraft } from '@/shared/form/draft';
import { answerDialog, useDialogs } from '@/shared/ui/dialog/dialog';
import { SisaKetukan } from '@/shared/ui/SisaKetukan';
import { untilDrawn } from '@/testing/clock';
import { setSinyal } from '@/testing/laporan';
import { layOutHeader } from '@/testing/layout';
import { emptyPhone } from '@/testing/phone';
import { endInBackground } from '@/testing/put-away';
import { testQueryClient } from '@/testing/query-client';
import { renderPiece } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { workOrderApi } from '../api';
import { QK_WORK_ORDER } from '../data/kunci';
import type { WoDibuat } from '../rekaman';
import { titipAwalBuatWo } from '../usulan/titipan';
import { BuatWorkOrderGarduScreen } from './BuatWorkOrderGarduScreen';
import { HalamanModulWo } from './HalamanModulWo';
import { UsulanWoScreen } from './UsulanWoScreen';
import { WorkOrderScreen } from './WorkOrderScreen';

type Navigasi = NonNullable<ContextType<typeof NavigationContext>>;

const minta = jest.spyOn(apiClient, 'get');
const buat = jest.spyOn(workOrderApi, 'buatUntukGardu');

function buka(layar: ReactElement) {
  const hasil = renderPiece(layar);
  layOutHeader();
  return hasil;
}

// Once only, since it takes the open replica's file away.
beforeAll(emptyPhone);
beforeEach(() => {
  minta.mockReset().mockRejectedValue(new Error('Network Error'));
  buat.mockClear();
  setSinyal(true);
});

test.each<[layar: () => ReactElement, role: Role, judul: string]>([
  [() => <WorkOrderScreen />, 'PEGAWAI', 'Tidak ada akses'],
  [() => <BuatWorkOrderGarduScreen awal="" />, 'HAR_KONSTRUKSI', 'Tidak ada akses'],
  [() => <UsulanWoScreen />, 'MANAGER_UP3', 'Tidak ada akses'],
  [() => <HalamanModulWo kelompok="GARDU" />, 'YANTEK', 'Khusus pemantau'],
])('%#: a role without the right is told so, and nothing is asked of the server', (layar, role, judul) => {
  signIn({ role });
  buka(layar());
  expect(screen.getByText(judul)).toBeTruthy();
  expect(minta).not.toHaveBeenCalled();
});

test('work orders that could not be read are not said to be none', async () => {
  signIn({ role: 'TL_ULP' });
  buka(<HalamanModulWo kelompok="JARINGAN" />);
  await untilDrawn(() => screen.queryByText('Coba lagi'));
  const tidakAda = () => screen.queryByText('Tidak ada Work Order yang lewat tenggat.');
  expect(tidakAda()).toBeNull();
  minta.mockResolvedValue({ status: 200, data: { rows: [], total: 0 } });
  fireEvent.press(screen.getByText('Coba lagi'));
  await untilDrawn(tidakAda);
});

test('work orders that a search hides aren’t said to come with the signal', async () => {
  signIn({ role: 'TL_ULP' });
  const rows = [{ id: 'w1', kode: 'WO-1', modul: 'pemeliharaan_gardu', status: 'PENDING', kodeGardu: 'LWK-1' }];
  minta.mockResolvedValue({ status: 200, data: { rows, total: 1 } });
  buka(<HalamanModulWo kelompok="GARDU" />);
  fireEvent.press(await screen.findByRole('tab', { name: 'Rekap Data' }));
  fireEvent.changeText(await screen.findByLabelText(/^Cari kode/), 'LWK-2');
  const tersaring = () => screen.queryByText('Tidak ada yang cocok dengan saringan.');
  await untilDrawn(tersaring);
  act(() => setSinyal(false));
  expect(tersaring()).toBeTruthy();
});

test('a box that could not be read isn’t said to be empty, although the refused work orders were read', async () => {
  signIn({ role: 'TL_ULP' });
  const ditolak = { id: 'w1', kode: 'WO-1', modul: 'pemeliharaan_gardu', status: 'DITOLAK', kodeGardu: 'LWK-1' };
  minta.mockImplementation((alamat) =>
    alamat === '/api/work-order'
      ? Promise.resolve({ status: 200, data: { rows: [ditolak], total: 1 } })
      : Promise.reject(new Error('Network Error')),
  );
  buka(<WorkOrderScreen />);
  await untilDrawn(() => screen.queryByText('Coba lagi'));
  await untilDrawn(() => testQueryClient.getQueryData([...QK_WORK_ORDER.semua, 'ditolak']));
  expect(screen.queryByText('Tidak ada tugas berjalan')).toBeNull();
  expect(screen.queryByText('Ringkasan per ULP')).toBeNull();
});

test('no step of a lead arranges the tasks anew while he ticks them', async () => {
  signIn({ role: 'TL_ULP' });
  minta.mockResolvedValue({ status: 200, data: { rows: [], total: 0 } });
  receiver.permission = 'granted';
  buka(<WorkOrderScreen />);
  await waitFor(() => expect(receiver.watches.size).toBe(1));
  fireEvent.press(screen.getByLabelText('Pilih banyak tugas untuk aksi massal'));
  expect(receiver.watches.size).toBe(0);
  fireEvent.press(screen.getByLabelText('Keluar dari mode pilih'));
  await waitFor(() => expect(receiver.watches.size).toBe(1));
});

test('an answer that puts another task under the finger of a lead who ticks them takes no tap at first', async () => {
  signIn({ role: 'TL_ULP' });
  const jawab = (status: Record<string, string>) => {
    const rows = Object.entries(status).map(([id, statusTampil]) => ({ id, kode: id, sumber: 'WO', statusTampil }));
    minta.mockImplementation((_, { params } = {}) =>
      Promise.resolve({ status: 200, data: { rows: params?.sumber === 'WO' ? rows : [], total: rows.length } }),
    );
  };
  const ditahan = () => screen.UNSAFE_getByType(SisaKetukan).findAllByType(View).length > 0;
  jawab({ 'WO-1': 'DITUGASKAN', 'WO-2': 'DITUGASKAN', 'WO-3': 'MENUNGGU_PERSETUJUAN' });
  buka(
    <>
      <WorkOrderScreen />
      <SisaKetukan />
    </>,
  );
  await screen.findByRole('button', { name: /WO-1/ });
  fireEvent.press(screen.getByLabelText('Pilih banyak tugas untuk aksi massal'));
  fireEvent.press(screen.getByRole('button', { name: /^Delegasi/ }));
  await waitFor(() => expect(screen.queryByRole('checkbox', { name: /WO-3/ })).toBeNull());
  expect(ditahan()).toBe(false);
  // An officer has reported the first one.
  jawab({ 'WO-1': 'MENUNGGU_PERSETUJUAN', 'WO-2': 'DITUGASKAN', 'WO-3': 'MENUNGGU_PERSETUJUAN' });
  await act(() => testQueryClient.invalidateQueries({ queryKey: QK_WORK_ORDER.semua }));
  await waitFor(() => expect([screen.queryByRole('checkbox', { name: /WO-1/ }), ditahan()]).toEqual([null, true]));
});

test('proposals that could not be read are not counted as none', async () => {
  signIn({ role: 'TL_ULP' });
  buka(<UsulanWoScreen />);
  await untilDrawn(() => screen.queryByText('Coba lagi'));
  expect(screen.queryByText('0')).toBeNull();
});

const GARDU = {
  id: 'g1',
  kodeGardu: 'LWK-1',
  ulp: 'Kota',
  ulpKey: 'KOTA',
  subUlp: null,
  penyulang: null,
  alamat: null,
};
const ISI = { modul: 'penyeimbangan_gardu', catatan: 'Pindahkan beban', alasan: 'BEBAN', prioritas: 'TINGGI' } as const;

const ubahCatatan = () => fireEvent.changeText(screen.getByDisplayValue('Pindahkan beban'), 'Pindahkan beban malam');

test('a proposal that a colleague has dealt with closes under the eyes of its reader', async () => {
  signIn({ role: 'TL_ULP' });
  const usulan = (kunci: string) => ({ kunci, modul: 'penyeimbangan_gardu', gardu: { ...GARDU, kodeGardu: kunci } });
  const jawab = (...kunci: string[]) => minta.mockResolvedValue({ status: 200, data: { rows: kunci.map(usulan) } });
  jawab('LWK-1', 'LWK-2');
  buka(<UsulanWoScreen />);
  const kartu = (kode: string) => screen.queryByRole('button', { name: new RegExp(`gardu ${kode}`) });
  await untilDrawn(() => kartu('LWK-1'));
  fireEvent.press(kartu('LWK-1')!);
  await untilDrawn(() => screen.queryByText('Buat WO'));
  jawab('LWK-2');
  await act(() => testQueryClient.invalidateQueries());
  await untilDrawn(() => !screen.queryByText('Buat WO'));
});

test('a proposal that was dismissed leaves the list before that is read again', async () => {
  signIn({ role: 'TL_ULP' });
  const rows = [{ kunci: 'u1', modul: 'penyeimbangan_gardu', gardu: GARDU }];
  minta.mockResolvedValue({ status: 200, data: { rows } });
  buka(<UsulanWoScreen />);
  fireEvent.press(await screen.findByRole('button', { name: /gardu LWK-1/ }));
  fireEvent.press(await screen.findByRole('button', { name: 'Abaikan' }));
  jest.spyOn(apiClient, 'post').mockImplementation(() => {
    minta.mockReturnValue(new Promise(() => {}));
    return Promise.resolve({ status: 200, data: {} });
  });
  fireEvent.press(screen.getByRole('button', { name: 'Abaikan' }));
  await untilDrawn(() => useDialogs.getState().waiting[0]?.title === 'Usulan diabaikan');
  act(() => answerDialog(useDialogs.getState().waiting[0]!));
  expect(screen.queryByRole('button', { name: /gardu LWK-1/ })).toBeNull();
});

test('who leaves while the work orders are made stays where they are by then, and hears of the result', async () => {
  signIn({ role: 'TL_ULP' });
  const pindah = [jest.spyOn(router, 'back').mockReturnValue(), jest.spyOn(router, 'replace').mockReturnValue()];
  buka(<BuatWorkOrderGarduScreen awal={titipAwalBuatWo({ ...ISI, gardu: [GARDU] })} />);
  await untilDrawn(() => screen.queryByText('Buat WO'));
  // Who has read the proposals sends them as they are, and isn't asked as after a double tap.
  const jam = jest.spyOn(performance, 'now').mockImplementation(() => Date.now() + 3000);
  let jawab = (_: WoDibuat[]) => {};
  buat.mockReturnValueOnce(new Promise((resolve) => (jawab = resolve)));
  fireEvent.press(screen.getByText('Buat WO'));
  screen.unmount();
  jawab([{ id: 'w1', kode: 'WO-1', penerimaAktif: 2 }]);
  await untilDrawn(() => useDialogs.getState().waiting[0]?.title === 'WO-1 dibuat');
  for (const satu of pindah) expect(satu).not.toHaveBeenCalled();
  jam.mockImplementation(Date.now);
  act(() => answerDialog(useDialogs.getState().waiting[0]!));
});

test('who has another screen on top by then finds the form ready for other substations', async () => {
  signIn({ role: 'TL_ULP' });
  let terlihat = true;
  const navigasi = { isFocused: () => terlihat, addListener: () => () => {} } as unknown as Navigasi;
  buka(
    <NavigationContext value={navigasi}>
      <BuatWorkOrderGarduScreen awal={titipAwalBuatWo({ ...ISI, gardu: [GARDU] })} />
    </NavigationContext>,
  );
  await untilDrawn(() => screen.queryByText('Buat WO'));
  ubahCatatan();
  buat.mockImplementationOnce(() => {
    terlihat = false;
    return Promise.resolve([{ id: 'w1', kode: 'WO-1', penerimaAktif: 2 }]);
  });
  fireEvent.press(screen.getByText('Buat WO'));
  await untilDrawn(() => useDialogs.getState().waiting[0]?.title === 'WO-1 dibuat');
  act(() => answerDialog(useDialogs.getState().waiting[0]!));
  expect(screen.queryByText('Membuat Work Order…')).toBeNull();
  expect(screen.queryByText('LWK-1')).toBeNull();
});

test('whoever gives out work of proposals that a colleague has dealt with meanwhile is asked before it is there twice', async () => {
  signIn({ role: 'TL_ULP' });
  minta.mockResolvedValue({ status: 200, data: { rows: [] } });
  buka(<BuatWorkOrderGarduScreen awal={titipAwalBuatWo({ ...ISI, gardu: [GARDU] })} />);
  await untilDrawn(() => screen.queryByText('Buat WO'));
  fireEvent.press(screen.getByText('Buat WO'));
  await untilDrawn(() => useDialogs.getState().waiting[0]?.title === 'Buat lagi?');
  const [tanya] = useDialogs.getState().waiting;
  expect([tanya!.message, buat.mock.calls.length]).toEqual([expect.stringMatching(/^Usulan untuk LWK-1 /), 0]);
  buat.mockResolvedValueOnce([{ id: 'w1', kode: 'WO-1', penerimaAktif: 2 }]);
  jest.spyOn(router, 'canGoBack').mockReturnValueOnce(true);
  jest.spyOn(router, 'back').mockReturnValueOnce();
  await act(() => Promise.resolve());
  act(() => answerDialog(tanya!, tanya!.buttons[1]));
  await untilDrawn(() => useDialogs.getState().waiting[0]?.title === 'WO-1 dibuat');
  act(() => answerDialog(useDialogs.getState().waiting[0]!));
});

test('after a lost answer, the next press finds the work order that the server has made, and makes no other', async () => {
  signIn({ role: 'TL_ULP' });
  buka(<BuatWorkOrderGarduScreen awal={titipAwalBuatWo({ ...ISI, gardu: [GARDU] })} />);
  await untilDrawn(() => screen.queryByText('Buat WO'));
  ubahCatatan();
  const tekan = async (kabar: string) => {
    fireEvent.press(screen.getByText('Buat WO'));
    await untilDrawn(() => useDialogs.getState().waiting[0]?.title === kabar);
    act(() => answerDialog(useDialogs.getState().waiting[0]!));
  };
  buat.mockRejectedValueOnce(new Error('Network Error'));
  await tekan('Work Order mungkin sudah dibuat');

  const createdByName = useAuth.getState().user?.name;
  const wo = { ...buat.mock.calls[0]![0], id: 'w1', kode: 'WO-1', asetGarduId: 'g1', createdByName };
  minta.mockResolvedValue({ status: 200, data: { total: 1, rows: [wo] } });
  jest.spyOn(router, 'canGoBack').mockReturnValueOnce(true);
  jest.spyOn(router, 'back').mockReturnValueOnce();
  await tekan('WO-1 dibuat');
  expect(buat).toHaveBeenCalledTimes(1);
});

test.each([
  ['is there again, and asks before it sends them again', 'Pindahkan beban'],
  ['isn’t offered again where the server has them', 'Pindahkan beban malam'],
])('a form that is cut off by the end of the app while it makes work orders %s', async (_, catatan) => {
  signIn({ role: 'TL_ULP' });
  const awal = titipAwalBuatWo({ ...ISI, gardu: [GARDU, { ...GARDU, id: 'g2', kodeGardu: 'LWK-2' }] });
  const pertama = buka(<BuatWorkOrderGarduScreen awal={awal} />);
  await untilDrawn(() => screen.queryByText('Buat 2 WO'));
  ubahCatatan();
  buat.mockReturnValueOnce(new Promise(() => {}));
  fireEvent.press(screen.getByText('Buat 2 WO'));
  await untilDrawn(() => buat.mock.calls.length === 1);
  const { asetGarduIds, ...terkirim } = buat.mock.calls[0]![0];
  await endInBackground(pertama);

  const createdByName = useAuth.getState().user?.name;
  const rows = asetGarduIds.map((id) => ({
    ...terkirim,
    id,
    kode: `WO-${id}`,
    asetGarduId: id,
    catatan,
    createdByName,
  }));
  minta.mockResolvedValue({ status: 200, data: { total: 2, rows } });
  buka(<BuatWorkOrderGarduScreen awal="" />);
  if (catatan !== ISI.catatan) {
    await waitFor(async () => expect(await formDraft.list('work-order', 'u1')).toEqual([]));
    await screen.findByText('Work Order terakhir Anda sudah dibuat: WO-g1, WO-g2.');
    return expect(screen.queryByText('Buat 2 WO')).toBeNull();
  }
  await untilDrawn(() => screen.queryByText('Buat 2 WO'));
  fireEvent.press(screen.getByText('Buat 2 WO'));
  await untilDrawn(() => useDialogs.getState().waiting[0]?.title === 'Buat lagi?');
  act(() => useDialogs.setState({ waiting: [] }));
});

test('when the answer is lost the form outlives the app, and the next press asks before it makes the work orders again', async () => {
  signIn({ role: 'TL_ULP' });
  const awal = titipAwalBuatWo({ ...ISI, gardu: [GARDU, { ...GARDU, id: 'g2', kodeGardu: 'LWK-2' }] });
  // On a busy machine the tap would come too late to pass for a second one.
  const jam = jest.spyOn(performance, 'now').mockReturnValue(performance.now());
  const pertama = buka(<BuatWorkOrderGarduScreen awal={awal} />);
  await untilDrawn(() => screen.queryByText('Buat 2 WO'));
  expect(screen.getByText('Dari usulan pengukuran · satu WO per gardu')).toBeTruthy();

  const tekan = () => fireEvent.press(screen.getByText('Buat 2 WO'));
  const [judul, tunggu] = [
    () => useDialogs.getState().waiting[0]?.title,
    (ada: string) => untilDrawn(() => judul() === ada),
  ];
  const jawab = (label?: string) => {
    const [dialog] = useDialogs.getState().waiting;
    act(() =>
      answerDialog(
        dialog!,
        dialog!.buttons.find((tombol) => tombol.label === label),
      ),
    );
  };
  buat.mockRejectedValueOnce(new Error('Network Error'));
  tekan();
  // A second tap on the proposals' own button lands on this one.
  await tunggu('Buat 2 Work Order?');
  jam.mockRestore();
  jawab('Buat');
  await tunggu('Work Order mungkin sudah dibuat');
  jawab();
  ubahCatatan();

  await endInBackground(pertama);
  buka(<BuatWorkOrderGarduScreen awal="" />);
  await untilDrawn(() => screen.queryByText('Isian terakhir di layar ini belum tersimpan.'));
  tekan();
  await tunggu('Buat lagi?');
  expect(buat).toHaveBeenCalledTimes(1);
  buat.mockResolvedValueOnce([]);
  jawab('Buat lagi');
  await tunggu('Work Order mungkin sudah dibuat');
  expect(buat.mock.calls[1]).toEqual([
    expect.objectContaining({
      ...ISI,
      catatan: 'Pindahkan beban malam',
      peranPenerima: 'HAR_KONSTRUKSI',
      asetGarduIds: ['g1', 'g2'],
      tenggat: null,
    }),
  ]);
});
