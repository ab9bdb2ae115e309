import type { QueryClient } from '@tanstack/react-query';

import { hasilTakPasti, normalizeError } from '@/shared/api/client';
import { isServersVerdict } from '@/shared/api/http';
import type { Letak } from '@/shared/geo/koordinat';
import { BentrokError, denganKirimanSendiri, gabungDenganKini } from '@/shared/mutation-queue/bentrok-langsung';
import { showDialog } from '@/shared/ui/dialog/dialog';

import { asetJtmApi, asetJtmTulisApi } from '../api';
import { idDariKunci } from '../format';
import type { KunciSegmen } from '../rekaman';
import type { TiangBingkai } from '../rekaman-segmen';
import { sidikJari } from './isian';
import {
  badanEditor,
  galatEditor,
  kunciArea,
  wilayahLine,
  wilayahTiangBaru,
  type BadanEditor,
  type Editor,
  type KeadaanEditor,
  type Tulisan,
} from './keadaan';
import { buang } from './susunan';

const JUDUL_GAGAL: Record<Tulisan, string> = {
  simpan: 'Line JTM gagal disimpan',
  tiang: 'Tiang gagal dibuat',
  hapus: 'Tiang gagal dihapus',
  segmen: 'Segmen gagal ditambahkan',
};

/** Runs one write, and never two of a kind at once. A failure is shown in a dialog. */
async function tulis<Hasil>(
  { baca, ubah }: Editor,
  jenis: Tulisan,
  kerja: () => Promise<Hasil>,
): Promise<Hasil | undefined> {
  if (baca().berjalan.includes(jenis)) return undefined;
  ubah(({ berjalan }) => ({ berjalan: [...berjalan, jenis] }));
  try {
    return await kerja();
  } catch (failure) {
    showDialog(JUDUL_GAGAL[jenis], normalizeError(failure).message);
    return undefined;
  } finally {
    ubah(({ berjalan }) => ({ berjalan: berjalan.filter((lain) => lain !== jenis) }));
  }
}

/** A metre in degrees. */
const SEMETER = 0.00001;

function segarkan(client: QueryClient, ...kunci: string[][]): void {
  for (const sisa of kunci) void client.invalidateQueries({ queryKey: ['aset-jtm', ...sisa] });
  // A pole's own record names the lines that use it, and can't be deleted while there are any.
  void client.invalidateQueries({ queryKey: ['aset-tiang'] });
}

/** A save may have changed the places of all the line's neighbours in the tree too. */
const segarkanLine = (client: QueryClient) =>
  segarkan(client, ['lines', 'server'], ['katalog', 'server'], ['segmen'], ['riwayat'], ['tiang-bingkai']);

/**
 * Finds the key under which the server has the line now. If an unanswered save did arrive, repeating it with the old key
 * would be refused or would make a second line.
 */
async function kunciDiServer({ tersimpan, takTerjawab }: KeadaanEditor): Promise<KunciSegmen | null> {
  const baru = takTerjawab?.kunciBaru;
  return baru && (await asetJtmApi.segmen(baru)) ? baru : tersimpan.kunci;
}

/** The line's key if this save is the first to use it. Another line under that key makes the server refuse the save. */
async function kunciBelumDipakai(kunci: KunciSegmen, asal: KunciSegmen | null): Promise<KunciSegmen | null> {
  const tetap = asal && idDariKunci(asal) === idDariKunci(kunci);
  return tetap || (await asetJtmApi.segmen(kunci)) ? null : kunci;
}

/** What the user has seen of the line, of which the server has `kini` now. */
function yangDilihat(keadaan: KeadaanEditor, kini: BadanEditor | null): BadanEditor | null {
  const { awal, takTerjawab } = keadaan;
  const dilihat = keadaan.dilihat ?? (awal ? badanEditor(keadaan, awal) : (takTerjawab?.badan ?? null));
  if (!dilihat || !kini || !takTerjawab) return dilihat;
  return denganKirimanSendiri({ dilihat, terkirim: takTerjawab.badan, kini });
}

const SATU_KESATUAN = [
  ['up3Key', 'ulpKey', 'penyulang', 'penyulangKey', 'zona', 'segmen'],
  // The number of the first pole follows from the poles.
  ['urutanAwal', 'tiang'],
] as const;

/** Keeps what others have changed of the line meanwhile. After a clash the next save counts that as seen. */
function gabungkan(editor: Editor, isi: Record<'dilihat' | 'baru' | 'kini', BadanEditor>): BadanEditor {
  try {
    return gabungDenganKini({ ...isi, groups: SATU_KESATUAN });
  } catch (failure) {
    if (failure instanceof BentrokError) editor.ubah({ dilihat: failure.dilihat as BadanEditor });
    throw failure;
  }
}

/** Saves the line as it is now, and returns its id when that worked. What the user changes meanwhile stays unsaved. */
export async function simpanLine(editor: Editor, client: QueryClient): Promise<string | undefined> {
  editor.ubah({ dicoba: true });
  const keadaan = editor.baca();
  const galat = galatEditor(keadaan);
  if (galat.length > 0) {
    showDialog('Line JTM belum lengkap', galat.join('\n'));
    return undefined;
  }

  return tulis(editor, 'simpan', async () => {
    const badan = badanEditor(keadaan);
    const kunci = { penyulangKey: badan.penyulangKey, zona: badan.zona, segmen: badan.segmen };
    // Without the key under which it is stored, a renamed line would become a second one.
    const asal = await kunciDiServer(keadaan);
    const rekaman = asal && (await asetJtmApi.segmen(asal));
    const kini = rekaman ? badanEditor(keadaan, rekaman) : null;
    const dilihat = yangDilihat(keadaan, kini) ?? badan;
    editor.ubah({ tersimpan: { ...keadaan.tersimpan, kunci: asal }, dilihat, takTerjawab: null });

    const dikirim = kini ? gabungkan(editor, { dilihat, baru: badan, kini }) : badan;
    const kunciBaru = await kunciBelumDipakai(kunci, asal);
    try {
      await asetJtmTulisApi.simpanSegmen({ asal, ...dikirim });
    } catch (failure) {
      if (hasilTakPasti(failure)) {
        editor.ubah({ takTerjawab: { kunciBaru, badan } });
        segarkanLine(client);
      }
      throw failure;
    }

    const terpakai = new Set(badan.tiang.map(({ tiangId }) => tiangId));
    editor.ubah(({ jalur, dibuat }) => ({
      tersimpan: { kunci, sidik: sidikJari(keadaan) },
      dilihat: badan,
      jalur: jalur.map((tiang) => (tiang.baru && terpakai.has(tiang.tiangId) ? { ...tiang, baru: false } : tiang)),
      dibuat: dibuat.filter(({ id }) => !terpakai.has(id)),
    }));
    const id = idDariKunci(kunci);
    // Until it has been read again, the old record would look as if nothing had been saved.
    void client.resetQueries({ queryKey: ['aset-jtm', 'segmen', id] });
    segarkanLine(client);
    return id;
  });
}

/** Finds the pole that an unanswered request has made at this place, so that the next try doesn't make a second one. */
async function tiangSudahDibuat({ lat, lng }: Letak): Promise<TiangBingkai | undefined> {
  const bingkai = { selatan: lat - SEMETER, barat: lng - SEMETER, utara: lat + SEMETER, timur: lng + SEMETER };
  const { tiang } = await asetJtmTulisApi.tiangBingkai(bingkai);
  return tiang.find(({ saluran }) => saluran.length === 0);
}

/** The pole is in the register at once, whether or not the line is saved afterwards. */
export async function buatTiang(editor: Editor, client: QueryClient): Promise<void> {
  const keadaan = editor.baca();
  const { calon, tiangBaru } = keadaan;
  const wilayah = wilayahTiangBaru(keadaan);
  if (!calon || !wilayah) return;

  await tulis(editor, 'tiang', async () => {
    const sudahAda = keadaan.tiangTakTerjawab === calon ? await tiangSudahDibuat(calon) : undefined;
    const badan = {
      ...kunciArea(wilayah),
      latitude: calon.lat,
      longitude: calon.lng,
      nomorTiang: tiangBaru.nomor.trim() || undefined,
      jenis: tiangBaru.jenis || undefined,
      ukuranTiang: tiangBaru.ukuran.trim() || undefined,
      jumlahSirkuit: tiangBaru.sirkuit ? Number(tiangBaru.sirkuit) : null,
    };
    const tiang =
      sudahAda ??
      (await asetJtmTulisApi.tambahTiang(badan).catch((failure: unknown) => {
        if (hasilTakPasti(failure)) editor.ubah({ tiangTakTerjawab: calon });
        throw failure;
      }));
    editor.ubah((kini) => ({
      dibuat: [...kini.dibuat, tiang],
      // The user may have tapped the place of the next pole already.
      calon: kini.calon === calon ? null : kini.calon,
      tiangBaru: { ...kini.tiangBaru, nomor: '' },
    }));
    if (tiangBaru.masukkan) editor.tambahkan(tiang);
  });
  // Also after a failure: if only the answer was lost, the pole then shows on the map.
  segarkan(client, ['tiang-bingkai']);
}

/** Deletes a pole that this editor created. It does nothing during a save, because that save may use the pole. */
export async function hapusTiangBaru(editor: Editor, client: QueryClient, tiangId: string): Promise<void> {
  const { dibuat, berjalan } = editor.baca();
  if (berjalan.includes('simpan') || !dibuat.some(({ id }) => id === tiangId)) return;

  await tulis(editor, 'hapus', async () => {
    await asetJtmTulisApi.hapusTiang(tiangId).catch((failure: unknown) => {
      // The pole is gone already when the answer to an earlier try was lost.
      if (!isServersVerdict(failure, 404)) throw failure;
    });
    editor.ubah((kini) => ({
      ...buang(kini, tiangId),
      dibuat: kini.dibuat.filter(({ id }) => id !== tiangId),
      dihapus: [...kini.dihapus, tiangId],
    }));
    segarkan(client, ['tiang-bingkai']);
  });
}

/** Adds the typed name to the master under the chosen feeder and zone, and makes it the line's segment. */
export async function tambahSegmen(editor: Editor, client: QueryClient): Promise<void> {
  const keadaan = editor.baca();
  const nama = keadaan.segmenBaru?.trim();
  if (!nama) return;

  await tulis(editor, 'segmen', async () => {
    const { ulpKey, penyulang, zona } = keadaan;
    const tempat = { ...kunciArea(wilayahLine(keadaan)), penyulang: penyulang.trim(), zona: zona.trim() };
    const { segmen } = await asetJtmTulisApi.tambahSegmenMaster({ ...tempat, segmen: nama });
    // The segment exists only under the feeder and zone that were sent, whatever was picked since.
    editor.ubah({ ulpKey, penyulang, zona, segmen: segmen ?? nama, segmenBaru: null });
    void client.invalidateQueries({ queryKey: ['master', 'penyulang'] });
  });
}
