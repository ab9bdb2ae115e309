import { act, fireEvent, screen } from '@testing-library/react-native';
import { router, Stack, useLocalSearchParams, type Href } from 'expo-router';
import { StyleSheet, View, type ViewProps } from 'react-native';

import { setAppState } from '@/platform/app-state/index.node';
import { awakeTags } from '@/platform/keep-awake/index.node';
import { keyValueFaults } from '@/platform/key-value/index.node';
import { setNetworkState } from '@/platform/network/index.node';
import { useHoldPage } from '@/platform/page-leave';
import { formDraft, openForms } from '@/shared/form/draft';
import type { DraftShape } from '@/shared/form/draft-data';
import { ruteDenganFokus, useSesudahKirimFokus } from '@/shared/form/focus';
import { readOpening } from '@/shared/form/opening';
import { useDraft } from '@/shared/form/use-draft';
import { useForm, usePrefill } from '@/shared/form/use-form';
import { useSubmit } from '@/shared/form/use-submit';
import { purgeSuccessful } from '@/shared/foto-queue/queue/rawat';
import { emitRecordChanged } from '@/shared/mutation-queue/acara';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { DAY_MS, MINUTE_MS } from '@/shared/util/durasi';
import { hariIniLokal } from '@/shared/util/hari';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { antreTerkirim, isiSalinan } from '@/testing/foto-rows';
import { emptyPhone } from '@/testing/phone';
import { endInBackground } from '@/testing/put-away';
import { renderPiece, renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';
import { describeInZones } from '@/testing/zones';

import { WilayahInputRow } from '../BarisForm';
import { FormField } from '../FormSection';
import { Kolom } from '../Kolom';
import { KolomTeks } from '../KolomTeks';
import { PilihanSegmen } from '../PilihanSegmen';
import { LayarForm, type TeksForm } from './LayarForm';
import { useKeluar } from './use-keluar';
import { EditTertutup, useMuatEdit } from './use-muat-edit';

jest.mock('@/platform/page-leave', () => ({ useHoldPage: jest.fn() }));

type Isian = { catatan: string };

const DRAF: DraftShape<Isian> = {
  title: ({ catatan }) => catatan,
  toDraft: (isian) => isian,
  fromDraft: (data) => data,
};
const bacaan = { modul: 'kms_row', get: jest.fn<Promise<{ id: string; catatan?: string }>, [string]>() } as const;
const simpan = jest.fn<Promise<string>, []>();
const digambar = jest.fn();
const TEKS: TeksForm<Isian> = { kirim: 'Kirim', awalanAlasan: 'Belum bisa: ' };
const TEKS_LAIN: TeksForm<Isian> = {
  kirim: ({ catatan }) => `Simpan ${catatan.length} huruf`,
  kirimEdit: 'Simpan koreksi',
  menyimpan: 'Menyimpan...',
};

const RUSAK = 'tidak bisa digambar';

function teksKolom(catatan: string): string {
  if (catatan === RUSAK) throw new Error(RUSAK);
  return catatan;
}

function Layar() {
  digambar();
  const { lain, tanggal, tanggalInspeksi, langsung } = useLocalSearchParams<Record<string, string>>();
  const form = useForm<Isian>(readOpening(useLocalSearchParams()), () => ({
    catatan: '',
    ...(tanggal && { tanggal }),
    ...(tanggalInspeksi && { tanggalInspeksi }),
  }));
  const muat = useMuatEdit(form, bacaan, ({ catatan }, { belumDiServer }) => {
    if (catatan === 'terkunci' && !belumDiServer) return new EditTertutup('Perubahan menunggu terkirim.');
    return catatan ? { catatan } : 'tidak-lengkap';
  });
  usePrefill(form, useLocalSearchParams<{ awal?: string }>().awal, (catatan) => ({ catatan }));
  const draf = useDraft(form, 'kms-row', DRAF);
  const keluar = useKeluar(form, { rute: 'kms-row', draf });
  const kirim = useSubmit(form, {
    check: ({ catatan }) => (catatan ? null : 'Catatan wajib'),
    checkTitle: lain ? 'Belum bisa disimpan' : undefined,
    save: simpan,
    done: (id) =>
      keluar.selesai('Tersimpan', () => (langsung ? keluar.keDetailBaru(id, tanggal!) : keluar.dialogDibuat(id))),
  });
  return (
    <LayarForm
      form={form}
      muat={muat}
      draf={draf}
      kirim={kirim}
      keluar={keluar}
      modul="kms-row"
      teks={lain ? TEKS_LAIN : TEKS}
    >
      <FormField label="Catatan">
        <Kolom form={form} nama="catatan">
          {(value, ubah) => <KolomTeks aria-label="Catatan" value={teksKolom(value)} onChangeText={ubah} />}
        </Kolom>
      </FormField>
    </LayarForm>
  );
}

/** Lets files and the database answer, which the stopped clock doesn't drive. */
const tunggu = async () => {
  for (let kali = 0; kali < 5; kali += 1) await advance(10);
};

async function buka(alamat = '/kms-row/create') {
  const routes = { 'kms-row/create': Layar, 'kms-row/[id]': () => null, 'temuan/[id]': () => null };
  const hasil = renderScreen(<></>, { routes });
  act(() => router.push(alamat as Href));
  await tunggu();
  return hasil;
}

async function tekan(name: string) {
  fireEvent.press(screen.getByRole('button', { name }));
  await tunggu();
}

const ketik = (teks: string) => fireEvent.changeText(screen.getByLabelText('Catatan'), teks);

beforeEach(async () => {
  jest.useRealTimers();
  keyValueFaults.clear();
  useDialogs.setState({ waiting: [] });
  await emptyPhone();
  signIn({ role: 'TL_ULP' });
  simpan.mockResolvedValue('L1');
});

test('an untouched form closes without a question', async () => {
  const { getPathname } = await buka();
  await tekan('Kembali');
  expect(getPathname()).toBe('/');
});

test.each([
  ['no form from a link', '', null],
  ['none from a draft that is gone', '?draftId=d_hilang_000000', null],
  ['the draft that it has from before', '?draftId=d_lama_000000', 'dekat parit'],
])('a role that may not create the report gets %s', async (_, kueri, isi) => {
  await formDraft.save('kms-row', 'u1', { id: 'd_lama_000000', title: '', data: { catatan: 'dekat parit' } });
  signIn({ role: 'MANAGER_ULP' });
  await buka(`/kms-row/create${kueri}`);
  expect(screen.queryByLabelText('Catatan')?.props.value ?? null).toBe(isi);
  expect(screen.queryAllByText('Peran Anda tidak dapat membuat laporan ini.')).toHaveLength(isi ? 0 : 1);
});

test('a form that is being filled in stays open when its officer’s role changes', async () => {
  await buka();
  ketik('dekat parit');
  act(() => signIn({ role: 'MANAGER_ULP' }));
  expect(screen.getByLabelText('Catatan').props.value).toBe('dekat parit');
});

test.each([
  ['d_ada_000000', 'dari draft'],
  ['d_hilang_000000', 'awal'],
])('opened with the draft %s, a form is prefilled only if that draft is gone', async (draftId, isi) => {
  await formDraft.save('kms-row', 'u1', { id: 'd_ada_000000', title: '', data: { catatan: 'dari draft' } });
  await buka(`/kms-row/create?draftId=${draftId}&awal=awal`);
  await advanceUntil(() => screen.queryByLabelText('Catatan') !== null);
  expect(screen.getByLabelText('Catatan').props.value).toBe(isi);
  await formDraft.remove('kms-row', 'u1', 'd_ada_000000');
});

test.each([
  ['a new form', '/kms-row/create', []],
  [
    'a draft',
    '/kms-row/create?draftId=d_lama_000000',
    [{ id: 'd_lama_000000', savedAt: 1, data: { catatan: 'lama' } }],
  ],
])('%s that is being filled in stands in no list, and is as before when it is left', async (_, alamat, semula) => {
  for (const draf of semula) await formDraft.save('kms-row', 'u1', { title: '', ...draf });
  const tersimpan = () => formDraft.list('kms-row', 'u1');
  const { getPathname } = await buka(alamat);
  ketik('dekat parit');
  await tunggu();
  expect(await tersimpan()).toMatchObject(semula);
  expect(await tersimpan()).toHaveLength(semula.length);
  openForms.clear();
  expect(await tersimpan()).toMatchObject([{ data: { catatan: 'dekat parit' }, laporanId: expect.any(String) }]);

  await tekan('Kembali');
  await tekan('Buang');
  await advanceUntil(() => getPathname() === '/');
  expect(await tersimpan()).toMatchObject(semula);
  expect(await tersimpan()).toHaveLength(semula.length);
});

test('a sign-out keeps what was added to a draft', async () => {
  await formDraft.save('kms-row', 'u1', { id: 'd_lama_000000', title: '', data: { catatan: 'lama' } });
  const { unmount } = await buka('/kms-row/create?draftId=d_lama_000000');
  ketik('dekat parit');
  act(() => signIn({ id: 'u2' }));
  unmount();
  await tunggu();
  expect(await formDraft.list('kms-row', 'u1')).toMatchObject([{ data: { catatan: 'dekat parit' } }]);
});

test('a changed form stays until its draft is really stored', async () => {
  const { getPathname } = await buka();
  ketik('dekat parit');
  await tekan('Kembali');
  await tekan('Lanjut isi');

  keyValueFaults.add(/^set /);
  await tekan('Kembali');
  await tekan('Simpan draft');
  expect(screen.getByText('Draft gagal disimpan')).toBeTruthy();
  await tekan('OK');
  expect(getPathname()).toBe('/kms-row/create');

  keyValueFaults.clear();
  await tekan('Kembali');
  await tekan('Simpan draft');
  await advanceUntil(() => getPathname() === '/');
  expect(await formDraft.list('kms-row', 'u1')).toMatchObject([{ data: { catatan: 'dekat parit' } }]);
});

test('a form that can’t be drawn loses no input, and can still be left', async () => {
  jest.spyOn(console, 'error').mockImplementation(() => {});
  const { getPathname } = await buka();
  ketik(RUSAK);
  await tekan('Coba lagi');
  await tekan('Kembali');
  await tekan('Simpan draft');
  await advanceUntil(() => getPathname() === '/');
  expect(await formDraft.list('kms-row', 'u1')).toMatchObject([{ data: { catatan: RUSAK } }]);
});

test('behind another screen, a changed form still asks before the page is reloaded, and leaves the way back alone', async () => {
  await buka();
  ketik('a');
  expect(useHoldPage).toHaveBeenLastCalledWith(true, expect.any(Function));
  act(() => router.push('/temuan/T1'));
  await tunggu();
  expect(useHoldPage).toHaveBeenLastCalledWith(true, null);
});

test('a form that a reload has made the first screen can be left by the browser’s own way back', async () => {
  const routes = { index: () => null, 'kms-row/_layout': () => <Stack /> };
  const { getPathname } = renderScreen(<Layar />, { url: '/kms-row/create', routes });
  await tunggu();
  ketik('a');
  act(() => jest.mocked(useHoldPage).mock.lastCall?.[1]?.());
  await tunggu();
  await tekan('Buang');
  expect(getPathname()).toBe('/');
});

test('typing redraws the field and not the screen, and frees the button', async () => {
  await buka();
  expect(screen.getByText('Belum bisa: Catatan wajib')).toBeTruthy();
  expect(screen.getByRole('button', { name: 'Kirim' })).toBeDisabled();
  ketik('a');
  digambar.mockClear();
  ketik('ab');
  expect(digambar).not.toHaveBeenCalled();
  expect(screen.getByRole('button', { name: 'Kirim' })).toBeEnabled();
});

test.each([
  ['typed', () => ketik('a')],
  ['filled in by the app', () => act(() => router.setParams({ awal: 'a' }))],
])('a frame follows the part that a press has found missing, until that is %s', async (_, isi) => {
  let y = 100;
  const ukur = jest.spyOn(View.prototype, 'measureLayout').mockImplementation((_, selesai) => selesai(0, y, 300, 42));
  const bingkai = () =>
    screen
      .UNSAFE_queryAllByType(View)
      .map(({ props }) => StyleSheet.flatten((props as ViewProps).style))
      .flatMap((gaya) => (gaya?.height === 50 ? [gaya.top] : []));
  await buka();
  fireEvent.press(screen.getByText('Belum bisa: Catatan wajib'));
  expect(bingkai()).toEqual([96]);
  y = 200;
  fireEvent(screen.getByText('Catatan'), 'layout');
  expect(bingkai()).toEqual([196]);
  isi();
  await tunggu();
  expect(bingkai()).toEqual([]);
  ukur.mockRestore();
});

test.each([
  ['report of another day, such as a draft from yesterday, says so beside its button', 'tanggal=2026-03-01', true],
  ['substation’s inspection of another day does so too', 'tanggalInspeksi=2026-03-01', true],
  ['report of today doesn’t', `tanggal=${hariIniLokal()}`, false],
])('a %s', async (_, isi, disebut) => {
  await buka(`/kms-row/create?${isi}`);
  ketik('a');
  expect(screen.queryByText(/^Tanggalnya .+, bukan hari ini$/) !== null).toBe(disebut);
});

describeInZones(() => {
  test.each([
    ['2026-02-28', true],
    ['2026-03-01', false],
    ['2026-03-02', false],
  ])('half an hour after midnight in WITA, a form of %s is of another day: %j', async (tanggal, disebut) => {
    stopClock(Date.parse('2026-03-02T00:30:00+08:00'));
    await buka(`/kms-row/create?tanggal=${tanggal}`);
    ketik('a');
    expect(screen.queryByText(/, bukan hari ini$/) !== null).toBe(disebut);
  });
}, ['Asia/Jakarta']);

test('a form that is being saved takes no input and stays, then leads to its report', async () => {
  let selesai!: (id: string) => void;
  simpan.mockReturnValue(new Promise((resolve) => (selesai = resolve)));
  const { getPathname } = await buka();
  ketik('a');
  await tekan('Kirim');
  ketik('ab');
  await tekan('Kembali');
  expect([getPathname(), screen.getByLabelText('Catatan').props.value]).toEqual(['/kms-row/create', 'a']);

  selesai('L1');
  await tunggu();
  await tekan('Lihat detail');
  expect(getPathname()).toBe('/kms-row/L1');
});

test('what a closing form locks is a view of its own, or Android would move all that it holds', () => {
  renderPiece(
    <>
      <PilihanSegmen options={['A', 'B']} value="A" onChange={jest.fn()} disabled />
      <WilayahInputRow label="Zona" value="" onChangeText={jest.fn()} disabled />
    </>,
  );
  const semua = screen.UNSAFE_getAllByType(View).map(({ props }) => props as ViewProps);
  const pudar = semua.filter(({ style }) => Number(StyleSheet.flatten(style)?.opacity) < 1);
  expect(pudar.map(({ collapsable }) => collapsable)).toEqual([false, false]);
});

test.each([
  ['another', '2020-01-31', 1],
  ['this', hariIniLokal(), 0],
])('whoever has sent a report of %s month reads where to look for it: %s, %d times', async (_, tanggal, kali) => {
  await buka(`/kms-row/create?tanggal=${tanggal}`);
  ketik('a');
  await tekan('Kirim');
  expect(screen.getByText(/^Laporan telah masuk antrian/)).toBeTruthy();
  expect(screen.queryAllByText(/pilih periode bulannya/)).toHaveLength(kali);
});

test('so does whoever comes to the new report at once, over which he reads it', async () => {
  const { getPathname } = await buka('/kms-row/create?langsung=ya&tanggal=2020-01-31');
  ketik('a');
  await tekan('Kirim');
  expect(getPathname()).toBe('/kms-row/L1');
  expect(screen.getByText(/^Laporan .* pilih periode bulannya\.$/)).toBeTruthy();
});

test('opened from the work queue, it keeps the screen on and returns there with its message', async () => {
  const { getPathname } = await buka(ruteDenganFokus('/kms-row/create', { lat: -3.3, lng: 114.59 }));
  expect([...awakeTags]).toEqual(['fokus-kms-row']);
  ketik('a');
  await tekan('Kirim');
  expect([getPathname(), useSesudahKirimFokus.getState().pesan, awakeTags.size]).toEqual(['/', 'Tersimpan', 0]);
});

test('a form that lies open during the work lets the screen go off, and keeps it on again after each return', async () => {
  await buka(ruteDenganFokus('/kms-row/create', { lat: -3.3, lng: 114.59 }));
  await advance(10 * MINUTE_MS);
  expect(awakeTags.size).toBe(0);
  act(() => {
    setAppState('background');
    setAppState('active');
  });
  expect(awakeTags.size).toBe(1);
});

test.each([
  ['Kembali', '', ['/temuan/T1', '/']],
  ['Lihat detail', '', ['/kms-row/L1', '/temuan/T1', '/']],
  [null, '?fokus=1', ['/temuan/T1', '/']],
])(
  'whoever opens a notice during the save stays with it, and never sees the sent form again (%s)',
  async (jawab, kueri, jalan) => {
    let selesai!: (id: string) => void;
    simpan.mockReturnValue(new Promise((resolve) => (selesai = resolve)));
    const { getPathname } = await buka(`/kms-row/create${kueri}`);
    ketik('a');
    await tekan('Kirim');
    act(() => router.push('/temuan/T1'));
    await tunggu();
    selesai('L1');
    await tunggu();
    if (jawab) fireEvent.press(screen.getByText(jawab));
    for (const alamat of jalan) {
      await tunggu();
      expect(getPathname()).toBe(alamat);
      if (alamat !== '/') act(() => router.back());
    }
  },
);

const cobaLagi = () => tekan('Coba Lagi');
async function sinyalKembali() {
  act(() => setNetworkState({ isConnected: true }));
  await tunggu();
}

test.each([
  ['Laporan belum tersedia offline', () => setNetworkState({ isConnected: false }), sinyalKembali],
  ['Data laporan gagal dimuat', () => bacaan.get.mockRejectedValue(new Error('500')), cobaLagi],
  ['Salinan laporan belum lengkap', () => bacaan.get.mockResolvedValue({ id: 'L1' }), cobaLagi],
])('an edit shows "%s" instead of empty fields, until its record is there', async (judul, halangi, bacaLagi) => {
  halangi();
  await buka('/kms-row/create?id=L1&mode=edit-submit');
  expect(screen.getByText(judul)).toBeTruthy();
  expect(screen.queryByLabelText('Catatan')).toBeNull();

  bacaan.get.mockResolvedValue({ id: 'L1', catatan: 'tersimpan' });
  await bacaLagi();
  expect(screen.getByLabelText('Catatan').props.value).toBe('tersimpan');
  expect(screen.getByRole('button', { name: 'Simpan & Kirim Revisi' })).toBeEnabled();
});

test('a draft of an untouched form is stored only after a question', async () => {
  const { getPathname } = await buka();
  const tersimpan = async () => (await formDraft.list('kms-row', 'u1')).length;
  await tekan('Simpan Draft');
  await tekan('Lanjut isi');
  expect([getPathname(), await tersimpan()]).toEqual(['/kms-row/create', 0]);
  await tekan('Simpan Draft');
  await tekan('Simpan draft');
  await advanceUntil(() => screen.queryByText('Draft tersimpan') !== null);
  expect(await tersimpan()).toBe(1);
});

test('a stored draft is saved without a question', async () => {
  await formDraft.save('kms-row', 'u1', { id: 'd_lama_000000', title: '', data: { catatan: 'dekat parit' } });
  await buka('/kms-row/create?draftId=d_lama_000000');
  await tekan('Simpan Draft');
  const judul = () => useDialogs.getState().waiting.map(({ title }) => title);
  await advanceUntil(() => judul().length > 0);
  expect(judul()).toEqual(['Draft tersimpan']);
});

test('a rejected report is handed in again without a change only after a question', async () => {
  bacaan.get.mockResolvedValue({ id: 'L1', catatan: 'tersimpan' });
  simpan.mockClear().mockRejectedValue(new Error('500'));
  await buka('/kms-row/create?id=L1&mode=edit-submit');
  await tekan('Simpan & Kirim Revisi');
  expect(simpan).not.toHaveBeenCalled();
  await tekan('Kirim');
  expect(simpan).toHaveBeenCalledTimes(1);

  ketik('dikoreksi');
  await tekan('Simpan & Kirim Revisi');
  expect(simpan).toHaveBeenCalledTimes(2);
});

test.each([
  ['edit-submit', 'Simpan & Kirim Revisi', 'Batal'],
  ['edit-kirim', 'Simpan & Kirim ke Approver', undefined],
])(
  'before an unchanged report is sent by %s, "Batal" stands out only if it was rejected',
  async (mode, kirim, utama) => {
    bacaan.get.mockResolvedValue({ id: 'L1', catatan: 'tersimpan' });
    await buka(`/kms-row/create?id=L1&mode=${mode}`);
    await tekan(kirim);
    const [dialog] = useDialogs.getState().waiting;
    expect([dialog?.title, dialog?.buttons.find((tombol) => tombol.utama)?.label]).toEqual([
      'Kirim tanpa perubahan?',
      utama,
    ]);
  },
);

test('over a changed edit, a notice or a link leads to no second one that lacks its input', async () => {
  bacaan.get.mockResolvedValue({ id: 'L1', catatan: 'lama' });
  const edit = '/kms-row/create?id=L1&mode=edit';
  const bukaLagi = async () => {
    for (const alamat of ['/kms-row/L1', edit] as const) act(() => router.push(alamat as Href));
    await tunggu();
  };
  const kembali = async () => {
    for (const _ of ['edit', 'detail']) act(() => router.back());
    await tunggu();
  };
  await buka(edit);
  await bukaLagi();
  expect(screen.getByLabelText('Catatan')).toBeTruthy();
  await kembali();
  ketik('baru');
  await bukaLagi();
  expect(screen.queryByLabelText('Catatan')).toBeNull();
  expect(screen.getByText(/^Perubahan Anda ada di form yang masih terbuka/)).toBeTruthy();
  await kembali();
  expect(screen.getByLabelText('Catatan').props.value).toBe('baru');
});

test('the phone clears away no photos of a report while its edit is open', async () => {
  bacaan.get.mockResolvedValue({ id: 'L1', catatan: 'tersimpan' });
  for (const laporanId of ['L1', 'L2']) await antreTerkirim(laporanId, { laporanId });
  const { unmount } = await buka('/kms-row/create?id=L1&mode=edit');
  const nanti = Date.now() + 4 * DAY_MS;
  expect([await purgeSuccessful(nanti), await isiSalinan()]).toEqual([1, ['L1']]);
  unmount();
  expect(await purgeSuccessful(nanti)).toBe(1);
});

test.each([
  ['is there again when it is next opened', 'tersimpan', 'Dahan patah'],
  ['never covers what a colleague has changed since, and its words are shown', 'dari rekan', 'dari rekan'],
])('an edit that Android has ended half-way %s', async (_, kini, tampil) => {
  async function ubah(catatan: string) {
    bacaan.get.mockResolvedValue({ id: 'L1', catatan });
    const layar = renderScreen(<Layar />, { url: '/kms-row/create?id=L1&mode=edit' });
    await tunggu();
    return layar;
  }
  const pertama = await ubah('tersimpan');
  ketik('Dahan patah');
  await endInBackground(pertama);

  const { unmount } = await ubah(kini);
  expect(screen.getByLabelText('Catatan').props.value).toBe(tampil);
  expect(screen.getAllByText(/^Isian terakhir/)).toHaveLength(1);
  ketik('Dahan');
  expect(screen.queryAllByText(/“Dahan patah”$/)).toHaveLength(kini === tampil ? 1 : 0);
  unmount();
  await ubah(kini);
  expect(screen.getByLabelText('Catatan').props.value).toBe(kini);
  expect(screen.queryByText(/^Isian terakhir/)).toBeNull();
});

test('an edit that its module refuses says why, and opens by itself once the record has changed', async () => {
  bacaan.get.mockResolvedValue({ id: 'L1', catatan: 'terkunci' });
  await buka('/kms-row/create?id=L1&mode=edit&lain=1');
  expect(screen.getByText('Perubahan menunggu terkirim.')).toBeTruthy();
  expect(screen.queryByRole('button', { name: 'Coba Lagi' })).toBeNull();

  bacaan.get.mockResolvedValue({ id: 'L1', catatan: 'terbaru' });
  act(() => emitRecordChanged({ resourceType: 'kms_row', resourceId: 'L2', where: 'server' }));
  await tunggu();
  expect(screen.queryByLabelText('Catatan')).toBeNull();
  act(() => emitRecordChanged({ resourceType: 'kms_row', resourceId: 'L1', where: 'server' }));
  await tunggu();
  ketik('diketik');
  act(() => emitRecordChanged({ resourceType: 'kms_row', resourceId: 'L1', where: 'server' }));
  await tunggu();
  expect(screen.getByLabelText('Catatan').props.value).toBe('diketik');
  expect(screen.getByRole('button', { name: 'Simpan koreksi' })).toBeEnabled();
});

test('a module has its own words on the button, and may show its check in a dialog', async () => {
  simpan.mockReturnValue(new Promise(() => {}));
  await buka('/kms-row/create?lain=1');
  await tekan('Simpan 0 huruf');
  expect(useDialogs.getState().waiting).toMatchObject([{ title: 'Belum bisa disimpan', message: 'Catatan wajib' }]);
  await tekan('OK');
  ketik('abc');
  await tekan('Simpan 3 huruf');
  expect(screen.getByRole('button', { name: 'Menyimpan...' })).toBeDisabled();
});

test('the question about unsaved input is asked once, and goes with its screen', async () => {
  const { unmount } = await buka();
  ketik('a');
  await tekan('Kembali');
  await tekan('Kembali');
  expect(useDialogs.getState().waiting).toMatchObject([{ title: 'Isian belum disimpan' }]);
  unmount();
  expect(useDialogs.getState().waiting).toEqual([]);
});
