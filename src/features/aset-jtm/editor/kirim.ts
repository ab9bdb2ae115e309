import type { QueryClient } from '@tanstack/react-query';

import { normalizeError } from '@/shared/api/client';
import { showDialog } from '@/shared/ui/dialog/dialog';

import { asetJtmTulisApi } from '../api';
import { idDariKunci } from '../format';
import type { WilayahTulis } from '../rekaman';
import { badanLine, sidikJari } from './isian';
import { galatEditor, wilayahLine, wilayahTiangBaru, type Editor, type Tulisan } from './keadaan';
import { buang } from './susunan';

const JUDUL_GAGAL: Record<Tulisan, string> = {
  simpan: 'Line JTM gagal disimpan',
  tiang: 'Tiang gagal dibuat',
  hapus: 'Tiang gagal dihapus',
  segmen: 'Segmen gagal ditambahkan',
};

/** Sends one request, never two of a kind at once. A failure is told, and leaves the editor as it was. */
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

const kunciArea = (wilayah?: WilayahTulis) => ({ up3Key: wilayah?.up3Key ?? '', ulpKey: wilayah?.ulpKey ?? '' });

function segarkan(client: QueryClient, ...kunci: string[][]): void {
  for (const sisa of kunci) void client.invalidateQueries({ queryKey: ['aset-jtm', ...sisa] });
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
    const badan = badanLine(keadaan, keadaan.awal);
    // Without the key under which it is stored, a renamed line would become a second one.
    await asetJtmTulisApi.simpanSegmen({ asal: keadaan.tersimpan.kunci, ...kunciArea(wilayahLine(keadaan)), ...badan });

    const kunci = { penyulangKey: badan.penyulangKey, zona: badan.zona, segmen: badan.segmen };
    const terpakai = new Set(badan.tiang.map(({ tiangId }) => tiangId));
    editor.ubah(({ jalur, dibuat }) => ({
      tersimpan: { kunci, sidik: sidikJari(keadaan) },
      jalur: jalur.map((tiang) => (tiang.baru && terpakai.has(tiang.tiangId) ? { ...tiang, baru: false } : tiang)),
      dibuat: dibuat.filter(({ id }) => !terpakai.has(id)),
    }));
    // The places of all its neighbours in the tree may have changed too.
    segarkan(client, ['lines', 'server'], ['katalog', 'server'], ['segmen'], ['riwayat'], ['tiang-bingkai']);
    return idDariKunci(kunci);
  });
}

/** The pole is in the register at once, whether or not the line is saved afterwards. */
export async function buatTiang(editor: Editor, client: QueryClient): Promise<void> {
  const keadaan = editor.baca();
  const { calon, tiangBaru } = keadaan;
  const wilayah = wilayahTiangBaru(keadaan);
  if (!calon || !wilayah) return;

  await tulis(editor, 'tiang', async () => {
    const tiang = await asetJtmTulisApi.tambahTiang({
      ...kunciArea(wilayah),
      latitude: calon.lat,
      longitude: calon.lng,
      nomorTiang: tiangBaru.nomor.trim() || undefined,
      jenis: tiangBaru.jenis || undefined,
      ukuranTiang: tiangBaru.ukuran.trim() || undefined,
      jumlahSirkuit: tiangBaru.sirkuit ? Number(tiangBaru.sirkuit) : null,
    });
    editor.ubah((kini) => ({
      dibuat: [...kini.dibuat, tiang],
      // The user may have tapped the place of the next pole already.
      calon: kini.calon === calon ? null : kini.calon,
      tiangBaru: { ...kini.tiangBaru, nomor: '' },
    }));
    if (tiangBaru.masukkan) editor.tambahkan(tiang);
    segarkan(client, ['tiang-bingkai']);
  });
}

/** Deletes a pole that this editor put in the wrong place. While the line is being saved, it may be about to use it. */
export async function hapusTiangBaru(editor: Editor, client: QueryClient, tiangId: string): Promise<void> {
  const { dibuat, berjalan } = editor.baca();
  if (berjalan.includes('simpan') || !dibuat.some(({ id }) => id === tiangId)) return;

  await tulis(editor, 'hapus', async () => {
    await asetJtmTulisApi.hapusTiang(tiangId);
    editor.ubah((kini) => ({
      ...buang(kini, tiangId),
      dibuat: kini.dibuat.filter(({ id }) => id !== tiangId),
      dihapus: [...kini.dihapus, tiangId],
    }));
    segarkan(client, ['tiang-bingkai']);
  });
}

/** Files the typed name under the chosen feeder and zone, and makes it the line's segment. */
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
