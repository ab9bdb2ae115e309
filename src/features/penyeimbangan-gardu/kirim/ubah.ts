import { fotoIndukDilepas, jurusanDihapus, siapkanFoto } from '@/features/pengukuran-gardu/kirim-foto';
import type { Asal } from '@/shared/form/asal';
import { sha256File } from '@/shared/foto-queue/hash';
import { pilihFotoEviden } from '@/shared/foto-queue/queue/eviden';
import { isLocalUri } from '@/shared/foto-queue/validasi';
import { editLaporan } from '@/shared/laporan/edit';
import { bungkus } from '@/shared/laporan/rekaman';
import type { BarisMaterial } from '@/shared/master/aturan';
import { photoHash } from '@/shared/offline/record-photos';

import { JENIS_EVIDEN, type JenisEviden } from '../aturan/alamat-eviden';
import { type EvidenAwal } from '../aturan/eviden';
import type { RekamanSeimbang } from '../data';
import { materialRekaman } from '../form/dari-rekaman';
import type { IsianSeimbang } from '../form/isian';
import {
  fotoBaru,
  kolomDasar,
  masihAda,
  pratinjauEviden,
  pratinjauMaterial,
  susunMaterialPayload,
  susunUkur,
} from './susun';

interface Edit {
  asal: Asal;
  /** The record that the form was filled from. */
  asli: RekamanSeimbang;
  master: readonly BarisMaterial[];
  ajukanDari?: string;
}

/** The hashes of these photos, by which the queue knows them. One that has none, or whose file can't be read, is left out. */
async function hashFoto(daftar: readonly EvidenAwal[]): Promise<string[]> {
  const cari = async ({ uri, hash }: EvidenAwal) =>
    hash ?? (isLocalUri(uri) ? await sha256File(uri).catch(() => null) : photoHash(uri));
  return (await Promise.all(daftar.map(cari))).filter((hash) => typeof hash === 'string');
}

/** The evidence of one kind that the edit takes out: addresses that the server must delete, and rows of the photo queue. */
async function evidenDihapus(isian: IsianSeimbang, laporanId: string, { group, kolom }: JenisEviden) {
  const semula = isian.evidenAwal.filter((foto) => foto.group === group);
  const dihapus = semula.filter((foto) => !masihAda(isian, foto));
  // The queue knows a photo by its hash, so the same picture must stay there while the report keeps it once.
  const masihDipakai = await hashFoto(semula.filter((foto) => masihAda(isian, foto)));
  const antre = (await hashFoto(dihapus)).filter((hash) => !masihDipakai.includes(hash));
  const { ids, sudahTerunggah } = await pilihFotoEviden(
    'laporan_penyeimbangan_gardu',
    laporanId,
    antre.map((hash) => ({ group, hash })),
  );
  const alamat = [...dihapus.map(({ uri }) => uri), ...sudahTerunggah.map(({ url }) => url)];
  const diServer = [...new Set(alamat.filter((satu) => !isLocalUri(satu)))];
  return { ids, changes: diServer.length > 0 ? { [`${kolom}Hapus`]: diServer } : {} };
}

/** Queues an edit. It never carries the units, the substation, the executor or the work order. */
export async function ubahPenyeimbangan(
  isian: IsianSeimbang,
  { asal, asli, master, ajukanDari }: Edit,
): Promise<string> {
  const { laporan } = bungkus(asli);
  const refs = await siapkanFoto(fotoBaru(isian), asal, 'Memperbarui laporan...');
  const gardu = await evidenDihapus(isian, asal.id, JENIS_EVIDEN[0]);
  const pekerjaan = await evidenDihapus(isian, asal.id, JENIS_EVIDEN[1]);

  const { kirim, pratinjau } = susunUkur(isian, refs, laporan);
  const keInduk = isian.modeUkur === 'INDUK' && laporan.mode === 'JURUSAN';
  const kolom = { ...kolomDasar(isian), ...kirim, ...(keInduk && { mode: 'INDUK' as const }) };
  // Both lists are linked to the same master rows first, so that a link found only now counts as no change.
  const materials = susunMaterialPayload(isian.materials, master);
  const materialLain =
    JSON.stringify(materials) !== JSON.stringify(susunMaterialPayload(materialRekaman(asli), master));

  const induk = await fotoIndukDilepas(isian, 'laporan_penyeimbangan_gardu', asal.id);
  await editLaporan({
    modul: 'penyeimbangan_gardu',
    laporanId: asal.id,
    userId: asal.userId,
    draftId: asal.draftId,
    asli,
    changes: { ...kolom, ...(materialLain && { materials }), ...gardu.changes, ...pekerjaan.changes },
    optimisticSnapshot: {
      laporan: {
        ...kolom,
        ...pratinjau,
        ...(keInduk && { jurusan: [], kvaSebelum: null, kvaSesudah: null }),
        ...pratinjauEviden(isian, refs),
      },
      ...(materialLain && { materials: pratinjauMaterial(materials) }),
    },
    refs,
    buangFoto: { ids: [...gardu.ids, ...pekerjaan.ids, ...induk], anak: jurusanDihapus(isian, laporan.jurusan) },
    ajukanDari,
  });
  return asal.id;
}
