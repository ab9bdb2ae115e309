import { isPlainObject, type PlainObject } from '@/shared/util/json';
import { angkaLonggar, daftarDari } from '@/shared/util/nilai';
import { kataBesar, teksBersih } from '@/shared/util/teks';

export const KLASIFIKASI = ['VEGETASI', 'NON_VEGETASI'] as const;
export type KlasifikasiTemuan = (typeof KLASIFIKASI)[number];

function bacaItem({ kategori, jenis, prioritas, jumlah }: PlainObject) {
  const banyak = typeof jumlah === 'number' && jumlah > 0 && Number.isFinite(jumlah) ? Math.round(jumlah) : null;
  return { kategori: teksBersih(kategori), jenis: teksBersih(jenis), prioritas: teksBersih(prioritas), jumlah: banyak };
}

/** A finding on the network that nobody has taken up. */
export type BarisTemuanOpen = NonNullable<ReturnType<typeof bacaBaris>>;
function bacaBaris(baris: PlainObject) {
  const id = teksBersih(baris.id);
  const createdAt = teksBersih(baris.createdAt);
  const klasifikasi = KLASIFIKASI.find((satu) => satu === kataBesar(teksBersih(baris.klasifikasi) ?? ''));
  if (!id || !createdAt || !klasifikasi) return null;
  const { adaFoto, fotoUrls } = baris;
  return {
    id,
    /** The number that users see. */
    idLaporan: teksBersih(baris.idLaporan) ?? id,
    klasifikasi,
    status: kataBesar(teksBersih(baris.status) ?? ''),
    objek: kataBesar(teksBersih(baris.objek) ?? '') || null,
    kodeGardu: teksBersih(baris.kodeGardu),
    asetGarduId: teksBersih(baris.asetGarduId),
    delegatedToRole: teksBersih(baris.delegatedToRole),
    deskripsi: teksBersih(baris.deskripsi) ?? '',
    up3: teksBersih(baris.up3),
    ulp: teksBersih(baris.ulp),
    ulpKey: teksBersih(baris.ulpKey),
    penyulang: teksBersih(baris.penyulang),
    zona: teksBersih(baris.zona),
    segmen: teksBersih(baris.segmen),
    latitude: angkaLonggar(baris.latitude),
    longitude: angkaLonggar(baris.longitude),
    createdAt,
    adaFoto: typeof adaFoto === 'boolean' ? adaFoto : Array.isArray(fotoUrls) && fotoUrls.length > 0,
    items: daftarDari(baris.items, bacaItem),
  };
}

/** From the server's answer, or from a list that was read before. */
export function normalisasiTemuanOpen(jawaban: unknown): BarisTemuanOpen[] {
  return daftarDari(isPlainObject(jawaban) ? jawaban.temuan : jawaban, bacaBaris);
}
