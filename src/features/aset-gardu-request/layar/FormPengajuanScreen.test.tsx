import { act, fireEvent, screen } from '@testing-library/react-native';

import { env } from '@/config/env';
import { JENIS_FOTO } from '@/features/gardu/foto';
import { files } from '@/platform/files';
import { gallery } from '@/platform/image-picker/index.node';
import { locationFaults, receiver } from '@/platform/location/index.node';
import { testMap } from '@/platform/map/index.node';
import { formDraft } from '@/shared/form/draft';
import { draftPhotos } from '@/shared/form/draft-photos';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { useDialogs } from '@/shared/ui/dialog/dialog';
import { advance, advanceUntil, stopClock } from '@/testing/clock';
import { createTestJpeg } from '@/testing/jpeg';
import { setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { endInBackground, putAwayForAnHour } from '@/testing/put-away';
import { renderScreen } from '@/testing/render';
import { signIn } from '@/testing/sign-in';

import { alamatFotoPengajuan } from '../api';
import { asetToForm, fotoStateFromEviden, KOLOM } from '../aturan/model';
import { AsetGarduRequestForm, type PengajuanLama } from '../bagian/form/AsetGarduRequestForm';
import { BuatGarduScreen, LanjutkanPengajuanScreen } from './FormPengajuanScreen';
import { AsetGarduRequestDetail } from './PengajuanDetailScreen';
// `renderScreen` replaces an animation that the map's code needs while it is loaded.
import '@/components/camera/IsiKamera';
import '@/components/lokasi/pemilih/PemilihKoordinat';

beforeAll(emptyPhone);

test('a half-filled request is refused for approval, and kept as a draft without a signal', async () => {
  stopClock();
  setSinyal(false);
  signIn({ role: 'TL_ULP' });
  renderScreen(<BuatGarduScreen />);
  await advanceUntil(() => screen.queryByLabelText('Kode Gardu'));
  fireEvent.changeText(screen.getByLabelText('Kode Gardu'), 'LWK9777');

  fireEvent.press(screen.getByRole('button', { name: 'Kirim untuk Verifikasi' }));
  await advance();
  expect(screen.getByText(/isian perlu dilengkapi/)).toBeTruthy();
  expect(useDialogs.getState().waiting).toEqual([]);

  fireEvent.press(screen.getByRole('button', { name: 'Simpan Draf' }));
  await advanceUntil(() => useDialogs.getState().waiting.length > 0);
  expect(useDialogs.getState().waiting).toMatchObject([{ message: expect.stringContaining('Draf tersimpan di') }]);
});

test('the draft of a change that waits for a signal still has the register’s photos, and marks what it changes', async () => {
  useDialogs.setState({ waiting: [] });
  const eviden = JENIS_FOTO.map((jenis) => ({ jenis, fotoUrls: [`/foto/g1/${jenis}.jpg`] }));
  const alamat = (url: string) => `${env.cdnUrl}/api/aset-gardu/g1/foto?asal=${url}`;
  const form = renderScreen(
    <AsetGarduRequestForm
      mode="update"
      targetAsetGarduId="g1"
      initialForm={asetToForm({ kodeGardu: 'LWK1', merk: 'Arunika', kapasitas: 100 })}
      initialFoto={fotoStateFromEviden(eviden)}
      resolveExistingUrl={alamat}
      onDone={() => {}}
      onCancel={() => {}}
    />,
  );
  await advanceUntil(() => screen.queryByLabelText('Kode Gardu'));
  fireEvent.changeText(screen.getByLabelText('Kode Gardu'), 'LWK2');
  fireEvent.press(screen.getByRole('button', { name: 'Simpan Draf' }));
  await advanceUntil(() => useDialogs.getState().waiting.length > 0);
  form.unmount();

  const [draf] = await getMutations({ resourceType: 'aset_gardu_update_request' });
  const dibuka = renderScreen(<LanjutkanPengajuanScreen mode="update" requestId={draf!.resource_id} />);
  await advanceUntil(() => screen.queryByText('5 dari 5 jenis terisi') !== null);
  dibuka.unmount();

  renderScreen(<AsetGarduRequestDetail mode="update" id={draf!.resource_id} />);
  await advanceUntil(() => screen.queryByLabelText('Kode gardu: LWK2, berubah') !== null);
  expect(screen.getByLabelText('Merk: Arunika')).toBeTruthy();
  expect(screen.getAllByRole('button', { name: /^Foto .*, lihat$/ })).toHaveLength(5);
  expect(alamatFotoPengajuan('update', draf!.resource_id)(alamat('a'), 'Gardu', 0)).toBe(alamat('a'));
});

/** Adds a photo of the first kind that has room for one. */
async function tambahFoto(): Promise<void> {
  // The register still answers whether it has the code that was just typed.
  await advance();
  const uri = `${files.cache}galeri.jpg`;
  await files.writeBytes(uri, createTestJpeg({ width: 600, height: 800 }));
  gallery.chosen = [{ uri, width: 600, height: 800, fileName: 'galeri.jpg', exif: null }];
  fireEvent.press(screen.getAllByRole('button', { name: /Tambah/ })[0]!);
  await advanceUntil(() => screen.queryByRole('button', { name: /Pilih dari galeri/ }));
  fireEvent.press(screen.getByRole('button', { name: /Pilih dari galeri/ }));
  await advanceUntil(() => screen.queryByText('1 dari 5 jenis terisi'));
}

test('photos that were taken without a signal are there again when their request is opened', async () => {
  useDialogs.setState({ waiting: [] });
  const baru = renderScreen(<BuatGarduScreen />);
  await advanceUntil(() => screen.queryByLabelText('Kode Gardu'));
  fireEvent.changeText(screen.getByLabelText('Kode Gardu'), 'LWK9');
  await tambahFoto();
  fireEvent.press(screen.getByRole('button', { name: 'Simpan Draf' }));
  await advanceUntil(() => useDialogs.getState().waiting.length > 0);
  baru.unmount();
  await advance(400);

  const [draf] = (await getMutations({ resourceType: 'aset_gardu_create_request' })).slice(-1);
  renderScreen(<LanjutkanPengajuanScreen mode="create" requestId={draf!.resource_id} />);
  await advanceUntil(() => screen.queryByText('1 dari 5 jenis terisi'));
});

test('a change that Android has ended half-way goes on with what the register has now, for its own substation', async () => {
  useDialogs.setState({ waiting: [] });
  const buka = (gardu: object, foto: string[], id = 'g1') =>
    renderScreen(
      <AsetGarduRequestForm
        mode="update"
        targetAsetGarduId={id}
        initialForm={asetToForm(gardu)}
        initialFoto={fotoStateFromEviden([{ jenis: 'Trafo', fotoUrls: foto }])}
        onDone={() => {}}
        onCancel={() => {}}
      />,
    );
  const isi = (label: string) => screen.getByLabelText(label).props.value as string;
  const terbuka = () => screen.queryByLabelText('Kode Gardu');
  const pertama = buka({ kodeGardu: 'LWK1', noSeriTrafo: '7' }, ['/foto/lama.jpg']);
  await advanceUntil(terbuka);
  fireEvent.changeText(screen.getByLabelText('Kode Gardu'), 'LWK2');
  fireEvent.press(screen.getByRole('button', { name: /^Hapus/ }));
  await advance(400);
  fireEvent.press(screen.getByRole('button', { name: 'Hapus' }));
  await endInBackground(pertama);

  const lain = buka({ kodeGardu: 'LWK5' }, [], 'g5');
  await advanceUntil(terbuka);
  expect(isi('Kode Gardu')).toBe('LWK5');
  lain.unmount();

  buka({ kodeGardu: 'LWK1', noSeriTrafo: '8' }, ['/foto/lama.jpg', '/foto/baru.jpg']);
  await advanceUntil(() => terbuka() && isi('Kode Gardu') === 'LWK2');
  expect(isi('No Seri Trafo')).toBe('8');
  expect(screen.getAllByRole('button', { name: /^Hapus/ })).toHaveLength(1);
});

test.each([
  ['once the phone has stored it isn’t offered again', true],
  ['before the phone has stored it is there again, with its photo', false],
])('a new request whose save is cut off by the end of the app %s', async (_, tersimpan) => {
  stopClock();
  setSinyal(true);
  signIn({ role: 'TL_ULP' });
  const baru = async () => (await getMutations({ resourceType: 'aset_gardu_create_request' })).length;
  const sebelum = await baru();
  const pertama = renderScreen(<BuatGarduScreen />);
  await advanceUntil(() => screen.queryByLabelText('Kode Gardu'));
  fireEvent.changeText(screen.getByLabelText('Kode Gardu'), 'LWK77');
  await tambahFoto();
  if (!tersimpan) jest.spyOn(draftPhotos, 'persist').mockReturnValueOnce(new Promise(() => {}));
  fireEvent.press(screen.getByRole('button', { name: 'Simpan Draf' }));
  if (tersimpan) await advanceUntil(async () => (await baru()) > sebelum);
  await endInBackground(pertama);

  const lagi = renderScreen(<BuatGarduScreen />);
  await advanceUntil(() => screen.queryByLabelText('Kode Gardu'));
  await advance(100);
  expect(screen.getByLabelText('Kode Gardu').props.value).toBe(tersimpan ? '' : 'LWK77');
  expect(screen.queryByText('1 dari 5 jenis terisi') !== null).toBe(!tersimpan);
  if (!tersimpan) {
    await advanceUntil(() => screen.queryByText('Isian terakhir di layar ini belum tersimpan.'));
    fireEvent.press(screen.getByRole('button', { name: 'Simpan Draf' }));
    await advanceUntil(async () => (await baru()) > sebelum);
  }
  expect(await baru()).toBe(sebelum + 1);
  lagi.unmount();
});

test('a draft whose change is cut off after its photos were set aside goes on with the whole change', async () => {
  stopClock();
  setSinyal(false);
  signIn({ role: 'TL_ULP' });
  const baru = renderScreen(<BuatGarduScreen />);
  await advanceUntil(() => screen.queryByLabelText('Kode Gardu'));
  fireEvent.changeText(screen.getByLabelText('Kode Gardu'), 'LWK60');
  useDialogs.setState({ waiting: [] });
  fireEvent.press(screen.getByRole('button', { name: 'Simpan Draf' }));
  await advanceUntil(() => useDialogs.getState().waiting.length > 0);
  baru.unmount();

  const [draf] = (await getMutations({ resourceType: 'aset_gardu_create_request' })).slice(-1);
  const buka = () => renderScreen(<LanjutkanPengajuanScreen mode="create" requestId={draf!.resource_id} />);
  const pertama = buka();
  await advanceUntil(() => screen.queryByLabelText('Kode Gardu'));
  fireEvent.changeText(screen.getByLabelText('Kode Gardu'), 'LWK61');
  await tambahFoto();
  const { save } = formDraft;
  const simpan = jest.spyOn(formDraft, 'save').mockImplementation(async (...isi) => {
    const id = await save(...isi);
    return isi[0] === 'foto-pengajuan' ? new Promise(() => {}) : id;
  });
  fireEvent.press(screen.getByRole('button', { name: 'Simpan Draf' }));
  await advanceUntil(() => formDraft.get('foto-pengajuan', 'u1', draf!.resource_id));
  await endInBackground(pertama);
  simpan.mockRestore();

  buka();
  await advanceUntil(() => screen.queryByText('1 dari 5 jenis terisi'));
  await advance(100);
  expect(screen.getByLabelText('Kode Gardu').props.value).toBe('LWK61');
  expect(screen.getAllByRole('button', { name: /^Hapus/ })).toHaveLength(1);
});

test('a change that is gone on with says that its point is the request’s, not the register’s', async () => {
  const buka = (existing?: PengajuanLama) =>
    renderScreen(
      <AsetGarduRequestForm
        mode="update"
        targetAsetGarduId="g7"
        existing={existing}
        initialForm={asetToForm({ kodeGardu: 'LWK7', latitude: -3.3, longitude: 114.5 })}
        onDone={() => {}}
        onCancel={() => {}}
      />,
    );
  const baru = buka();
  await advanceUntil(() => screen.queryByText('Dari data gardu terdaftar'));
  baru.unmount();

  buka({ id: 'p7', status: 'REJECT' });
  await advanceUntil(() => screen.queryByText('Dari pengajuan ini'));
});

test('a revision that is with the approver can’t lose what he needs, also by "Simpan Draf"', async () => {
  useDialogs.setState({ waiting: [] });
  renderScreen(
    <AsetGarduRequestForm
      mode="create"
      existing={{ id: 'p8', status: 'REVISION' }}
      initialForm={asetToForm(Object.fromEntries(KOLOM.map((kolom) => [kolom, '7'])))}
      onDone={() => {}}
      onCancel={() => {}}
    />,
  );
  await advanceUntil(() => screen.queryByLabelText('Alamat'));
  fireEvent.changeText(screen.getByLabelText('Alamat'), '');
  fireEvent.press(screen.getByRole('button', { name: 'Simpan Draf' }));
  await advance();
  expect(screen.getByText('Alamat: Wajib diisi')).toBeTruthy();
  expect(await getMutations({ resourceType: 'aset_gardu_create_request', resourceId: 'p8' })).toEqual([]);

  fireEvent.changeText(screen.getByLabelText('Alamat'), 'Jl. Merdeka');
  fireEvent.press(screen.getByRole('button', { name: 'Simpan Draf' }));
  await advanceUntil(() => useDialogs.getState().waiting.length > 0);
  expect(useDialogs.getState().waiting).toMatchObject([{ message: expect.stringContaining('Pengajuan tersimpan di') }]);
});

test('the map for a new substation doesn’t open where the phone was put away', async () => {
  receiver.position = { latitude: -3.3, longitude: 114.5, accuracy: 5, timestamp: Date.now() };
  renderScreen(<AsetGarduRequestForm mode="create" onDone={() => {}} onCancel={() => {}} />);
  await advance();
  await putAwayForAnHour();
  fireEvent.press(screen.getByRole('button', { name: 'Pilih di Peta' }));
  await advanceUntil(() => screen.queryByText('Belum ada titik'));
});

test('the map for a new substation goes on from a rough position of the phone to the exact one', async () => {
  const di = (latitude: number, accuracy: number) => ({ latitude, longitude: 114.5, accuracy, timestamp: Date.now() });
  receiver.position = di(-3.3, 900);
  renderScreen(<AsetGarduRequestForm mode="create" onDone={() => {}} onCancel={() => {}} />);
  await advance();
  fireEvent.press(screen.getByRole('button', { name: 'Pilih di Peta' }));
  await advanceUntil(() => testMap.props);
  act(() => testMap.drawn().onStyleLoaded?.());
  act(() => receiver.moveTo(di(-3.31, 8)));
  await advance();
  expect(testMap.moves.at(-1)?.center?.[1]).toBe(-3.31);
});

test('the point of a new substation stays when the phone finds itself only after "Ambil GPS" has failed', async () => {
  const di = (latitude: number) => ({ latitude, longitude: 114.5, accuracy: 5, timestamp: Date.now() });
  receiver.position = null;
  renderScreen(<AsetGarduRequestForm mode="create" onDone={() => {}} onCancel={() => {}} />);
  const latitude = () => screen.getByLabelText('Latitude').props.value as string;
  const ambilGps = () => fireEvent.press(screen.getByRole('button', { name: 'Ambil GPS' }));
  await advance();
  receiver.position = di(-3.3);
  ambilGps();
  await advance();
  expect(latitude()).toBe('-3.300000');

  locationFaults.add(/^current/);
  await advance(120_000);
  ambilGps();
  await advance();
  expect(screen.getByText(/^GPS gagal/)).toBeTruthy();
  act(() => receiver.moveTo(di(-3.4)));
  await advance();
  expect(latitude()).toBe('-3.300000');
});

test('how rough the position of a new substation is stands beside its point, until the point is another one', async () => {
  locationFaults.clear();
  receiver.position = null;
  renderScreen(<AsetGarduRequestForm mode="create" onDone={() => {}} onCancel={() => {}} />);
  await advance();
  const terlihat = () => screen.queryAllByText('Dari GPS perangkat · akurasi ±900 m').length;
  expect(terlihat()).toBe(0);
  receiver.position = { latitude: -3.3, longitude: 114.5, accuracy: 900.4, timestamp: Date.now() };
  fireEvent.press(screen.getByRole('button', { name: 'Ambil GPS' }));
  await advance();
  expect(terlihat()).toBe(1);
  fireEvent.changeText(screen.getByLabelText('Latitude'), '-3.4');
  expect(terlihat()).toBe(0);
});

test('why a new substation was refused still shows after the phone has found its place more exactly', async () => {
  const di = (latitude: number, accuracy: number) => ({ latitude, longitude: 114.5, accuracy, timestamp: Date.now() });
  receiver.position = null;
  renderScreen(<AsetGarduRequestForm mode="create" onDone={() => {}} onCancel={() => {}} />);
  await advance();
  receiver.position = di(-3.3, 900);
  fireEvent.press(screen.getByRole('button', { name: 'Ambil GPS' }));
  await advance();
  fireEvent.press(screen.getByRole('button', { name: 'Kirim untuk Verifikasi' }));
  act(() => receiver.moveTo(di(-3.31, 8)));
  await advance();
  expect(screen.getByLabelText('Latitude').props.value).toBe('-3.310000');
  expect(screen.getByText(/isian perlu dilengkapi/)).toBeTruthy();
});
