import type { ModulWo } from '../jenis';
import type { PrioritasWo } from '../status';
import type { ItemTugas } from '../tugas/item';
import { ulpTunggal } from './gardu';
import { alasanBelumBuatWo, susunPayloadWo, type IsianWo, type PayloadWo } from './isian';
import type { Katalog } from './pekerjaan';
import { modulWoUntukKelompokTemuan } from './tetapan';

/** A finding for which its own screen makes a work order. */
export interface TemuanUntukWo {
  id: string;
  /** Its code, or its id while it has none. */
  kode: string;
  /** It was found on a substation. */
  gardu: boolean;
  ulpKey: string | null;
  ulp: string | null;
  /** Where it is, in words. */
  lokasi: string;
  kelompok: 'VEGETASI' | 'NON_VEGETASI';
  /** That of its most urgent item. */
  prioritas: PrioritasWo;
}

/** The findings that get a work order each, and what they have in common. */
export interface SasaranWo {
  temuan: readonly { id: string; kode: string }[];
  /** The kinds of work order that fit all the findings. */
  modul: readonly ModulWo[];
  /** All the findings are on substations. */
  gardu: boolean;
  /** The ULP that all the findings share, or null. */
  ulp: string | null;
}

const modulUntuk = (gardu: boolean, kelompok: string): ModulWo[] =>
  gardu ? ['pemeliharaan_gardu'] : modulWoUntukKelompokTemuan(kelompok);

export function sasaranTemuan({ id, kode, gardu, kelompok, ulpKey, ulp }: TemuanUntukWo): SasaranWo {
  return { temuan: [{ id, kode }], modul: modulUntuk(gardu, kelompok), gardu, ulp: ulpKey ?? ulp };
}

export function sasaranDaftar(daftar: readonly ItemTugas[]): SasaranWo {
  const pilihan = daftar.map(({ kodeGardu, jenis }) =>
    modulUntuk(!!kodeGardu, jenis === 'temuan_vegetasi' ? 'VEGETASI' : 'NON_VEGETASI'),
  );
  return {
    temuan: daftar.map(({ id, kode }) => ({ id, kode })),
    modul: (pilihan[0] ?? []).filter((modul) => pilihan.every((satu) => satu.includes(modul))),
    gardu: daftar.every(({ kodeGardu }) => !!kodeGardu),
    ulp: ulpTunggal(daftar.map(({ ulpKey, ulp }) => ulpKey ?? ulp)),
  };
}

/** What the form starts with: a kind that is the only one is chosen already. */
export const modulAwal = ({ modul }: SasaranWo): ModulWo | null => (modul.length === 1 ? modul[0]! : null);

/** What the requests of all findings share. Null while there is a reason not to send. */
export function susunPayloadBuatWoTemuan(isian: IsianWo, master: Katalog): PayloadWo | null {
  return alasanBelumBuatWo(isian, master) === null ? susunPayloadWo({ ...isian, alasan: 'TEMUAN' }) : null;
}
