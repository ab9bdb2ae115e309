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

type Uji = (nilai: unknown) => boolean;

const adalahTeks: Uji = (nilai) => typeof nilai === 'string';

/** The tests of the schemas that `rekaman` made, by which a list of such records is tested too. */
const ujiRekaman = new WeakMap<object, Uji>();

/** True when the library accepts a value and passes it on as it is. */
function ujiPustaka(skema: v.GenericSchema): Uji {
  return (nilai) => {
    const { success, output } = v.safeParse(skema, nilai);
    if (!success) return false;
    return Array.isArray(nilai) && Array.isArray(output) ? samaPerElemen(nilai, output) : output === nilai;
  };
}

/** A value that may be missing. One for which the schema has a default isn't whole without it. */
function ujiOpsional({ wrapped, default: bawaan }: { wrapped: v.GenericSchema; default: unknown }, kosong: Uji): Uji {
  const uji = ujiUtuh(wrapped);
  return (nilai) => (kosong(nilai) ? bawaan === undefined : uji(nilai));
}

/** True only when a schema accepts a value and leaves it as it is. The common schemas are answered without the library. */
function ujiUtuh(skema: v.GenericSchema): Uji {
  if (skema === teksOpsional) return (nilai) => nilai === null || nilai === undefined || typeof nilai === 'string';
  if (skema === angkaOpsional) return (nilai) => nilai === null || nilai === undefined || Number.isFinite(nilai);
  if (skema === waktu) return (nilai) => nilai === undefined || typeof nilai === 'string';
  if (skema === objekBebas) return isPlainObject;
  const rekamanSendiri = ujiRekaman.get(skema);
  if (rekamanSendiri) return rekamanSendiri;
  if ('pipe' in skema) return ujiPustaka(skema);
  if (v.isOfType('string', skema)) return adalahTeks;
  if (v.isOfType('number', skema)) return Number.isFinite;
  if (v.isOfType('picklist', skema)) {
    const { options } = skema as v.PicklistSchema<v.PicklistOptions, undefined>;
    return (nilai) => (options as readonly unknown[]).includes(nilai);
  }
  if (v.isOfType('array', skema)) {
    const uji = ujiUtuh((skema as v.ArraySchema<v.GenericSchema, undefined>).item);
    return (nilai) => Array.isArray(nilai) && nilai.every((satu) => uji(satu));
  }
  if (v.isOfType('optional', skema)) {
    return ujiOpsional(skema, (nilai) => nilai === undefined);
  }
  if (v.isOfType('nullish', skema)) {
    const opsional = skema as v.NullishSchema<v.GenericSchema, undefined>;
    return ujiOpsional(opsional, (nilai) => nilai === undefined || nilai === null);
  }
  return ujiPustaka(skema);
}

/** A record from the server. It keeps members that aren't listed: screens read some of them, such as the history. */
export function rekaman<Isi extends v.ObjectEntries>(isi: Isi) {
  const lengkap = v.pipe(objekBebas, v.looseObject(isi));
  // The library copies each record member by member, which for 10,000 reports takes longer than all else that a list
  // does. So a record that is right as it stands is passed on, and only the others go to the library.
  const apaAdanya = v.unknown() as unknown as typeof lengkap;
  const nama = Object.keys(isi);
  const uji = Object.values(isi).map(ujiUtuh);
  const sudahBenar: Uji = (nilai) => isPlainObject(nilai) && uji.every((utuh, ke) => utuh(nilai[nama[ke]!]));
  const skema = v.config(
    v.lazy((nilai) => (sudahBenar(nilai) ? apaAdanya : lengkap)),
    dariServer,
  );
  ujiRekaman.set(skema, sudahBenar);
  return skema;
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
