import { fireEvent, screen } from '@testing-library/react-native';

import { useAuth } from '@/shared/auth/store';
import { formDraft } from '@/shared/form/draft';
import { markPermanentDrop } from '@/shared/foto-queue/queue/kirim';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { enqueueMutation } from '@/shared/mutation-queue/queue/enqueue';
import { cacheDetail } from '@/shared/offline/offline-cache';
import { hariIniLokal } from '@/shared/util/hari';
import { advance, advanceUntil, stopClock, untilDrawn } from '@/testing/clock';
import { antreFoto, antreTerkirim } from '@/testing/foto-rows';
import { setSinyal } from '@/testing/laporan';
import { layOutHeader } from '@/testing/layout';
import { emptyPhone } from '@/testing/phone';
import { endInBackground } from '@/testing/put-away';
import { renderPiece, renderScreen } from '@/testing/render';
import { deliver } from '@/testing/replika';
import { signIn } from '@/testing/sign-in';

import { inspeksiGarduApi } from '../api';
import { RESOURCE_LAPORAN_GARDU } from '../rekaman';
import { CatatInspeksiGarduScreen } from './CatatInspeksiGarduScreen';
import { DetailInspeksiGarduScreen } from './DetailInspeksiGarduScreen';
import { InspeksiGarduLaporanScreen } from './InspeksiGarduLaporanScreen';

const TEMPAT = { url: '/inspeksi-gardu-laporan/catat', routes: { 'inspeksi-gardu-laporan/index': () => null } };
const ID = '01961d2e-0000-7000-8000-000000000001';
const UKUR = {
  alat: 'THERMOVISION',
  suhuTitikC: 62,
  titikUkur: 'Trafo',
  tingkat: 'WASPADA',
  fotoUrls: ['/foto/a.jpg'],
};
const kosong = (komponen: string) => ({ komponen, kondisi: 'TIDAK_ADA' });
const REKAMAN = {
  laporan: {
    id: ID,
    idLaporan: 'IGD-1',
    tier: 2,
    tanggalInspeksi: '2025-04-10',
    asetGarduId: 'g',
    kodeGardu: 'LWK1',
    latitude: -3,
    longitude: 114,
    kondisi: 'TEMUAN',
    jumlahTemuan: 1,
    createdAt: '2025-04-10T01:00:00Z',
    komponen: [
      ...['GARDU', 'FCO', 'ARRESTER', 'PHBTR'].map(kosong),
      { komponen: 'TRAFO', kondisi: 'TEMUAN', pengukuran: [UKUR] },
    ],
    items: [
      { kategori: 'Thermovision', jenis: 'Waspada', komponen: 'TRAFO' },
      { kategori: 'Trafo', jenis: 'Bocor', prioritas: 'P1', jumlah: 1, komponen: 'TRAFO' },
    ],
  },
};

afterEach(() => jest.useRealTimers());
beforeEach(async () => {
  jest.useRealTimers();
  await emptyPhone();
  signIn({ role: 'TL_ULP' });
  setSinyal(false);
  await cacheDetail(RESOURCE_LAPORAN_GARDU, ID, REKAMAN);
});

// It comes first, because an emptied phone takes the open replica's file away.
test('a substation in a building begins without fuse cut-outs, which can be ticked', async () => {
  await deliver('aset_gardu', [{ id: 'g1', kode_gardu: 'LWK9', jenis: 'Beton', latitude: -3, longitude: 114 }]);
  const buka = () =>
    renderScreen(<CatatInspeksiGarduScreen opening={{ kind: 'new' }} tier={1} asetGarduId="g1" />, TEMPAT);
  const form = buka();
  await advanceUntil(() => screen.queryByText(/^4\/5 komponen ada/));
  expect(screen.getByText(/^Gardu LWK9 berjenis beton/)).toBeTruthy();
  fireEvent.press(screen.getByRole('checkbox', { name: 'FCO ada', checked: false }));
  await advance(10);
  expect(screen.getByRole('checkbox', { name: 'FCO ada', checked: true })).toBeTruthy();

  // Nor is the tick taken away again after Android has ended the app.
  await endInBackground(form);
  buka();
  await advanceUntil(() => screen.queryByText(/^Gardu LWK9 berjenis beton/));
  await advance(10);
  expect(screen.getByRole('checkbox', { name: 'FCO ada', checked: true })).toBeTruthy();
});

test('an inspection that Android has ended half-way is there again, but not for another substation', async () => {
  stopClock();
  const buka = (asetGarduId: string) =>
    renderScreen(<CatatInspeksiGarduScreen opening={{ kind: 'new' }} tier={1} asetGarduId={asetGarduId} />, TEMPAT);
  const pertama = buka('');
  await advanceUntil(() => screen.queryByLabelText('Catatan'));
  fireEvent.changeText(screen.getByLabelText('Catatan'), 'Pagar rusak');
  await endInBackground(pertama);

  const lain = buka('g5');
  await advanceUntil(() => screen.queryByLabelText('Catatan'));
  expect(screen.getByLabelText('Catatan').props.value).toBe('');
  lain.unmount();

  buka('');
  await advanceUntil(() => screen.queryByDisplayValue('Pagar rusak'));
});

test('the form from the menu asks before it goes on with another substation, and keeps what it doesn’t go on with', async () => {
  stopClock();
  const gardu = { id: 'g1', kodeGardu: 'LWK9' };
  const data = { gardu, catatan: 'Pagar rusak' };
  await formDraft.save('inspeksi-gardu', 'u1', { title: '1 g1', data, savedAt: 0 });
  const tempat = { ...TEMPAT, routes: { index: () => null } };
  const tanya = async () => {
    const layar = renderScreen(<CatatInspeksiGarduScreen opening={{ kind: 'new' }} tier={1} asetGarduId="" />, tempat);
    await advanceUntil(() => screen.queryByText(/^Inspeksi gardu LWK9 dari /));
    return layar;
  };
  const buka = async (jawaban: string) => {
    const layar = await tanya();
    fireEvent.press(screen.getByRole('button', { name: jawaban }));
    await advanceUntil(() => screen.queryByLabelText('Catatan'));
    return layar;
  };
  const ragu = await tanya();
  fireEvent(screen.getByText('Lanjutkan isian terakhir?'), 'requestClose');
  await advanceUntil(() => ragu.getPathname() === '/');
  ragu.unmount();

  const baru = await buka('Mulai baru');
  expect(screen.getByLabelText('Catatan').props.value).toBe('');
  fireEvent.changeText(screen.getByLabelText('Catatan'), 'Gardu sebelah');
  baru.unmount();
  await buka('Lanjutkan');
  expect(screen.getByLabelText('Catatan').props.value).toBe('Pagar rusak');
  expect(screen.getByText('LWK9')).toBeTruthy();
});

test('an inspection from the queue goes on unasked on its day, and asks on the next', async () => {
  stopClock(new Date('2026-01-05T23:50:00+08:00'));
  const data = { gardu: { id: 'g1', kodeGardu: 'LWK9' }, catatan: 'Pagar rusak' };
  await formDraft.save('inspeksi-gardu', 'u1', { title: '1 g1', data, savedAt: Date.now() - 3_600_000 });
  const buka = () =>
    renderScreen(<CatatInspeksiGarduScreen opening={{ kind: 'new' }} tier={1} asetGarduId="g1" />, TEMPAT);
  const pertama = buka();
  await advanceUntil(() => screen.queryByDisplayValue('Pagar rusak'));
  await endInBackground(pertama);
  jest.setSystemTime(new Date('2026-01-06T00:10:00+08:00'));
  buka();
  await advanceUntil(() => screen.queryByText(/^Inspeksi gardu LWK9 dari 5 Jan 2026 · 23:50 belum selesai/));
});

test('whoever records an inspection of last month reads where it is: the list that he comes back to begins with this one', async () => {
  stopClock(new Date('2026-02-01T09:00:00+08:00'));
  const data = { gardu: { id: 'g1', kodeGardu: 'LWK9', latitude: -1, longitude: 122 }, tanggalInspeksi: '2026-01-31' };
  await formDraft.save('inspeksi-gardu', 'u1', { title: '1 g1', data, savedAt: Date.now() });
  renderScreen(<CatatInspeksiGarduScreen opening={{ kind: 'new' }} tier={1} asetGarduId="g1" />, TEMPAT);
  await advanceUntil(() => screen.queryByText(/^Laporan susulan/));
  for (const ada of screen.getAllByRole('checkbox', { name: / ada$/, checked: true })) fireEvent.press(ada);
  fireEvent.press(screen.getByRole('button', { name: 'Simpan laporan' }));
  await advanceUntil(() => screen.queryByText(/^Inspeksi gardu .* pilih periode bulannya\.$/));
});

test('a correction that Android has ended in the evening is there again the next morning', async () => {
  stopClock(new Date('2026-01-05T21:00:00+08:00'));
  const buka = async () => {
    const opening = { kind: 'edit', id: ID, mode: 'edit' } as const;
    const form = renderScreen(<CatatInspeksiGarduScreen opening={opening} tier={1} asetGarduId="" />, TEMPAT);
    await advanceUntil(() => screen.queryByLabelText('Suhu titik'));
    return form;
  };
  const pertama = await buka();
  fireEvent.changeText(screen.getByLabelText('Suhu titik'), '85');
  await endInBackground(pertama);
  jest.setSystemTime(new Date('2026-01-06T07:15:00+08:00'));
  await buka();
  await advanceUntil(() => screen.queryByText(/^Isian terakhir/));
  expect(screen.getByLabelText('Suhu titik').props.value).toBe('85');
});

test('without a signal, a measured inspection is corrected from its copy, and then waits', async () => {
  const { unmount } = renderScreen(
    <CatatInspeksiGarduScreen opening={{ kind: 'edit', id: ID, mode: 'edit' }} tier={1} asetGarduId="" />,
    TEMPAT,
  );
  await advanceUntil(() => screen.queryByLabelText('Suhu titik'));
  await advance(10);
  expect(screen.getByText('Belum bisa disimpan: belum ada yang diubah')).toBeTruthy();
  fireEvent.changeText(screen.getByLabelText('Suhu titik'), '85');
  expect(screen.getByText('Belum bisa disimpan: isi alasan koreksi')).toBeTruthy();
  fireEvent.changeText(screen.getByLabelText('Alasan koreksi'), 'Salah baca');
  fireEvent.press(screen.getByRole('button', { name: 'Simpan koreksi' }));
  let antre: { payload: string }[] = [];
  await advanceUntil(async () => (antre = await getMutations()).length > 0);
  const payload = JSON.parse(antre[0]!.payload) as { komponen: object[] };
  expect(payload).toMatchObject({ id: ID, alasan: 'Salah baca' });
  expect(payload).not.toHaveProperty('items');
  expect(payload.komponen[3]).toMatchObject({ kondisi: 'TEMUAN', pengukuran: [{ suhuTitikC: 85 }] });
  unmount();

  renderScreen(<DetailInspeksiGarduScreen id={ID} />);
  await advanceUntil(() => screen.queryByText('Perubahan menunggu terkirim.'));
  expect(screen.queryByRole('button', { name: 'Koreksi' })).toBeNull();
});

test('without a signal, an inspection shows the photo that has arrived since it was last read', async () => {
  await antreTerkirim('baru', { laporanType: RESOURCE_LAPORAN_GARDU, laporanId: ID, group: 'komponen:TRAFO' });
  renderScreen(<DetailInspeksiGarduScreen id={ID} />);
  await advanceUntil(() => screen.queryByLabelText('Trafo'));
  expect(screen.queryByLabelText(/belum terunggah/)).toBeNull();
});

test('an inspection says which of its photos have failed, and sends them again', async () => {
  const tempat = { laporanType: RESOURCE_LAPORAN_GARDU, laporanId: ID, group: 'komponen:TRAFO' };
  await markPermanentDrop(await antreFoto('ditolak', tempat), 'HTTP 413');
  renderScreen(<DetailInspeksiGarduScreen id={ID} />);
  await advanceUntil(() => screen.queryByRole('button', { name: '1 foto gagal, kirim ulang' }));
});

test('without a signal, the list has the stored inspections with what waits; cancelled ones count in no figure', async () => {
  const laporan = (id: string, isi: object = {}) => ({
    laporan: { id, idLaporan: `IGD-${id}`, tanggalInspeksi: hariIniLokal(), kodeGardu: id, ...isi },
  });
  const antre = { resourceType: RESOURCE_LAPORAN_GARDU, payload: {} };
  for (const id of ['a', 'b']) await cacheDetail(RESOURCE_LAPORAN_GARDU, id, laporan(id));
  await enqueueMutation({ ...antre, type: 'inspeksi_gardu.batal', resourceId: 'b' });
  const optimisticSnapshot = laporan('c', { idLaporan: '' });
  await enqueueMutation({ ...antre, type: 'inspeksi_gardu.simpan', resourceId: 'c', optimisticSnapshot });

  renderPiece(<InspeksiGarduLaporanScreen tier={1} />);
  // Nothing has been read yet, so nothing is counted.
  expect(screen.queryByText(/^0 laporan/)).toBeNull();
  layOutHeader();
  await untilDrawn(() => screen.queryByText('2 laporan · 2 menunggu kirim'));
  expect(screen.getAllByText('Menunggu kirim')).toHaveLength(1);
  expect(screen.queryByText('IGD-b')).toBeNull();
});

test('a list that the server fails to give isn’t called empty', async () => {
  setSinyal(true);
  jest.spyOn(inspeksiGarduApi, 'daftar').mockRejectedValue(new Error('sibuk'));
  renderPiece(<InspeksiGarduLaporanScreen tier={1} />);
  layOutHeader();
  await untilDrawn(() => screen.queryByText(/^Gagal memuat daftar/));
  expect(screen.queryByText(/^Belum ada laporan/)).toBeNull();
});

test('who lacks only his password is told so where the list would be, and not to wait for a signal', async () => {
  setSinyal(true);
  useAuth.setState({ sesiServer: false, butuhPassword: true });
  const { unmount } = renderPiece(<InspeksiGarduLaporanScreen tier={1} />);
  layOutHeader();
  await untilDrawn(() => screen.queryByText('Data akan muncul setelah Anda memasukkan password'));
  unmount();
});
