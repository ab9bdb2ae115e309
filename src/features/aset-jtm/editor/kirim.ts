import type { QueryClient } from '@tanstack/react-query';

import { jelaskanGagal, TiangSebelumnyaTersimpan } from '@/features/aset-tiang/kirim';
import { hasilTakPasti } from '@/shared/api/client';
import { isServersVerdict, UNKNOWN_ANSWER } from '@/shared/api/http';
import { useAuth } from '@/shared/auth/store';
import { pesanTindakan } from '@/shared/auth/tanya-password';
import { masterApi } from '@/shared/master/api';
import { barisSama } from '@/shared/master/saring';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { kunciWilayah } from '@/shared/util/kunci-wilayah';
import { BentrokError } from '@/shared/versi/bentrok-langsung';

import { asetJtmTulisApi } from '../api';
import { asetJtmCache } from '../data/berkas';
import { ubahLineTermuat } from '../data/lines';
import { idDariKunci } from '../format';
import type { TiangBingkai } from '../rekaman-segmen';
import { letakTiang } from '../rincian';
import { gabungLine, namaBentrok } from './gabung';
import {
  badanEditor,
  belumDimasukkan,
  galatEditor,
  kunciArea,
  sidikEditor,
  wilayahLine,
  wilayahTiangBaru,
  type BadanEditor,
  type Editor,
  type Tulisan,
} from './keadaan';
import { cariLine, kunciBelumDipakai, nomorTiangHilang, tersimpanDiServer, yangDilihat } from './line-di-server';
import { ringkasanLine } from './ringkasan';
import { buang } from './susunan';
import { buatSimpanTiangLine, isianRegister, keTiangBingkai, type IsianTiangBaru } from './tiang-baru';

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
    showDialog(JUDUL_GAGAL[jenis], pesanTindakan(failure));
    return undefined;
  } finally {
    ubah(({ berjalan }) => ({ berjalan: berjalan.filter((lain) => lain !== jenis) }));
  }
}

function segarkan(client: QueryClient, ...kunci: string[][]): void {
  for (const sisa of kunci) void client.invalidateQueries({ queryKey: ['aset-jtm', ...sisa] });
  // A pole's own record names the lines that use it, and can't be deleted while there are any.
  void client.invalidateQueries({ queryKey: ['aset-tiang'] });
}

/** A save may have changed the places of all the line's neighbours in the tree too. */
function segarkanLine(client: QueryClient): void {
  asetJtmCache.tulisSegera(useAuth.getState().user?.id ?? '');
  segarkan(client, ['lines', 'server'], ['katalog', 'server'], ['segmen'], ['riwayat'], ['tiang-bingkai']);
}

/** The line with what others have changed of it meanwhile. Fails once if they have changed the same as the user. */
function gabungkan(editor: Editor, versi: Record<'seen' | 'mine' | 'theirs', BadanEditor>): BadanEditor {
  const { badan, bentrok, diberitahu } = gabungLine(versi, editor.baca().diberitahu);
  if (bentrok.length === 0) return badan;
  editor.ubah({ diberitahu });
  throw new BentrokError(diberitahu, namaBentrok(bentrok, editor.baca().jalur));
}

/** Saves the line as it is now, and returns its id when that worked. What the user changes meanwhile stays unsaved. */
export async function simpanLine(editor: Editor, client: QueryClient): Promise<string | undefined> {
  editor.ubah({ dicoba: true });
  const keadaan = editor.baca();
  // The editor closes after a save, and what isn't in the line yet would go with it.
  const tertinggal = belumDimasukkan(keadaan);
  const galat = [...galatEditor(keadaan), ...tertinggal];
  if (galat.length > 0) {
    if (tertinggal.length > 0) editor.tunjukkanIsian();
    showDialog('Line JTM belum lengkap', galat.join('\n'));
    return undefined;
  }

  return tulis(editor, 'simpan', async () => {
    const badan = badanEditor(keadaan);
    const { asal, rekaman } = await cariLine(keadaan);
    const kini = rekaman ? badanEditor(keadaan, rekaman) : null;
    const dilihat = yangDilihat(keadaan, kini) ?? badan;
    editor.ubah({ tersimpan: { ...keadaan.tersimpan, kunci: asal }, dilihat, takTerjawab: null });

    const dikirim = kini ? gabungkan(editor, { seen: dilihat, mine: badan, theirs: kini }) : badan;
    // A colleague's new name stays, unless the user has changed it too.
    const kunci = { penyulangKey: dikirim.penyulangKey, zona: dikirim.zona, segmen: dikirim.segmen };
    const kunciBaru = await kunciBelumDipakai(kunci, asal);
    // Before the answer: the app may end while it is waited for.
    editor.ubah({ takTerjawab: { kunciBaru, badan } });
    try {
      const isDone = () => tersimpanDiServer(keadaan, { kunci, dikirim, kini });
      await asetJtmTulisApi.simpanSegmen({ asal, ...dikirim }, { isDone });
    } catch (failure) {
      if (hasilTakPasti(failure)) {
        segarkanLine(client);
        throw failure;
      }
      editor.ubah({ takTerjawab: null });
      // A pole that others have taken out of the line isn't sent, and may be gone for good.
      const terkirim = keadaan.jalur.filter(({ tiangId }) => dikirim.tiang.some((satu) => satu.tiangId === tiangId));
      const hilang = await nomorTiangHilang(terkirim, kini).catch(() => []);
      if (hilang.length === 0) throw failure;
      segarkan(client, ['tiang-bingkai']);
      throw new Error(`Tiang ${hilang.join(', ')} sudah dihapus orang lain. Keluarkan dari jalur, lalu simpan lagi.`);
    }

    const terpakai = new Set(badan.tiang.map(({ tiangId }) => tiangId));
    editor.ubah(({ jalur, dibuat }) => ({
      tersimpan: { kunci, sidik: sidikEditor(keadaan) },
      dilihat: badan,
      diberitahu: null,
      takTerjawab: null,
      jalur: jalur.map((tiang) => (tiang.baru && terpakai.has(tiang.tiangId) ? { ...tiang, baru: false } : tiang)),
      dibuat: dibuat.filter(({ id }) => !terpakai.has(id)),
    }));
    const id = idDariKunci(kunci);
    // Until it has been read again, the old record would look as if nothing had been saved.
    void client.resetQueries({ queryKey: ['aset-jtm', 'segmen', id] });
    if (asal) {
      const letak = new Map(keadaan.jalur.map((tiang) => [tiang.tiangId, tiang.letak]));
      for (const tiang of rekaman?.tiang ?? []) letak.set(tiang.tiangId, letakTiang(tiang));
      ubahLineTermuat(client, idDariKunci(asal), ringkasanLine(dikirim, letak));
    }
    segarkanLine(client);
    return id;
  });
}

/** Takes in a pole that was made from the card. Its number is used up, and the other fields stay for the next one. */
function terimaTiang(
  editor: Editor,
  tiang: TiangBingkai,
  { nomor, masukkan }: Pick<IsianTiangBaru, 'nomor' | 'masukkan'>,
) {
  editor.ubah(({ dibuat, tiangBaru }) => ({
    dibuat: [...dibuat, tiang],
    tiangBaru: tiangBaru.nomor === nomor ? { ...tiangBaru, nomor: '' } : tiangBaru,
  }));
  if (masukkan) editor.tambahkan(tiang);
}

/** The pole is in the register at once, whether or not the line is saved afterwards. */
export async function buatTiang(editor: Editor, client: QueryClient): Promise<void> {
  const keadaan = editor.baca();
  const { calon, tiangBaru } = keadaan;
  const wilayah = wilayahTiangBaru(keadaan);
  if (!calon || !wilayah) return;

  await tulis(editor, 'tiang', async () => {
    const simpan = keadaan.simpanTiang ?? buatSimpanTiangLine(client);
    editor.ubah({ simpanTiang: simpan });
    try {
      const tiang = await simpan(isianRegister(tiangBaru, calon, wilayah.ulpKey), wilayah);
      if (!tiang) throw new Error(UNKNOWN_ANSWER);
      // The user may have tapped the place of the next pole already.
      editor.ubah((kini) => ({ calon: kini.calon === calon ? null : kini.calon, simpanTiang: null }));
      terimaTiang(editor, tiang, tiangBaru);
    } catch (failure) {
      if (hasilTakPasti(failure)) throw new Error(jelaskanGagal(failure, true), { cause: failure });
      if (!(failure instanceof TiangSebelumnyaTersimpan)) throw failure;
      const { tiang, terkirim, message } = failure;
      terimaTiang(editor, keTiangBingkai(tiang), { ...tiangBaru, nomor: terkirim.nomorTiang });
      showDialog('Tiang ini belum dibuat', message);
    }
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

/** Finds the master segment that an unanswered request has added, so that the next try doesn't add it twice. */
async function segmenDiMaster({ ulpKey, ...nama }: Record<'ulpKey' | 'penyulang' | 'zona' | 'segmen', string>) {
  const { penyulang } = await masterApi.listPenyulang();
  const sama = barisSama(
    barisSama(barisSama(penyulang, 'penyulang', nama.penyulang), 'zona', nama.zona),
    'segmen',
    nama.segmen,
  );
  return sama.find((satu) => kunciWilayah(satu.ulp, 'ULP') === ulpKey);
}

/** Adds the typed name to the master under the chosen feeder and zone, and makes it the line's segment. */
export async function tambahSegmen(editor: Editor, client: QueryClient): Promise<void> {
  const keadaan = editor.baca();
  const nama = keadaan.segmenBaru?.trim();
  if (!nama) return;

  await tulis(editor, 'segmen', async () => {
    const { ulpKey, penyulang, zona } = keadaan;
    const baru = { ...kunciArea(wilayahLine(keadaan)), penyulang: penyulang.trim(), zona: zona.trim(), segmen: nama };
    const sudahAda = keadaan.segmenTakTerjawab ? await segmenDiMaster(baru) : undefined;
    const isDone = async () => !!(await segmenDiMaster(baru));
    const { segmen } =
      sudahAda ??
      (await asetJtmTulisApi.tambahSegmenMaster(baru, { isDone }).catch((failure: unknown) => {
        if (hasilTakPasti(failure)) editor.ubah({ segmenTakTerjawab: true });
        throw failure;
      }));
    // The segment exists only under the feeder and zone that were sent, whatever was picked since.
    editor.ubah({ ulpKey, penyulang, zona, segmen: segmen ?? nama, segmenBaru: null, segmenTakTerjawab: false });
    void client.invalidateQueries({ queryKey: ['master', 'penyulang'] });
  });
}
