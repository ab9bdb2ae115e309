// The first screen loads these rules, but not what a target is chosen from.

type Teks = string | null;

/** The planned target under the names that it has in a session. */
export interface TujuanSesiTerencana {
  penyulangTujuan: string | null;
  zonaTujuan: string | null;
  segmenTujuan: string | null;
}

/** Trimmed, with a zone only behind a feeder and a segment only behind a zone. */
export function rapikanTujuan(isi: { [kolom in keyof TujuanSesiTerencana]?: Teks }): TujuanSesiTerencana {
  const penyulangTujuan = isi.penyulangTujuan?.trim() || null;
  const zonaTujuan = (penyulangTujuan && isi.zonaTujuan?.trim()) || null;
  const segmenTujuan = (zonaTujuan && isi.segmenTujuan?.trim()) || null;
  return { penyulangTujuan, zonaTujuan, segmenTujuan };
}

/** What a session holds of the target that was chosen. */
export const tujuanTerencana = ({
  penyulang,
  zona,
  segmen,
}: Record<'penyulang' | 'zona' | 'segmen', Teks>): TujuanSesiTerencana =>
  rapikanTujuan({ penyulangTujuan: penyulang, zonaTujuan: zona, segmenTujuan: segmen });

export type IsiUbahSesi = Partial<TujuanSesiTerencana & { catatan: string | null }>;
type IsiSesi = { [kolom in keyof Required<IsiUbahSesi>]?: Teks };

/** What an edit of a session changes: the target as a whole, the note, or nothing (null). */
export function isiUbahSesi(lama: IsiSesi, baru: IsiSesi): IsiUbahSesi | null {
  const tujuanLama = rapikanTujuan(lama);
  const tujuan = rapikanTujuan(baru);
  const catatan = baru.catatan?.trim() || null;
  const tujuanBerubah = (Object.keys(tujuan) as (keyof TujuanSesiTerencana)[]).some(
    (kolom) => tujuan[kolom] !== tujuanLama[kolom],
  );
  const catatanBerubah = catatan !== (lama.catatan?.trim() || null);
  if (!tujuanBerubah && !catatanBerubah) return null;
  return { ...(tujuanBerubah && tujuan), ...(catatanBerubah && { catatan }) };
}
