import { v7 as uuidv7 } from 'uuid';

import { materialDari, pekerjaanDari } from '@/components/laporan/form/rincian/baris';
import { BACAAN_GANGGUAN } from '@/features/gangguan/api';
import { EDIT_GANGGUAN } from '@/features/gangguan/form/draf';
import { isianBaru as gangguanBaru } from '@/features/gangguan/form/isian';
import { muatIsian as muatGangguan } from '@/features/gangguan/form/use-muat';
import { simpanGangguan } from '@/features/gangguan/kirim';
import { pengukuranGarduApi } from '@/features/gardu/data/pengukuran';
import { isianGarduBaru } from '@/features/gardu/form/isian';
import { AMBANG_BAWAAN } from '@/features/inspeksi-rutin/aturan/ukur';
import { pemeliharaanGarduApi } from '@/features/pemeliharaan-gardu/data';
import { muatIsian as muatGardu } from '@/features/pemeliharaan-gardu/form/dari-rekaman';
import { evidenBaru, tempatEviden } from '@/features/pemeliharaan-gardu/form/eviden';
import { isianBaru as garduBaru } from '@/features/pemeliharaan-gardu/form/isian';
import { createPemeliharaanGarduV2, editPemeliharaanGardu } from '@/features/pemeliharaan-gardu/kirim/simpan';
import { pemeliharaanJtmrApi } from '@/features/pemeliharaan-jtmr/data';
import { muatIsian as muatJtmr } from '@/features/pemeliharaan-jtmr/form/dari-rekaman';
import { isianBaru as jtmrBaru } from '@/features/pemeliharaan-jtmr/form/isian';
import { createPemeliharaanJtmrV2, editPemeliharaanJtmr } from '@/features/pemeliharaan-jtmr/kirim';
import { muatIsian as muatUkur } from '@/features/pengukuran-gardu/form/dari-rekaman';
import { bacaMulaiUkur, isianBaru as ukurBaru, MODEL_JURUSAN } from '@/features/pengukuran-gardu/form/isian';
import { EDIT_JURUSAN, tempatFoto } from '@/features/pengukuran-gardu/form/jurusan';
import { createPengukuranGarduV2, editPengukuran } from '@/features/pengukuran-gardu/kirim';
import { penyeimbanganGarduApi } from '@/features/penyeimbangan-gardu/data';
import { muatIsian as muatSeimbang } from '@/features/penyeimbangan-gardu/form/dari-rekaman';
import { EDIT_SEIMBANG } from '@/features/penyeimbangan-gardu/form/draf';
import { isianBaru as seimbangBaru } from '@/features/penyeimbangan-gardu/form/isian';
import { createPenyeimbanganGarduV2 } from '@/features/penyeimbangan-gardu/kirim/buat';
import { ubahPenyeimbangan } from '@/features/penyeimbangan-gardu/kirim/ubah';
import { temuanApi } from '@/features/temuan/api';
import { muatTemuan } from '@/features/temuan/form/dari-rekaman';
import { EDIT_TEMUAN } from '@/features/temuan/form/draf';
import { isianBaru as temuanBaru } from '@/features/temuan/form/isian';
import { simpanTemuan } from '@/features/temuan/kirim';
import type { Asal } from '@/shared/form/asal';
import { continued, lasting, startOf, type EditShape } from '@/shared/form/edit-start';
import type { Photos, WithPhotos } from '@/shared/form/photos';
import { purgeSuccessful } from '@/shared/foto-queue/queue/rawat';
import type { HasilBaca } from '@/shared/laporan/baca-rekaman';
import { bacaTerbaru } from '@/shared/laporan/baca-terbaru';
import type { BacaanSatu } from '@/shared/laporan/bacaan';
import { DAY_MS } from '@/shared/util/durasi';
import { fotoBernama, kirimSemua, setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { withStandIn } from '@/testing/stand-in';

import { KATEGORI } from '../../server/features/gangguan/gangguan';

const standIn = withStandIn();
const HARI = '2026-01-05';
const UNIT = { up3: 'Lawaro', ulp: 'Lawaro Kota', latitude: '-3.3', longitude: '114.6' };
const GARDU = {
  ...isianGarduBaru(null, { kind: 'new' }, { asetGarduId: '', workOrderId: '' }),
  ...UNIT,
  asetGarduId: 'g1',
  kodeGardu: 'LWK0001',
};
const materials = materialDari([{ kategori: 'Kabel', item: 'NYY', jumlah: '1,5', satuan: 'm' }]);
const items = pekerjaanDari([{ item: 'NH fuse', jumlah: '1,5' }]);
const UKUR = ukurBaru(GARDU, HARI, bacaMulaiUkur({ waktu: 'Malam' }));
const JURUSAN = [MODEL_JURUSAN.baru(), MODEL_JURUSAN.baru()];
const EVIDEN = { ...evidenBaru(), jenis: 'Papan nama' };

interface Cerita<Isian, Rekaman> {
  /** Without its photos, which stand at these two places. */
  isi: Isian;
  tempat: readonly [string, string];
  api: BacaanSatu<Rekaman>;
  muat: (rekaman: Rekaman, hasil: HasilBaca<Rekaman>, id: string) => Promise<object | string>;
  buat: (isian: Isian, asal: Asal) => Promise<unknown>;
  ubah: (isian: Isian, asal: Asal, asli: Rekaman) => Promise<unknown>;
  catat: Partial<Isian>;
  ragam?: EditShape<Isian>;
}

/** An edit that begins before its record is delivered goes on afterwards. */
function cerita<Isian extends WithPhotos, Rekaman>({ isi, tempat, api, ...form }: Cerita<Isian, Rekaman>) {
  return async (asal: Asal, [a, b]: Photos[string][], sampai: () => Promise<void>, diganti: () => void) => {
    async function buka(sinyal: boolean) {
      setSinyal(sinyal);
      const hasil = await bacaTerbaru(api, asal.id);
      const asli = hasil.data!;
      const isian = { ...isi, ...((await form.muat(asli, hasil, asal.id)) as Partial<Isian>) };
      return { asli, isian, awal: startOf(isian, form.ragam) };
    }
    await form.buat({ ...isi, photos: { [tempat[0]]: a, [tempat[1]]: b } }, asal);
    const dulu = await buka(false);
    await sampai();
    // By the time that he comes back, the phone may have forgotten the photos that had arrived.
    await purgeSuccessful(Date.now() + 30 * DAY_MS);
    const kini = await buka(true);
    expect(kini.awal.text).toBe(dulu.awal.text);

    const terputus = { values: lasting({ ...dulu.isian, ...form.catat }, form.ragam), keys: dulu.awal.keys };
    const lanjutan = { ...kini.isian, ...continued(terputus, kini.awal, kini.isian) };
    // Otherwise the save waits for the server's answer.
    setSinyal(false);
    await form.ubah(lanjutan, asal, kini.asli);
    await sampai();
    const tersimpan = startOf({ ...kini.isian, ...form.catat }, form.ragam).text;
    expect((await buka(true)).awal.text).toBe(tersimpan);
    diganti();
    expect((await buka(true)).awal.text).not.toBe(tersimpan);
  };
}

const ukur = (isi: typeof UKUR, tempat: [string, string]) =>
  cerita({
    isi,
    tempat,
    api: pengukuranGarduApi,
    muat: muatUkur,
    buat: createPengukuranGarduV2,
    ubah: (isian, asal, asli) => editPengukuran(isian, asal, { asli }),
    catat: { keterangan: 'Selesai' },
    ragam: EDIT_JURUSAN,
  });

test.each([
  ['a measurement', 'eko', ukur(UKUR, ['r', 's'])],
  [
    'a measurement by direction',
    'eko',
    ukur({ ...UKUR, modeUkur: 'JURUSAN', jurusan: JURUSAN }, [
      tempatFoto(JURUSAN[0]!.id, 'r'),
      tempatFoto(JURUSAN[1]!.id, 'ff'),
    ]),
  ],
  [
    'a balancing',
    'indra',
    cerita({
      isi: { ...seimbangBaru(GARDU, HARI), materials },
      tempat: ['r_sebelum', 'eviden_gardu'],
      api: penyeimbanganGarduApi,
      muat: muatSeimbang,
      buat: (isian, asal) => createPenyeimbanganGarduV2(isian, { asal, role: 'HAR_KONSTRUKSI', master: [] }),
      ubah: (isian, asal, asli) => ubahPenyeimbangan(isian, { asal, asli, master: [] }),
      catat: { keterangan: 'Selesai' },
      ragam: EDIT_SEIMBANG,
    }),
  ],
  [
    'maintenance of a line',
    'eko',
    cerita({
      isi: { ...jtmrBaru(HARI), ...UNIT, items, materials },
      tempat: ['sebelum', 'sesudah'],
      api: pemeliharaanJtmrApi,
      muat: muatJtmr,
      buat: (isian, asal) => createPemeliharaanJtmrV2({ isian, asal, master: [] }, 'TL_ULP'),
      ubah: (isian, asal, asli) => editPemeliharaanJtmr({ isian, asal, master: [] }, { asli }),
      catat: { catatan: 'Selesai' },
    }),
  ],
  [
    'maintenance of a substation',
    'eko',
    cerita({
      isi: { ...garduBaru(HARI, GARDU), items, materials, eviden: [EVIDEN] },
      tempat: ['sebelum', tempatEviden(EVIDEN.key, 'sebelum')],
      api: pemeliharaanGarduApi,
      muat: muatGardu,
      buat: (isian, asal) => createPemeliharaanGarduV2({ isian, asal, master: [] }, 'TL_ULP'),
      ubah: (isian, asal, asli) => editPemeliharaanGardu({ isian, asal, master: [] }, { asli }),
      catat: { catatan: 'Selesai' },
    }),
  ],
  [
    'a finding',
    'eko',
    cerita({
      isi: {
        ...temuanBaru(HARI, 'JARINGAN'),
        ...UNIT,
        penyulang: 'Anggrek',
        deskripsi: 'Dahan',
        klasifikasi: 'VEGETASI' as const,
        items: [{ key: uuidv7(), masterTemuanId: null, kategori: 'FCO', jenis: 'Pecah', prioritas: 'P1', jumlah: '1' }],
      },
      tempat: ['kondisi', 'eviden'],
      api: { modul: 'temuan', get: temuanApi.get },
      muat: muatTemuan,
      buat: (isian, asal) => simpanTemuan({ isian, asal, ambangUkur: AMBANG_BAWAAN }),
      ubah: (isian, asal, asli) => simpanTemuan({ isian, asal, ambangUkur: AMBANG_BAWAAN }, asli),
      catat: { deskripsi: 'Selesai' },
      ragam: EDIT_TEMUAN,
    }),
  ],
  [
    'an outage',
    'eko',
    cerita({
      isi: {
        ...gangguanBaru(Date.parse('2026-01-05T02:00:00Z')),
        ...UNIT,
        penyulang: 'Anggrek',
        kategoriId: KATEGORI[0]!.id,
        indikasi: ['OCR IS'],
        arus: { R: '12.5', S: '1', T: '1', N: '0' },
      },
      tempat: ['eviden', 'tindak_lanjut'],
      api: BACAAN_GANGGUAN,
      muat: (_, __, id) => muatGangguan(id),
      buat: simpanGangguan,
      ubah: simpanGangguan,
      catat: { deskripsi: 'Selesai' },
      ragam: EDIT_GANGGUAN,
    }),
  ],
])(
  'an interrupted edit of %s goes on once its record is delivered, unless a photo was replaced',
  async (_, nama, jalankan) => {
    await emptyPhone();
    standIn.signIn(nama);
    setSinyal(false);
    const id = uuidv7();
    const { laporan, temuan, gangguan } = standIn.server.state;
    const rekaman = () => [...Object.values(laporan), temuan, gangguan].find((satu) => satu.has(id))!.get(id)!;
    const { foto, namaPerHash } = fotoBernama();
    const photos = [await foto('a'), await foto('b')];
    async function sampai() {
      setSinyal(true);
      for (let kali = 0; kali < 3; kali += 1) await kirimSemua();
      // An officer may correct a report only while it isn't with the approver.
      if ('keterangan' in rekaman()) Object.assign(rekaman(), { status: 'REJECT' });
    }
    function diganti() {
      const [a, b] = namaPerHash.keys();
      Object.assign(rekaman(), JSON.parse(JSON.stringify(rekaman()).replaceAll(b!, a!)));
    }
    await jalankan({ id, draftId: null, progress() {} }, photos, sampai, diganti);
  },
);

test('an edit that the last version has kept goes on, also of a report with half metres', () => {
  const [kabel] = materialDari([{ kategori: 'Kabel', item: 'NYY', jumlah: 1.5, satuan: 'm' }]);
  expect(startOf({ kabel }).text).toContain('"jumlah":"1.5"');
});
