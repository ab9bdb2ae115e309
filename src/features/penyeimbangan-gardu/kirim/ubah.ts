import type { Asal } from '@/shared/form/asal';
import { photosAt } from '@/shared/form/photos';
import { sha256File } from '@/shared/foto-queue/hash';
import { pilihFotoEviden } from '@/shared/foto-queue/queue/eviden';
import { isLocalUri } from '@/shared/foto-queue/validasi';
import { editLaporan } from '@/shared/laporan/edit';
import { prepareLaporanFotoRefs } from '@/shared/laporan/foto-kirim';
import { bungkus } from '@/shared/laporan/rekaman';
import type { BarisMaterial } from '@/shared/master/aturan';
import type { PenyeimbanganGardu } from '@/shared/schemas/penyeimbangan-gardu';

import { alamatEviden, bacaHashEvidenLokal, JENIS_EVIDEN, type JenisEviden } from '../aturan/eviden';
import type { RekamanSeimbang } from '../data';
import { materialRekaman, type IsianSeimbang } from '../form/isian';
import { jurusanLaporan } from '../foto';
import { fotoBaru, kolomDasar, pratinjauEviden, pratinjauMaterial, susunMaterialPayload, susunUkur } from './susun';

interface Edit {
  asal: Asal;
  /** The record that the form was filled from. */
  asli: RekamanSeimbang;
  master: readonly BarisMaterial[];
  ajukanDari?: string;
}

/** The evidence of one kind that the edit takes out: addresses that the server must delete, and rows of the photo queue. */
async function evidenDihapus(isian: IsianSeimbang, laporan: PenyeimbanganGardu, jenis: JenisEviden) {
  const { group } = jenis;
  const tetap = photosAt(isian, group).map(({ uri }) => uri);
  const semula = [...new Set(alamatEviden(laporan, jenis))];
  const dihapus = semula.filter((uri) => !tetap.includes(uri));

  const dikenal = bacaHashEvidenLokal(laporan);
  async function hashDari(alamat: readonly string[]): Promise<string[]> {
    const hash = alamat.filter(isLocalUri).map(async (uri) => dikenal[uri] ?? sha256File(uri).catch(() => null));
    return (await Promise.all(hash)).filter((satu) => satu !== null);
  }
  // The queue knows a photo by its hash, so the same picture must stay there while the report keeps it once.
  const masihDipakai = await hashDari(semula.filter((uri) => tetap.includes(uri)));
  const antre = (await hashDari(dihapus)).filter((hash) => !masihDipakai.includes(hash));
  const { ids, sudahTerunggah } = await pilihFotoEviden(
    'laporan_penyeimbangan_gardu',
    laporan.id,
    antre.map((hash) => ({ group, hash })),
  );
  const diServer = [...dihapus, ...sudahTerunggah.map(({ url }) => url)].filter((url) => !isLocalUri(url));
  return { ids, changes: diServer.length > 0 ? { [`${jenis.kolom}Hapus`]: [...new Set(diServer)] } : {} };
}

/** The directions that the report had and won't have any more. At the busbar that is all of them. */
function jurusanDihapus({ modeUkur, jurusan }: IsianSeimbang, laporan: PenyeimbanganGardu): string[] {
  const tetap = modeUkur === 'JURUSAN' ? jurusan.map(({ id }) => id) : [];
  return jurusanLaporan(laporan).flatMap(({ id }) => (tetap.includes(id) ? [] : id));
}

/** Queues an edit. It never carries the units, the substation, the executor or the work order. */
export async function ubahPenyeimbangan(
  isian: IsianSeimbang,
  { asal, asli, master, ajukanDari }: Edit,
): Promise<string> {
  const { laporan } = bungkus(asli);
  asal.progres('Menghitung hash foto...');
  const refs = await prepareLaporanFotoRefs(fotoBaru(isian));
  asal.progres('Memperbarui laporan...');
  const gardu = await evidenDihapus(isian, laporan, JENIS_EVIDEN[0]);
  const pekerjaan = await evidenDihapus(isian, laporan, JENIS_EVIDEN[1]);

  const { kirim, pratinjau } = susunUkur(isian, refs);
  const keInduk = isian.modeUkur === 'INDUK' && laporan.mode === 'JURUSAN';
  const kolom = { ...kolomDasar(isian), ...kirim, ...(keInduk && { mode: 'INDUK' }) };
  // Both lists are linked to the same master rows first, so that a link found only now counts as no change.
  const materials = susunMaterialPayload(isian.materials, master);
  const materialLain =
    JSON.stringify(materials) !== JSON.stringify(susunMaterialPayload(materialRekaman(asli), master));

  await editLaporan({
    modul: 'penyeimbangan_gardu',
    laporanId: asal.id,
    asli,
    changes: { ...kolom, ...(materialLain && { materials }), ...gardu.changes, ...pekerjaan.changes },
    optimisticSnapshot: {
      laporan: {
        ...kolom,
        ...pratinjau,
        ...(keInduk && { jurusan: [], kvaSebelum: null, kvaSesudah: null }),
        ...pratinjauEviden(isian, refs, bacaHashEvidenLokal(laporan)),
      },
      materials: pratinjauMaterial(materials),
    },
    refs,
    buangFoto: { ids: [...gardu.ids, ...pekerjaan.ids], anak: jurusanDihapus(isian, laporan) },
    ajukanDari,
  });
  return asal.id;
}
