import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';

import { openedPickers } from '@/platform/date-picker/index.node';
import { setNetworkState } from '@/platform/network/index.node';
import { useHoldPage } from '@/platform/page-leave';
import { apiClient } from '@/shared/api/client';
import { useAuth } from '@/shared/auth/store';
import { formDraft } from '@/shared/form/draft';
import { answerDialog, useDialogs } from '@/shared/ui/dialog/dialog';
import { formatTanggalLengkap, todayWita } from '@/shared/util/wita';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { emptyPhone } from '@/testing/phone';
import { endInBackground } from '@/testing/put-away';
import { testQueryClient } from '@/testing/query-client';
import { renderPiece } from '@/testing/render';
import { deliver, emptyReplica } from '@/testing/replika';
import { signIn } from '@/testing/sign-in';
import { survivesSpoiltAnswers } from '@/testing/spoil';

import { rencanaApi } from './api';
import { barisKartu, bolehBacaRencana, bolehTulisRencana, properCase, rapikanNama, rencanaPerHari } from './aturan';
import { FormRencana } from './bagian/FormRencana';
import { KartuRencana } from './bagian/KartuRencana';
import { formKosong, isianBaru, periksaIsian, rapikanIsian, tanpaTersembunyi } from './isian';
import {
  geser,
  jendelaKalender,
  judulKalender,
  kalenderAwal,
  labelBulan,
  petakBulan,
  pilihHari,
  tanggalRingkas,
} from './kalender';
import { RencanaScreen } from './layar/RencanaScreen';
import { bacaJendela } from './rekaman';

jest.mock('@/platform/page-leave', () => ({ useHoldPage: jest.fn() }));

const HARI_INI = '2026-03-05';
const rencana = (lain = {}) => ({
  id: 'r1',
  kode: 'RK-1',
  pekerjaan: 'KONSTRUKSI',
  tim: 'HAR JTM 2',
  tanggalMulai: HARI_INI,
  tanggalSelesai: HARI_INI,
  ulp: 'KOTA',
  task: 'GANTI TIANG',
  ...lain,
});
const jendela = (...isi: object[]) => ({
  rencana: isi,
  wilayah: { up3: [{ key: 'L', label: 'Lawaro' }], ulp: [{ key: 'K', label: 'Lawaro Kota', up3Key: 'L' }] },
  pilihan: { pekerjaan: ['ROW', 'KONSTRUKSI'], tim: ['HAR JTM 2'] },
});
const baca = (...isi: object[]) => bacaJendela(jendela(...isi)).rencana;

test('no spoilt answer takes the calendar down', () => {
  survivesSpoiltAnswers(jendela(rencana()), bacaJendela, ({ rencana: semua, wilayah }) => {
    rencanaPerHari(semua, petakBulan(HARI_INI));
    isianBaru(HARI_INI, wilayah, 'K');
    for (const satu of semua) {
      renderPiece(<KartuRencana rencana={satu} hari={HARI_INI} onPress={() => {}} />).unmount();
    }
  });
});

test('a mere message of the server is no week without plans', async () => {
  jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data: { message: 'Sedang perawatan' } });
  await expect(rencanaApi.jendela({ from: '2026-01-05', to: '2026-01-11' })).rejects.toThrow('tidak memberi jawaban');
});

test('names keep the capitals of the network', () => {
  expect(['TIM HAR JTM 2', 'konstruksi', 'ulp kota', "o'neil f12"].map(rapikanNama)).toEqual([
    'Tim Har JTM 2',
    'Konstruksi',
    'ULP Kota',
    "O'neil F12",
  ]);
  expect(properCase('ULP KOTA')).toBe('Ulp Kota');
});

test.each([
  [{}, 'Ganti Tiang', 'Kota · Konstruksi · Har JTM 2'],
  [{ pekerjaan: 'ROW', zona: 'Z2' }, 'Z2', 'Kota · ROW · Har JTM 2'],
  [{ task: null, pekerjaan: 'INSPEKSI', tim: 'inspeksi' }, '(Tanpa Task)', 'Kota · Inspeksi'],
])('the card of %j', (isi, atas, bawah) => {
  expect(barisKartu(baca(rencana(isi))[0]!)).toEqual({ atas, bawah });
});

test('a plan stands on each of its days, also when the server sends them with a time', () => {
  const [satu] = baca(rencana({ tanggalMulai: '2026-03-30T00:00:00Z', tanggalSelesai: '2026-04-02T00:00:00Z' }));
  expect([...rencanaPerHari([satu!], petakBulan(HARI_INI)).keys()]).toEqual([
    '2026-03-30',
    '2026-03-31',
    '2026-04-01',
    '2026-04-02',
  ]);
});

test('the calendar shows whole weeks, and moves by month, week or day', () => {
  expect([petakBulan('2027-02-10').length, petakBulan(HARI_INI)[0], petakBulan(HARI_INI).at(-1)]).toEqual([
    28,
    '2026-02-23',
    '2026-04-05',
  ]);
  const minggu = pilihHari({ ...kalenderAwal(HARI_INI), tampilan: 'minggu' }, '2026-01-26');
  expect([judulKalender(minggu), judulKalender(geser(minggu, 1))]).toEqual([
    '26 Jan – 1 Feb 2026',
    '2 – 8 Februari 2026',
  ]);
  const berikut = geser(kalenderAwal(HARI_INI), 1);
  expect([berikut.hari, geser(berikut, -1).hari]).toEqual(['2026-04-01', HARI_INI]);
  // The chosen day's week may lie outside the shown month.
  expect(jendelaKalender({ ...kalenderAwal(HARI_INI), hari: '2026-05-13' })).toEqual({
    from: '2026-02-23',
    to: '2026-05-17',
  });
});

test('who reads and who writes', () => {
  const hak = ['TL_ULP', 'KOORDINATOR', 'INSPEKTOR', undefined].map((role) => [
    bolehBacaRencana(role),
    bolehTulisRencana(role),
  ]);
  expect(hak).toEqual([
    [true, true],
    [true, false],
    [false, false],
    [false, false],
  ]);
});

test('work on a line names the line, all other work its task', () => {
  const isi = { ...formKosong(HARI_INI), penyulang: 'Melati', zona: 'Z1', segmen: 'S1', task: 'x' };
  const lengkap = { ...isi, pekerjaan: ' row ', tim: 'A', up3: 'L', ulp: 'K' };
  expect([periksaIsian(lengkap), rapikanIsian(lengkap).pekerjaan]).toEqual([null, 'ROW']);
  expect(periksaIsian({ ...lengkap, tanggalSelesai: '2026-03-04' })).toMatch(/^Tanggal selesai/);
});

test.each([
  ['a new plan that was to be for ROW first', {}, { pekerjaan: 'Survei', penyulang: 'Melati', task: 'x' }, ['', 'x']],
  ['work whose kind was typed as ROW', {}, { pekerjaan: 'row', penyulang: 'Melati', task: 'x' }, ['Melati', '']],
  [
    'a plan that got its feeder elsewhere',
    { pekerjaan: 'Survei', penyulang: 'Melati' },
    { task: 'x' },
    ['Melati', 'x'],
  ],
  ['ROW that has become other work', { pekerjaan: 'ROW', penyulang: 'Melati' }, { pekerjaan: 'Survei' }, ['', '']],
])('%s is saved without what its form hides', (_, lama, ubahan, hasil) => {
  const awal = { ...formKosong(HARI_INI), ...lama };
  const { penyulang, task } = tanpaTersembunyi({ ...awal, ...ubahan }, awal);
  expect([penyulang, task]).toEqual(hasil);
});

test('the feeders of a unit are offered however the plan and the master data write its name', async () => {
  await emptyReplica();
  await deliver('master_penyulang', [
    { up3: 'UP3 Lawaro', ulp: 'Kota', penyulang: 'Melati' },
    { up3: 'UP3 Lawaro', ulp: 'Pantai', penyulang: 'Anggrek' },
  ]);
  const awal = { ...formKosong(HARI_INI), pekerjaan: 'ROW', up3: 'Lawaro', ulp: 'ULP KOTA' };
  renderPiece(
    <FormRencana {...bacaJendela(jendela())} formulir={{ id: 'r1', awal }} onClose={jest.fn()} onSimpan={jest.fn()} />,
  );
  fireEvent.press(await screen.findByText('Pilih Penyulang'));
  expect(await screen.findByText('Melati')).toBeTruthy();
  expect(screen.queryByText('Anggrek')).toBeNull();
});

test('a plan of one day stays one when it is moved there and back, and a zone that is chosen again keeps its segment', async () => {
  await emptyReplica();
  const jalur = { penyulang: 'Melati', zona: 'Zona 1', segmen: 'Jl. Veteran' };
  await deliver('master_penyulang', [{ up3: 'UP3 Lawaro', ulp: 'Kota', ...jalur }]);
  const awal = { ...formKosong(HARI_INI), pekerjaan: 'ROW', tim: 'ROW 1', up3: 'Lawaro', ulp: 'Kota', ...jalur };
  const onSimpan = jest.fn(() => new Promise<true>(() => {}));
  renderPiece(
    <FormRencana {...bacaJendela(jendela())} formulir={{ id: null, awal }} onClose={jest.fn()} onSimpan={onSimpan} />,
  );
  for (const hari of ['2026-03-12', '2026-03-03']) {
    fireEvent.press(await screen.findByRole('button', { name: /^Tanggal mulai/ }));
    act(() => openedPickers.at(-1)!.pick(hari));
  }
  fireEvent.press(screen.getByRole('button', { name: /^Zona/ }));
  fireEvent.press((await screen.findAllByText('Zona 1')).at(-1)!);
  fireEvent.press(screen.getByRole('button', { name: 'Simpan' }));
  const hasil = { tanggalMulai: '2026-03-03', tanggalSelesai: '2026-03-03', ...jalur };
  expect(onSimpan).toHaveBeenLastCalledWith(expect.anything(), expect.objectContaining(hasil), expect.anything());
});

test('a plan for the wrong week keeps its days when its first one is moved to the next', async () => {
  await emptyReplica();
  const awal = {
    ...formKosong('2026-03-02'),
    pekerjaan: 'ROW',
    tim: 'ROW 1',
    up3: 'Lawaro',
    tanggalSelesai: '2026-03-06',
  };
  renderPiece(
    <FormRencana {...bacaJendela(jendela())} formulir={{ id: 'r1', awal }} onClose={jest.fn()} onSimpan={jest.fn()} />,
  );
  const pilih = async (kolom: RegExp, hari: string) => {
    fireEvent.press(await screen.findByRole('button', { name: kolom }));
    act(() => openedPickers.at(-1)!.pick(hari));
  };
  await pilih(/^Tanggal mulai/, '2026-03-09');
  expect(screen.getByRole('button', { name: 'Tanggal selesai: Jumat, 13 Maret 2026' })).toBeTruthy();
  // Who moves it back and begins with its last day has no days to keep.
  await pilih(/^Tanggal selesai/, '2026-03-03');
  await pilih(/^Tanggal mulai/, '2026-03-04');
  expect(screen.getByRole('button', { name: 'Tanggal selesai: Rabu, 4 Maret 2026' })).toBeTruthy();
});

describe('the screen', () => {
  beforeEach(async () => {
    await emptyPhone();
    testQueryClient.clear();
    useDialogs.setState({ waiting: [] });
    setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' });
    signIn({ role: 'TL_ULP' });
    jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data: jendela(rencana()) });
  });

  test('a plan is saved only with a connection, and one without an answer may have been made', async () => {
    const buat = jest.spyOn(apiClient, 'post').mockRejectedValue(new Error('Network Error'));
    renderPiece(<RencanaScreen />);
    fireEvent(screen.getByTestId('header-kaca'), 'layout', { nativeEvent: { layout: { height: 120 } } });
    await screen.findByText(/^1 rencana · /);
    fireEvent.press(screen.getByRole('button', { name: 'Tambah rencana' }));
    fireEvent.press(await screen.findByRole('button', { name: 'Simpan' }));
    expect(screen.getByText('Pilih jenis pekerjaan.')).toBeTruthy();

    fireEvent.press(screen.getByText('Pilih jenis pekerjaan'));
    fireEvent.press(await screen.findByText('Konstruksi'));
    fireEvent.changeText(screen.getByLabelText('Tim'), 'HAR 1');
    fireEvent.changeText(await screen.findByLabelText('Task'), 'Ganti tiang');
    // ROW, by mistake, hides the task.
    for (const jenis of ['ROW', 'Konstruksi']) {
      fireEvent.press(screen.getByRole('button', { name: /^Jenis pekerjaan/ }));
      fireEvent.press(await screen.findByRole('button', { name: jenis }));
    }
    expect((await screen.findByLabelText('Task')).props.value).toBe('Ganti tiang');
    expect(useHoldPage).toHaveBeenLastCalledWith(true, expect.any(Function));
    fireEvent(screen.getByLabelText('Tim'), 'requestClose');
    expect(useDialogs.getState().waiting).toMatchObject([{ title: 'Isian belum disimpan' }]);
    act(() => useDialogs.setState({ waiting: [] }));

    act(() => setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' }));
    fireEvent.press(screen.getByRole('button', { name: 'Simpan' }));
    await waitFor(() => expect(useDialogs.getState().waiting).toHaveLength(1));
    expect(useDialogs.getState().waiting[0]!.message).toMatch(/butuh koneksi/);
    expect(buat).not.toHaveBeenCalled();

    act(() => setNetworkState({ isConnected: true, isInternetReachable: true, type: 'wifi' }));
    act(() => useDialogs.setState({ waiting: [] }));
    fireEvent.press(screen.getByRole('button', { name: 'Simpan' }));
    fireEvent.press(screen.getByRole('button', { name: /^(Simpan|Menyimpan\.\.\.)$/ }));
    await waitFor(() => expect(useDialogs.getState().waiting).toHaveLength(1));
    expect(buat).toHaveBeenCalledTimes(1);
    expect(useDialogs.getState().waiting).toMatchObject([
      { title: 'Gagal menyimpan', message: expect.stringContaining('mungkin sudah') as string },
    ]);
  });

  test.each([
    ['a new plan', 'Tambah rencana', {}],
    ['a changed plan', 'Ubah', {}],
    ['the change of a plan that a colleague has changed since', 'Ubah', { tim: 'HAR 7' }],
  ])('%s that Android has ended half-way is there again, and undoes nothing', async (_, tombol, rekan) => {
    const hariIni = { tanggalMulai: todayWita(), tanggalSelesai: todayWita(), up3: 'Lawaro' };
    jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data: jendela(rencana(hariIni)) });
    async function buka() {
      const layar = renderPiece(<RencanaScreen />);
      fireEvent(screen.getByTestId('header-kaca'), 'layout', { nativeEvent: { layout: { height: 120 } } });
      const kartu = await screen.findByText('Ganti Tiang');
      if (tombol === 'Ubah') fireEvent.press(kartu);
      fireEvent.press(await screen.findByRole('button', { name: tombol }));
      await screen.findByLabelText('Tim');
      return layar;
    }
    const pertama = await buka();
    fireEvent.press(screen.getByText(/^(Pilih jenis pekerjaan|Konstruksi)$/));
    fireEvent.press(await screen.findByText('Lainnya…'));
    fireEvent.changeText(await screen.findByLabelText('Jenis pekerjaan lain'), 'Survei');
    stopClock();
    await endInBackground(pertama);
    jest.useRealTimers();
    const kini = rencana({ ...hariIni, ...rekan });
    jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data: jendela(kini) });
    await buka();
    expect(await screen.findByDisplayValue('Survei')).toBeTruthy();
    expect(screen.getByText('Isian terakhir di layar ini belum tersimpan.')).toBeTruthy();
    if (tombol !== 'Ubah') return;
    const ubah = jest.spyOn(apiClient, 'patch').mockResolvedValue({ status: 200, data: {} });
    fireEvent.press(screen.getByRole('button', { name: 'Simpan' }));
    await waitFor(() => expect(ubah).toHaveBeenCalled());
    expect(ubah.mock.lastCall?.[1]).toMatchObject({ pekerjaan: 'Survei', tim: kini.tim });
  });

  test('a calendar that lies open over midnight goes on with the new day', async () => {
    stopClock(new Date('2026-03-05T23:59:30+08:00'));
    renderPiece(<RencanaScreen />);
    fireEvent(screen.getByTestId('header-kaca'), 'layout', { nativeEvent: { layout: { height: 120 } } });
    const adaHariIni = (tanggal: string) => screen.queryAllByText(new RegExp(`${tanggal} · hari ini$`)).length > 0;
    await advanceUntil(() => adaHariIni('5 Maret 2026'));
    await advance(60_000);
    jest.useRealTimers();
    expect(adaHariIni('6 Maret 2026')).toBe(true);
  });

  test('who doesn’t go on with an older plan stays on the calendar, or begins on the day that he has tapped', async () => {
    await formDraft.save('rencana', 'u1', { title: '', data: { tim: 'HAR 9' }, savedAt: 0 });
    renderPiece(<RencanaScreen />);
    fireEvent(screen.getByTestId('header-kaca'), 'layout', { nativeEvent: { layout: { height: 120 } } });
    await screen.findByText(/^1 rencana · /);
    const hari = petakBulan(todayWita()).find((satu) => satu !== todayWita())!;
    fireEvent.press(screen.getByRole('button', { name: new RegExp(`^${tanggalRingkas(hari)}, `) }));
    const tambah = () => fireEvent.press(screen.getByRole('button', { name: 'Tambah rencana' }));
    tambah();
    fireEvent(await screen.findByText(/^Isian dari 1 Jan 1970 · 08:00 belum selesai/), 'requestClose');
    expect(screen.queryByText('Rencana Baru')).toBeNull();
    tambah();
    fireEvent.press(await screen.findByRole('button', { name: 'Mulai baru' }));
    expect((await screen.findByLabelText('Tim')).props.value).toBe('');
    expect(screen.getByLabelText(`Tanggal mulai: ${formatTanggalLengkap(hari)}`)).toBeTruthy();
  });

  test.each([
    ['is offered again while the calendar lacks it', false],
    ['isn’t offered again where the calendar has it', true],
  ])('a new plan whose save is cut off by the end of the app %s', async (_, tersimpan) => {
    const buat = jest.spyOn(apiClient, 'post').mockReturnValue(new Promise(() => {}));
    buat.mockClear();
    async function buka() {
      const layar = renderPiece(<RencanaScreen />);
      fireEvent(screen.getByTestId('header-kaca'), 'layout', { nativeEvent: { layout: { height: 120 } } });
      await screen.findByText(/^[12] rencana · /);
      fireEvent.press(screen.getByRole('button', { name: 'Tambah rencana' }));
      await screen.findByLabelText('Tim');
      return layar;
    }
    const pertama = await buka();
    fireEvent.press(screen.getByText('Pilih jenis pekerjaan'));
    fireEvent.press(await screen.findByText('Konstruksi'));
    fireEvent.changeText(screen.getByLabelText('Tim'), 'HAR 9');
    fireEvent.changeText(await screen.findByLabelText('Task'), 'Survei');
    fireEvent.press(screen.getByRole('button', { name: 'Simpan' }));
    await waitFor(() => expect(buat).toHaveBeenCalledTimes(1));
    const terkirim = buat.mock.calls[0]![1] as object;
    stopClock();
    await endInBackground(pertama);
    jest.useRealTimers();

    const createdByName = useAuth.getState().user?.name;
    const data = jendela(rencana(), ...(tersimpan ? [rencana({ ...terkirim, id: 'r9', createdByName })] : []));
    jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data });
    await buka();
    expect(screen.getByLabelText('Tim').props.value).toBe(tersimpan ? '' : 'HAR 9');
    expect(screen.queryByText('Rencana terakhir Anda sudah tersimpan.') !== null).toBe(tersimpan);
  });

  test('a plan that others have moved since shows as it is now, and a change starts from that', async () => {
    const hariIni = { tanggalMulai: todayWita(), tanggalSelesai: todayWita() };
    jest.spyOn(apiClient, 'get').mockResolvedValueOnce({ status: 200, data: jendela(rencana(hariIni)) });
    const baru = jendela(rencana({ ...hariIni, keterangan: 'Tunggu material' }));
    jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data: baru });
    renderPiece(<RencanaScreen />);
    fireEvent(screen.getByTestId('header-kaca'), 'layout', { nativeEvent: { layout: { height: 120 } } });
    fireEvent.press(await screen.findByText('Ganti Tiang'));
    await screen.findByText('Tunggu material');
    fireEvent.press(screen.getByRole('button', { name: 'Ubah' }));
    expect(await screen.findByDisplayValue('Tunggu material')).toBeTruthy();
  });

  test.each([
    ['whose deletion got no answer leaves the calendar when it is gone', false],
    ['that was deleted leaves the calendar before that is read again', true],
  ])('a plan %s', async (_, dijawab) => {
    const hariIni = { tanggalMulai: todayWita(), tanggalSelesai: todayWita() };
    const baca = jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data: jendela(rencana(hariIni)) });
    renderPiece(<RencanaScreen />);
    fireEvent(screen.getByTestId('header-kaca'), 'layout', { nativeEvent: { layout: { height: 120 } } });
    fireEvent.press(await screen.findByText('Ganti Tiang'));
    fireEvent.press(await screen.findByRole('button', { name: 'Hapus' }));
    jest.spyOn(apiClient, 'delete').mockImplementation(() => {
      if (dijawab) baca.mockReturnValue(new Promise(() => {}));
      else baca.mockResolvedValue({ status: 200, data: jendela() });
      return dijawab ? Promise.resolve({ status: 200, data: null }) : Promise.reject(new Error('Network Error'));
    });
    const [tanya] = useDialogs.getState().waiting;
    act(() => answerDialog(tanya!, tanya!.buttons[1]));
    await screen.findByText(/^0 rencana · /);
    expect(useDialogs.getState().waiting).toMatchObject(dijawab ? [] : [{ title: 'Gagal menghapus' }]);
  });

  test('a day whose plans are all of another kind isn’t said to be empty', async () => {
    jest.spyOn(apiClient, 'get').mockResolvedValue({ status: 200, data: jendela() });
    renderPiece(<RencanaScreen />);
    fireEvent(screen.getByTestId('header-kaca'), 'layout', { nativeEvent: { layout: { height: 120 } } });
    await screen.findByText('Tanggal ini masih kosong');
    fireEvent.press(screen.getByRole('button', { name: 'Semua jenis' }));
    fireEvent.press(await screen.findByText('ROW'));
    await screen.findByText('Tidak ada rencana yang cocok');
    expect(screen.queryByText('Tanggal ini masih kosong')).toBeNull();
  });

  test('without a connection there is no calendar, and no count of its plans', () => {
    setNetworkState({ isConnected: false, isInternetReachable: false, type: 'none' });
    renderPiece(<RencanaScreen />);
    fireEvent(screen.getByTestId('header-kaca'), 'layout', { nativeEvent: { layout: { height: 120 } } });
    expect(screen.getByText('Rencana butuh koneksi')).toBeTruthy();
    expect(screen.getByText(labelBulan(todayWita()))).toBeTruthy();
  });
});
