import type { Laporan } from '@/shared/laporan/rekaman';
import type { TemuanItem } from '@/shared/schemas/temuan';

type Teks = string | null;

/** A finding as the server sends it, or as the phone keeps a new one. Nothing checks it on arrival. */
export interface TemuanRecord extends Pick<
  Laporan,
  'createdBy' | 'createdByName' | 'createdByEmail' | 'workflowHistory'
> {
  id: string;
  /** Its code, given by the server. Older answers call it `idTemuan`. */
  idLaporan?: Teks;
  idTemuan?: Teks;
  status?: Teks;
  /** "VEGETASI" or "NON_VEGETASI". */
  klasifikasi?: Teks;
  /** "JARINGAN", or "GARDU" with the two fields below. */
  objek?: Teks;
  asetGarduId?: Teks;
  kodeGardu?: Teks;
  up3?: Teks;
  ulp?: Teks;
  penyulang?: Teks;
  zona?: Teks;
  segmen?: Teks;
  latitude?: number | null;
  longitude?: number | null;
  deskripsi?: Teks;
  /** "YYYY-MM-DD", or a date with a time. */
  tanggalTemuan?: Teks;
  items?: readonly TemuanItem[] | null;
  /** Photos of the condition, and of the evidence. */
  fotoUrls?: readonly string[] | null;
  fotoEvidenUrls?: readonly string[] | null;
  /** The executor role that it was handed to. */
  delegatedToRole?: Teks;
  createdAt?: Teks;
  updatedAt?: Teks;
}
