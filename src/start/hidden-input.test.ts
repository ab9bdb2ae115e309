import { isianGarduBaru, pilihAset, type IsianGardu } from '@/features/gardu/form/isian';
import { rowToAsetGardu } from '@/features/gardu/rekaman';
import {
  isianBaru as inspeksiBaru,
  ringkasGardu,
  ubahKomponen,
  type IsianInspeksi,
} from '@/features/inspeksi-gardu/form/isian';
import { simpanInspeksi } from '@/features/inspeksi-gardu/kirim/simpan';
import { grupFotoKomponen } from '@/features/inspeksi-gardu/komponen';
import { AMBANG_BAWAAN } from '@/features/inspeksi-rutin/aturan/ukur';
import { isianBaru as kmsBaru, type IsianKms } from '@/features/kms-row/form/isian';
import { createKmsRowV2 } from '@/features/kms-row/kirim';
import { isianBaru as jtmrBaru, type IsianJtmr } from '@/features/pemeliharaan-jtmr/form/isian';
import { createPemeliharaanJtmrV2 } from '@/features/pemeliharaan-jtmr/kirim';
import { nilaiKosong } from '@/features/pengukuran-gardu/aturan/fase';
import {
  bacaMulaiUkur,
  isianBaru as ukurBaru,
  MODEL_JURUSAN,
  type IsianUkur,
} from '@/features/pengukuran-gardu/form/isian';
import { denganMode } from '@/features/pengukuran-gardu/form/jurusan';
import { createPengukuranGarduV2 } from '@/features/pengukuran-gardu/kirim';
import { isianBaru as seimbangBaru, ubahNilai, type IsianSeimbang } from '@/features/penyeimbangan-gardu/form/isian';
import { createPenyeimbanganGarduV2 } from '@/features/penyeimbangan-gardu/kirim/buat';
import { isianBaru as temuanBaru, pilihTier, type IsianTemuan } from '@/features/temuan/form/isian';
import { simpanTemuan } from '@/features/temuan/kirim';
import type { Asal } from '@/shared/form/asal';
import type { FormPhoto } from '@/shared/form/photos';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import { todayWita } from '@/shared/util/wita';
import { semuaBaris } from '@/testing/foto-rows';
import { fotoBernama, setSinyal } from '@/testing/laporan';
import { emptyPhone } from '@/testing/phone';
import { signIn } from '@/testing/sign-in';

/** Is typed only where the other choice hides it. */
const TANDA = '77.125';
const HARI = todayWita();

interface Cerita<Isian> {
  /** The form with `TANDA` and the photo in it. */
  isi: (foto: readonly FormPhoto[]) => Isian;
  pilihLain: (isian: Isian) => Partial<Isian>;
  pilihKembali: (isian: Isian) => Partial<Isian>;
  simpan: (isian: Isian, asal: Asal) => Promise<unknown>;
}

function cerita<Isian>({ isi, pilihLain, pilihKembali, simpan }: Cerita<Isian>) {
  return async (foto: readonly FormPhoto[], asal: (ke: number) => Asal) => {
    const awal = isi(foto);
    const lain = { ...awal, ...pilihLain(awal) };
    await simpan(lain, asal(1));
    await simpan({ ...lain, ...pilihKembali(lain) }, asal(2));
  };
}

const gardu = (fasa: number) => (lama: IsianGardu) =>
  pilihAset(rowToAsetGardu({ id: `g${fasa}`, kode_gardu: `G${fasa}`, fasa }), lama);
const isianGardu = isianGarduBaru(null, { kind: 'new' }, { asetGarduId: '', workOrderId: '' });
const ukur = ukurBaru(isianGardu, HARI, bacaMulaiUkur({}));
const nilai = { ...nilaiKosong, s: TANDA };
const ITEM = { key: 'a', masterTemuanId: null, kategori: 'FCO', jenis: TANDA, prioritas: 'P1', jumlah: '1' };

test.each([
  [
    'a measurement of a single-phase substation',
    1,
    cerita<IsianUkur>({
      isi: (s) => ({ ...ukur, ...gardu(3)(ukur), nilai, photos: { s } }),
      pilihLain: gardu(1),
      pilihKembali: gardu(3),
      simpan: createPengukuranGarduV2,
    }),
  ],
  [
    'a measurement per direction',
    1,
    cerita<IsianUkur>({
      isi: (s) => ({ ...ukur, nilai, photos: { s } }),
      pilihLain: (isian) => denganMode(isian, 'JURUSAN', MODEL_JURUSAN),
      pilihKembali: (isian) => denganMode(isian, 'INDUK', MODEL_JURUSAN),
      simpan: createPengukuranGarduV2,
    }),
  ],
  [
    'a balancing of a single-phase substation',
    1,
    cerita<IsianSeimbang>({
      isi(s_sesudah) {
        const isian = seimbangBaru(isianGardu, HARI);
        const diketik = ubahNilai(null, { fase: 's', sisi: 'sesudah' }, TANDA)(isian);
        return { ...isian, ...gardu(3)(isian), ...diketik, photos: { s_sesudah } };
      },
      pilihLain: gardu(1),
      pilihKembali: gardu(3),
      simpan: (isian, asal) => createPenyeimbanganGarduV2(isian, { asal, role: 'HAR_KONSTRUKSI', master: [] }),
    }),
  ],
  [
    'a finding without instruments',
    1,
    cerita<IsianTemuan>({
      isi(termal) {
        const isian = temuanBaru(HARI, 'JARINGAN');
        const hasil = { ...isian.ukur, alat: ['THERMOVISION' as const], titikUkur: 'Isolator', suhuTitik: TANDA };
        return { ...isian, tier: 2, ukur: hasil, photos: { termal } };
      },
      pilihLain: pilihTier(1),
      pilihKembali: pilihTier(2),
      simpan: (isian, asal) => simpanTemuan({ isian, asal, ambangUkur: AMBANG_BAWAAN }),
    }),
  ],
  [
    'an inspection without a component',
    1,
    cerita<IsianInspeksi>({
      isi(foto) {
        const gardu = ringkasGardu(rowToAsetGardu({ id: 'g1', kode_gardu: 'G1' }));
        const isian = { ...inspeksiBaru(1, HARI), gardu, photos: { [grupFotoKomponen('FCO')]: foto } };
        return { ...isian, ...ubahKomponen('FCO', () => ({ kondisi: 'TEMUAN', items: [ITEM] }))(isian) };
      },
      pilihLain: ubahKomponen('FCO', () => ({ ada: false })),
      pilihKembali: ubahKomponen('FCO', () => ({ ada: true })),
      simpan: (isian, asal) => simpanInspeksi(isian, { asal, lokasi: null, petugas: null }),
    }),
  ],
  [
    'a KMS plan',
    0,
    cerita<IsianKms>({
      isi: () => ({ ...kmsBaru(HARI), tahap: 'Realisasi', realisasiKms: TANDA }),
      pilihLain: () => ({ tahap: 'Rencana' }),
      pilihKembali: () => ({ tahap: 'Realisasi' }),
      simpan: createKmsRowV2,
    }),
  ],
  [
    'a maintenance report of the service crew',
    0,
    cerita<IsianJtmr>({
      isi: () => ({ ...jtmrBaru(HARI), eksekutor: 'NON-YANTEK', pelaksana: TANDA }),
      pilihLain: () => ({ eksekutor: 'YANTEK' }),
      pilihKembali: () => ({ eksekutor: 'NON-YANTEK' }),
      simpan: (isian, asal) => createPemeliharaanJtmrV2({ isian, asal, master: [] }, 'ADMIN'),
    }),
  ],
])('%s keeps what it hides, and sends it only when that is shown again', async (_, jumlahFoto, jalankan) => {
  await emptyPhone();
  signIn();
  setSinyal(false);
  const foto = await fotoBernama().foto('tersembunyi');
  await jalankan(foto, (ke) => ({ id: `r${ke}`, draftId: null, progress() {} }));
  const terkirim = async (id: string) => ({
    teks: (await getMutations({ resourceId: id })).some(({ payload }) => payload.includes(TANDA)),
    foto: (await semuaBaris()).filter((baris) => baris.resource_client_id === id).length,
  });
  expect(await terkirim('r1')).toEqual({ teks: false, foto: 0 });
  expect(await terkirim('r2')).toEqual({ teks: true, foto: jumlahFoto });
});
