import { formDraft } from '@/shared/form/draft';
import { extractFirstPhoto } from '@/shared/form/draft-list';
import { getMutations } from '@/shared/mutation-queue/queue/baca';
import type { MutationQueueRow, MutationStatus } from '@/shared/mutation-queue/row';
import { useBacaanHp, type BacaanHp } from '@/shared/sync/use-bacaan-hp';
import { parseJson, type PlainObject } from '@/shared/util/json';
import { angkaLonggar, objekAtauKosong } from '@/shared/util/nilai';
import { gabungTeks, teksBersih } from '@/shared/util/teks';

type Teks = string | null;

/** Where a finding is, for the network filter. */
export interface LokasiTemuan {
  penyulang: Teks;
  zona: Teks;
  segmen: Teks;
  asetGarduId: Teks;
  kodeGardu: Teks;
}

/** A finding of the user's own that isn't on the server. */
export interface TemuanPerluTindakan extends LokasiTemuan {
  /** The id of the draft, or that of the finding. */
  id: string;
  judul: string;
  /** "gagal" needs the user: the server has refused it, or it is in trouble. */
  keadaan: 'draf' | 'antre' | 'gagal';
  lat: number | null;
  lng: number | null;
  /** When the finding was saved, as an instant. */
  waktu: string;
  /** The first photo of a draft, on this phone. */
  foto?: string | null;
}

export function lokasiTemuan(data: unknown): LokasiTemuan {
  const isi = objekAtauKosong(data);
  const gardu = objekAtauKosong(isi.gardu);
  return {
    penyulang: teksBersih(isi.penyulang),
    zona: teksBersih(isi.zona),
    segmen: teksBersih(isi.segmen),
    asetGarduId: teksBersih(isi.asetGarduId) ?? teksBersih(gardu.id) ?? teksBersih(gardu.asetGarduId),
    kodeGardu: teksBersih(isi.kodeGardu) ?? teksBersih(gardu.kodeGardu) ?? teksBersih(gardu.kode),
  };
}

const STATUS_GAGAL: readonly MutationStatus[] = ['failed_permanent', 'conflict', 'suspect'];
const STATUS_DIBACA: readonly MutationStatus[] = ['pending', 'in_flight', ...STATUS_GAGAL];
const BATAS = 200;

function judulAntrean({ kodeGardu, klasifikasi, penyulang }: PlainObject): string {
  if (typeof kodeGardu === 'string' && kodeGardu !== '') return `Gardu ${kodeGardu}`;
  const golongan = typeof klasifikasi === 'string' && klasifikasi.replaceAll('_', ' ').toLowerCase();
  return gabungTeks(' · ', [golongan, typeof penyulang === 'string' && penyulang]) || 'Temuan baru';
}

/** A draft holds what was typed, as text. */
const titik = ({ latitude, longitude }: PlainObject) => ({
  lat: angkaLonggar(latitude),
  lng: angkaLonggar(longitude),
});

function dariAntrean({ resource_id, status, created_at, optimistic_snapshot }: MutationQueueRow): TemuanPerluTindakan {
  const isi = objekAtauKosong(parseJson(optimistic_snapshot ?? ''));
  return {
    id: resource_id,
    judul: judulAntrean(isi),
    keadaan: STATUS_GAGAL.includes(status) ? 'gagal' : 'antre',
    ...titik(isi),
    waktu: new Date(created_at).toISOString(),
    ...lokasiTemuan(isi),
  };
}

/** The user's findings that aren't on the server: the drafts, the newest first, then the queued ones, the oldest first. */
export async function bacaTemuanPerluTindakan(userId: string): Promise<TemuanPerluTindakan[]> {
  const [draf, antrean] = await Promise.all([
    formDraft.list('temuan', userId),
    getMutations({ userId, resourceType: 'temuan', status: STATUS_DIBACA, limit: BATAS }).catch(() => []),
  ]);
  return [
    ...draf.map(({ id, title, savedAt, data }): TemuanPerluTindakan => ({
      id,
      judul: title || 'Tanpa judul',
      keadaan: 'draf',
      ...titik(data),
      waktu: new Date(savedAt).toISOString(),
      foto: extractFirstPhoto(data),
      ...lokasiTemuan(data),
    })),
    ...antrean.filter(({ type }) => type === 'temuan.create').map(dariAntrean),
  ];
}

const BACAAN: BacaanHp<TemuanPerluTindakan[]> = { nama: 'temuan', baca: bacaTemuanPerluTindakan };
const KOSONG: TemuanPerluTindakan[] = [];

/** Follows `bacaTemuanPerluTindakan` of the signed-in user. */
export function useTemuanPerluTindakan(): { temuan: readonly TemuanPerluTindakan[]; siap: boolean } {
  const temuan = useBacaanHp(BACAAN);
  return { temuan: temuan ?? KOSONG, siap: temuan !== undefined };
}
