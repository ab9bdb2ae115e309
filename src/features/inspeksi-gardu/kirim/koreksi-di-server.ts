import { itemOtomatisTier } from '@/shared/master/alat-ukur';
import { kodeKomponenSah } from '@/shared/master/komponen';
import { ChangeCameTooLate, type ChangeContent } from '@/shared/mutation-queue/change-rules';
import type { PlainObject } from '@/shared/util/json';
import { angkaLonggar, daftarDari, daftarTeks, sebagaiTeks, teksAtauKosong, teksAtauNull } from '@/shared/util/nilai';
import { pesanBentrok, putuskanBentrok } from '@/shared/versi/bentrok';
import { only } from '@/shared/versi/medan';

import { LABEL_KOMPONEN } from '../komponen';

const ITEM = ['masterTemuanId', 'kategori', 'jenis', 'prioritas', 'komponen'];

const kodeDari = ({ komponen }: PlainObject) => sebagaiTeks(komponen);

/** The server makes an item for each measurement that isn't normal. Sent back to it, that would be there twice. */
const buatanServer = ({ kategori }: PlainObject) => itemOtomatisTier(teksAtauNull(kategori));

// The server may write a number as a text, and takes only numbers.
const itemKini = (item: PlainObject) => ({ ...only(item, ITEM), jumlah: angkaLonggar(item.jumlah) });

/** A component of the record in the form in which a correction sends it. */
function komponenKini(dikirim: PlainObject, hasil: PlainObject): PlainObject {
  const { komponen, kondisi, keterangan } = hasil;
  if (kondisi === 'TIDAK_ADA') return { komponen, kondisi };
  // Each component has one name as a measuring point. Older records may lack it.
  const [titik] = daftarDari(dikirim.pengukuran, ({ titikUkur }) => teksAtauNull(titikUkur));
  const pengukuran = daftarDari(hasil.pengukuran, (satu) => {
    const { alat, suhuTitikC, nilaiDb, tingkatManual, alasanKoreksi } = satu;
    return {
      alat,
      ...(alat === 'PD' ? { nilaiDb } : { suhuTitikC }),
      titikUkur: titik ?? satu.titikUkur,
      ...(tingkatManual !== null && { tingkatManual, alasanKoreksi }),
    };
  });
  return { komponen, kondisi, keterangan: teksAtauKosong(keterangan), ...(pengukuran.length > 0 && { pengukuran }) };
}

/** What may be corrected beside the components, and how its author is told of it. */
const KEPALA: Readonly<Record<string, string>> = {
  tanggalInspeksi: 'tanggal',
  asetGarduId: 'gardu',
  catatan: 'catatan',
};

const perKode = (komponen: unknown) => new Map(daftarDari(komponen, (satu) => [kodeDari(satu), satu] as const));

/** The remark and all else of a component may be corrected by two people beside each other. */
const bagian = ({ keterangan, ...hasil }: PlainObject): PlainObject => ({ keterangan, hasil });

/** What a correction's author has changed of a component. */
function bagianDiubah({ payload, seen }: ChangeContent, kode: string): PlainObject {
  const dibiarkan = (nama: string) => daftarTeks(seen[nama]).includes(kode);
  const hasil = perKode(payload.komponen).get(kode);
  if (!hasil || dibiarkan('komponen')) return {};
  return Object.fromEntries(Object.entries(bagian(hasil)).filter(([nama]) => !dibiarkan(nama)));
}

/**
 * The server takes each correction for the latest word, however old it is. So one that waited for a signal is given up when somebody
 * else has corrected the same since its author saw the inspection (`seen.semula`: the components that he has changed). What stands
 * there by his own earlier corrections (`sebelumnya`) is no clash.
 */
export function periksaBentrok(
  { payload: koreksi, seen }: ChangeContent,
  laporan: PlainObject,
  sebelumnya: readonly ChangeContent[],
): void {
  const kepala = Object.keys(KEPALA).filter((nama) => nama in koreksi && nama in seen);
  const theirs = only(laporan, kepala);
  const own = Object.assign({}, ...sebelumnya.map(({ payload }) => only(payload, kepala))) as PlainObject;
  const bentrokKepala = putuskanBentrok({ seen, mine: only(koreksi, kepala), theirs, own }).clashes;

  const [semula, kini] = [perKode(seen.semula), perKode(laporan.komponen)];
  const tetap = daftarTeks(seen.komponen);
  const bentrok = daftarDari(koreksi.komponen, (satu) => {
    const kode = satu.komponen;
    const [dulu, sekarang] = [semula, kini].map((hasil) => hasil.get(kodeDari(satu)));
    if (!dulu || !sekarang || !kodeKomponenSah(kode) || tetap.includes(kode)) return null;
    const { clashes } = putuskanBentrok({
      seen: bagian(komponenKini(satu, dulu)),
      mine: bagian(satu),
      theirs: bagian(komponenKini(satu, sekarang)),
      own: Object.assign({}, ...sebelumnya.map((lama) => bagianDiubah(lama, kode))) as PlainObject,
    });
    return clashes.length > 0 ? LABEL_KOMPONEN[kode] : null;
  });
  const sebutan = [...bentrokKepala.map((nama) => KEPALA[nama]!), ...bentrok];
  if (sebutan.length === 0) return;
  const terbaru = [...semula.keys()].flatMap((kode) => kini.get(kode) ?? []);
  throw new ChangeCameTooLate(pesanBentrok(sebutan), {
    seen: JSON.stringify({ ...seen, ...theirs, ...('semula' in seen && { semula: terbaru }) }),
  });
}

/**
 * The correction of a substation's inspection as it is sent now. It names all components, so those that its author has left
 * alone (`seen.komponen`) are as the server has them: somebody may have corrected them since. So are the remarks that he has left alone
 * (`seen.keterangan`), and what stands beside a remark if he has changed only that (`seen.hasil`).
 */
export function koreksiInspeksiKini(koreksi: PlainObject, seen: PlainObject, laporan: PlainObject): PlainObject {
  const tetap = daftarTeks(seen.komponen);
  const keteranganTetap = [...tetap, ...daftarTeks(seen.keterangan)];
  const hasilTetap = daftarTeks(seen.hasil);
  const kini = new Map(daftarDari(laporan.komponen, (satu) => [kodeDari(satu), satu] as const));
  if (kini.size === 0) return koreksi;
  // A component that somebody has marked as missing since has no place for a remark.
  const adaDiServer = (kode: string) => kini.get(kode)?.kondisi !== 'TIDAK_ADA';
  const milikPenulis = (satu: PlainObject) => {
    const kode = kodeDari(satu);
    return !tetap.includes(kode) && !(hasilTetap.includes(kode) && adaDiServer(kode));
  };
  const komponen = daftarDari(koreksi.komponen, (satu) => {
    const hasil = kini.get(kodeDari(satu));
    if (!hasil) return satu;
    const isi = milikPenulis(satu) ? satu : komponenKini(satu, hasil);
    if (!('keterangan' in isi)) return isi;
    const { keterangan } = keteranganTetap.includes(kodeDari(satu)) ? hasil : satu;
    return { ...isi, keterangan: teksAtauKosong(keterangan) };
  });
  const items = [
    ...daftarDari(koreksi.items, (satu) => (milikPenulis(satu) ? satu : null)),
    ...daftarDari(laporan.items, (satu) => (milikPenulis(satu) || buatanServer(satu) ? null : itemKini(satu))),
  ];
  return { ...koreksi, komponen, ...(koreksi.items !== undefined && { items }) };
}
