import { photoIdentity } from '@/shared/offline/record-photos';
import type { PlainObject } from '@/shared/util/json';
import { angkaLonggar, daftarDari, daftarTeks, objekAtauKosong, teksLonggar } from '@/shared/util/nilai';
import { putuskanBentrok } from '@/shared/versi/bentrok';
import { tanpaYangDilepas, type PilihanFoto } from '@/shared/versi/foto-dilepas';

/** What the author of a request to change a substation saw in the register. */
export interface GarduDilihat {
  payload: object;
  /** The photos by kind, each with the address that the register has for it. */
  foto: Readonly<Record<string, readonly string[]>>;
}

const ANGKA = ['ssotNumber', 'latitude', 'longitude', 'kapasitas', 'fasa'];

const SATU_KESATUAN = [
  ['up3', 'ulp', 'subUlp', 'penyulang', 'zona', 'segmen'],
  ['latitude', 'longitude'],
];

/** Where none of the photos that the author saw is known again, their addresses tell nothing, and his own list goes. */
function fotoTetapKini(kini: readonly string[], pilihan: PilihanFoto): string[] {
  const seen = daftarTeks(pilihan.seen).map(photoIdentity);
  const dikenal = seen.length === 0 || kini.some((url) => seen.includes(photoIdentity(url)));
  return dikenal ? tanpaYangDilepas(kini, pilihan) : daftarTeks(pilihan.kept);
}

/**
 * The request as it is sent now. It carries all data of the substation and names the photos that stay, so what its author has
 * left alone is as the register has it: the copy on his phone may have been older, and the approval would undo the changes since.
 */
export function pengajuanUbahKini(pengajuan: PlainObject, seen: PlainObject, gardu: PlainObject): PlainObject {
  const mine = objekAtauKosong(pengajuan.payload);
  const kini = Object.keys(mine)
    .filter((nama) => nama in gardu)
    .map((nama) => [nama, ANGKA.includes(nama) ? angkaLonggar(gardu[nama]) : teksLonggar(gardu[nama])] as const);
  const theirs = { ...mine, ...Object.fromEntries(kini) };
  const { changes } = putuskanBentrok({
    seen: objekAtauKosong(seen.payload),
    mine,
    theirs,
    groups: SATU_KESATUAN,
  });
  const payload: PlainObject = { ...theirs, ...changes };

  const semula = objekAtauKosong(seen.foto);
  const foto = Object.entries(objekAtauKosong(pengajuan.keptExistingFoto)).map(([jenis, tetap]) => {
    const diRegister = daftarDari(gardu.eviden, (satu) => (satu.jenis === jenis ? daftarTeks(satu.fotoUrls) : null));
    return [jenis, fotoTetapKini(diRegister.flat(), { seen: semula[jenis], kept: tetap })] as const;
  });
  return {
    ...pengajuan,
    payload,
    up3: payload.up3,
    ulp: payload.ulp,
    ...(pengajuan.keptExistingFoto !== undefined && { keptExistingFoto: Object.fromEntries(foto) }),
  };
}
