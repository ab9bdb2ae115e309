import { type Feature } from '../../core/feature';
import { byId, lazyRecord, records } from '../../core/state';
import { jenisCari } from '../cari/jenis';
import { bacaLaporan } from './baca';
import { cekRuas } from './cek-ruas';
import { buatLaporan } from './demo/buat';
import { koreksiEksekutor } from './eksekutor';
import { KELUARGA_LAPORAN, NAMA_KELUARGA, type NamaKeluarga } from './keluarga';
import { type Laporan } from './laporan';
import { statusLaporan } from './status';
import { tulisLaporan } from './tulis';

declare module '../../core/state' {
  interface State {
    /** By family, then by id. */
    laporan: Record<NamaKeluarga, Map<string, Laporan>>;
    /** The last number that each family gave out. The number of a deleted report is not used again. */
    nomorLaporan: Record<NamaKeluarga, number>;
  }
}

/** The search calls some families by shorter names. */
const JENIS_CARI: Partial<Record<NamaKeluarga, string>> = {
  'eksekusi-row': 'row',
  'eksekusi-p0': 'p0',
  'kms-row': 'kms',
  'pemeliharaan-jtmr': 'jtmr',
  'pemeliharaan-gardu': 'gardu-laporan',
};

/** One implementation for the eight families of reports. `keluarga.ts` says how they differ. */
export const laporan: Feature = [
  records('laporan', (seed) => lazyRecord(NAMA_KELUARGA, (nama) => byId(seed.demo ? buatLaporan(nama, seed) : []))),
  records('nomorLaporan', ({ demo, jumlahLaporan }) => lazyRecord(NAMA_KELUARGA, () => (demo ? jumlahLaporan : 0))),
  ...NAMA_KELUARGA.map((nama) =>
    jenisCari.add({
      jenis: JENIS_CARI[nama] ?? nama,
      label: KELUARGA_LAPORAN[nama].label,
      rekaman: ({ laporan: semua }) => semua[nama].values(),
      pembaca: KELUARGA_LAPORAN[nama].pembaca,
      medan: ['idLaporan', 'kodeGardu', 'jenisPohon', 'segmen', 'penyulang', 'ulp', 'createdByName'],
    }),
  ),
  ...bacaLaporan,
  ...tulisLaporan,
  ...statusLaporan,
  koreksiEksekutor,
  cekRuas,
];
