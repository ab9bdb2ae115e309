import { found } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { Refusal } from '../../core/reply';
import { byId, records } from '../../core/state';
import { jenisBagikan } from '../bagikan/jenis';
import { teksBagikan } from '../bagikan/teks';
import { jenisCari } from '../cari/jenis';
import { jenisBerfoto } from '../foto/jenis';
import { adalahPengelola, PEMBUAT as pembaca } from '../inspeksi-rutin/sesi';
import { temuanDemo } from '../temuan/buat';
import { pengukuranFoto } from '../temuan/pengukuran';
import { bacaInspeksiGardu } from './baca';
import { buatInspeksiGardu, temuanInspeksiGardu } from './demo';
import { bukaInspeksi, type InspeksiGardu, KOMPONEN } from './inspeksi';
import { bagikanFoto, tulisInspeksiGardu } from './tulis';

declare module '../../core/state' {
  interface State {
    inspeksiGardu: Map<string, InspeksiGardu>;
    /** The last number that was given out. */
    nomorInspeksiGardu: number;
  }
}

const fotoInspeksi = ({ komponen }: InspeksiGardu) =>
  (komponen ?? []).flatMap(({ komponen: label, fotoUrl, pengukuran }) =>
    [fotoUrl, ...(pengukuran ?? []).flatMap(({ fotoUrls }) => fotoUrls)].flatMap((url) =>
      url ? { url, grup: label, label } : [],
    ),
  );

export const inspeksiGardu: Feature = [
  records('inspeksiGardu', (seed) => byId(seed.demo ? buatInspeksiGardu(seed) : [])),
  records('nomorInspeksiGardu', ({ state }) => state.inspeksiGardu.size),
  temuanDemo.add(temuanInspeksiGardu),
  jenisCari.add({
    jenis: 'inspeksi-gardu-laporan',
    label: 'Inspeksi Gardu',
    rekaman: (state) => state.inspeksiGardu.values(),
    pembaca,
    medan: ['idLaporan', 'kodeGardu', 'namaGardu', 'penyulang', 'ulp', 'createdByName'],
  }),

  jenisBerfoto.add({
    jenis: 'inspeksi_gardu',
    rekaman: ({ inspeksiGardu: semua }) => semua,
    pembaca,
    // The phone counts the new photos of each correction from 0.
    hanyaBertambah: KOMPONEN.flatMap((kode) => [`termal:${kode}`, `pd:${kode}`]),
    letak(rekaman, grup) {
      const [jenis, kode] = grup.split(':');
      const hasil = found(
        (rekaman as InspeksiGardu).komponen?.find(({ komponen }) => komponen === kode),
        'Komponen',
      );
      if (jenis === 'komponen') return { baris: hasil, medan: 'fotoUrl' };
      return { baris: found(pengukuranFoto(hasil.pengukuran, grup), 'Pengukuran'), medan: 'fotoUrls' };
    },
    periksa(call, { createdBy }) {
      // Its author and whoever manages inspections add photos. Others are not even told that it exists.
      if (createdBy === call.user.id || adalahPengelola(call)) return;
      throw new Refusal(404, 'Data tidak ditemukan', { category: 'rbac' });
    },
    terpasang: bagikanFoto,
  }),
  jenisBagikan.add({
    jenis: 'inspeksi-gardu',
    pembaca,
    bahan(call, id) {
      const inspeksi = bukaInspeksi(call, id);
      return { teks: teksBagikan('Inspeksi Gardu', inspeksi), foto: fotoInspeksi(inspeksi) };
    },
  }),

  ...bacaInspeksiGardu,
  ...tulisInspeksiGardu,
];
