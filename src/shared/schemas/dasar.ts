import * as v from 'valibot';

import { isPlainObject, parseJson, type PlainObject } from '@/shared/util/json';
import { samaPerElemen } from '@/shared/util/pembanding';

export const teksOpsional = v.nullish(v.string());
export const angkaOpsional = v.nullish(v.number());
/** Empty when the server leaves it out. */
export const daftarTeks = v.optional(v.array(v.string()), []);
export const waktu = v.optional(v.union([v.string(), v.date()]));
/** Valibot takes a list for an object too. */
export const objekBebas = v.custom<PlainObject>(isPlainObject);

/** Reads a stored list of photo addresses. Old records have it as null or as JSON text, some of them encoded twice. */
export function daftarAlamat(tersimpan: unknown): string[] {
  let isi = tersimpan;
  for (let kali = 0; kali < 3 && typeof isi === 'string'; kali += 1) isi = parseJson(isi);
  return Array.isArray(isi) ? isi.filter((url) => typeof url === 'string') : [];
}

/** Screens show the text of a failed read. What didn't fit, and where, is in the failure's `issues`. */
const dariServer = { message: 'Data dari server tidak dikenali.' };

const adalahTeks = (nilai: unknown) => typeof nilai === 'string';

/** True only when a schema accepts a value and leaves it as it is. The common schemas are answered without the library. */
function ujiUtuh(skema: v.ObjectEntries[string]): (nilai: unknown) => boolean {
  if (skema.type === 'string' && !('pipe' in skema)) return adalahTeks;
  if (skema === teksOpsional) return (nilai) => adalahTeks(nilai ?? '');
  if (skema === angkaOpsional) return (nilai) => Number.isFinite(nilai ?? 0);
  if (skema === daftarTeks) return (nilai) => Array.isArray(nilai) && nilai.every(adalahTeks);
  if (skema === waktu) return (nilai) => nilai === undefined || adalahTeks(nilai);
  return (nilai) => {
    const { success, output } = v.safeParse(skema, nilai);
    if (!success) return false;
    return Array.isArray(nilai) && Array.isArray(output) ? samaPerElemen(nilai, output) : output === nilai;
  };
}

/** A record from the server. It keeps members that aren't listed: screens read some of them, such as the history. */
export function rekaman<Isi extends v.ObjectEntries>(isi: Isi) {
  const lengkap = v.pipe(objekBebas, v.looseObject(isi));
  // The library copies each record member by member, which for 10,000 reports takes longer than all else that a list
  // does. So a record that is right as it stands is passed on, and only the others go to the library.
  const apaAdanya = v.unknown() as unknown as typeof lengkap;
  const uji = Object.entries(isi).map(([nama, skema]) => ({ nama, utuh: ujiUtuh(skema) }));
  const sudahBenar = (nilai: unknown) => isPlainObject(nilai) && uji.every(({ nama, utuh }) => utuh(nilai[nama]));
  return v.config(
    v.lazy((nilai) => (sudahBenar(nilai) ? apaAdanya : lengkap)),
    dariServer,
  );
}

/** An answer around its records, or a plain row of the server. Members that aren't listed are dropped. */
export function amplop<Isi extends v.ObjectEntries>(isi: Isi) {
  return v.config(v.pipe(objekBebas, v.object(isi)), dariServer);
}

export const hitungan = v.entriesFromList(['total', 'count', 'limit', 'offset'], v.number());

export function daftarLaporan<Laporan extends v.GenericSchema>(laporan: Laporan) {
  return amplop({ ...hitungan, laporan: v.array(laporan) });
}

// Groups of fields that the reports' schemas share.
export const identitas = { id: v.string(), idLaporan: v.string(), legacyId: teksOpsional };
export const unit = { up3: teksOpsional, ulp: teksOpsional };
export const kunciUnit = { up3Key: teksOpsional, ulpKey: teksOpsional };
export const jaringan = { penyulang: teksOpsional, zona: teksOpsional, segmen: teksOpsional };
export const posisi = { latitude: angkaOpsional, longitude: angkaOpsional };
export const pembuat = { createdBy: teksOpsional, createdByEmail: teksOpsional, createdByName: teksOpsional };
export const eksekutor = { eksekutor: teksOpsional, pelaksana: teksOpsional };
export const waktuCatat = { createdAt: waktu, updatedAt: waktu };

// Reports on a substation begin alike; those on its maintenance have its name behind its code.
export const sampaiKodeGardu = {
  ...identitas,
  status: v.string(),
  tanggal: teksOpsional,
  ...unit,
  ...kunciUnit,
  kodeGardu: teksOpsional,
};
export const sesudahKodeGardu = {
  asetGarduId: teksOpsional,
  ...posisi,
  keterangan: teksOpsional,
  garduSnapshot: v.nullish(objekBebas),
};
