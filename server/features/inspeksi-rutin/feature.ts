import { found } from '../../core/checks';
import { type Feature } from '../../core/feature';
import { Refusal } from '../../core/reply';
import { byId, records } from '../../core/state';
import { jenisBagikan } from '../bagikan/jenis';
import { teksBagikan } from '../bagikan/teks';
import { jenisCari } from '../cari/jenis';
import { jenisBerfoto } from '../foto/jenis';
import { temuanDemo } from '../temuan/buat';
import { type Pengukuran, pengukuranFoto } from '../temuan/pengukuran';
import { bacaInspeksi } from './baca';
import { buatInspeksiRutin, temuanInspeksiRutin } from './demo';
import { rincianPenyulang } from './penyulang';
import { adalahPengelola, bukaSesi, type HasilRutin, PEMBUAT as pembaca, type SesiRutin } from './sesi';
import { bagikanFoto, tulisHasil } from './tulis-hasil';
import { tulisSesi } from './tulis-sesi';

declare module '../../core/state' {
  interface State {
    /** The patrols of feeders, each with its results. */
    inspeksiRutin: Map<string, SesiRutin>;
    /** The same results by their ids, for their photos. */
    hasilInspeksiRutin: Map<string, HasilRutin>;
    /** The last number that was given out. */
    nomorInspeksiRutin: number;
  }
}

export const inspeksiRutin: Feature = [
  records('inspeksiRutin', (seed) => byId(seed.demo ? buatInspeksiRutin(seed) : [])),
  records('hasilInspeksiRutin', ({ state }) => byId([...state.inspeksiRutin.values()].flatMap(({ hasil }) => hasil))),
  records('nomorInspeksiRutin', ({ state }) => state.inspeksiRutin.size),
  temuanDemo.add(temuanInspeksiRutin),
  jenisCari.add({
    jenis: 'inspeksi-rutin',
    label: 'Inspeksi Penyulang',
    rekaman: (state) => state.inspeksiRutin.values(),
    pembaca,
    medan: ['idLaporan', 'penyulangTujuan', 'ulp', 'createdByName'],
  }),

  jenisBerfoto.add({
    jenis: 'inspeksi_rutin_hasil',
    rekaman: ({ hasilInspeksiRutin }) => hasilInspeksiRutin,
    pembaca,
    // The phone counts the new photos of each correction from 0.
    hanyaBertambah: ['eviden', 'termal', 'pd'],
    letak(baris, grup) {
      if (grup === 'foto') return { baris, medan: 'fotoUrl' };
      if (grup === 'eviden') return undefined;
      return { baris: found(pengukuranFoto(baris.pengukuran as Pengukuran[], grup), 'Pengukuran'), medan: 'fotoUrls' };
    },
    periksa(call, rekaman) {
      const { createdBy } = bukaSesi(call, (rekaman as HasilRutin).inspeksiId);
      if (createdBy !== call.user.id && !adalahPengelola(call)) throw new Refusal(403, 'not owner');
    },
    terpasang: bagikanFoto,
  }),
  jenisBagikan.add({
    jenis: 'inspeksi-rutin',
    pembaca,
    bahan(call, id) {
      const sesi = bukaSesi(call, id);
      const foto = sesi.hasil.flatMap(({ fotoUrl, segmen }) =>
        fotoUrl ? { url: fotoUrl, grup: segmen, label: segmen } : [],
      );
      return { teks: teksBagikan('Inspeksi Penyulang', { ...sesi, tanggal: sesi.tanggalInspeksi }), foto };
    },
  }),

  ...bacaInspeksi,
  ...rincianPenyulang,
  ...tulisSesi,
  ...tulisHasil,
];
