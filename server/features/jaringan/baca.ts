import { DAFTAR_ULP } from '../../demo/wilayah';
import { type Jaringan, type Tiang } from './jaringan';
import { jumlahTiang, letak, type Ruas, sepersepuluh, topologi, urutanDi } from './topologi';

export function namaLine({ id, saluran: { penyulang, penyulangKey, zona, segmen, up3, ulp } }: Ruas) {
  return { id, penyulang, penyulangKey, zona, segmen, up3, ulp };
}

/** The spans of a line, summed by conductor in the order in which they are met. */
function bagianKonduktor({ saluran, bentang }: Ruas) {
  const bagian: {
    jenisKonduktor: string | null;
    luasPenampang: number | null;
    bentang: number;
    panjangMeter: number;
  }[] = [];
  saluran.tiang.forEach(({ jenisKonduktor, luasPenampang }, ke) => {
    const { meter } = bentang[ke]!;
    if (meter === null) return;
    const sama = bagian.find((satu) => satu.jenisKonduktor === jenisKonduktor && satu.luasPenampang === luasPenampang);
    if (sama) Object.assign(sama, { bentang: sama.bentang + 1, panjangMeter: sepersepuluh(sama.panjangMeter + meter) });
    else bagian.push({ jenisKonduktor, luasPenampang, bentang: 1, panjangMeter: meter });
  });
  return bagian;
}

function ringkasan(ruas: Ruas) {
  const { subUlp, statusOperasi, jenisJalur, urutanAwal, tiang } = ruas.saluran;
  const { rantai, ...jauh } = letak(ruas);
  return Object.assign(namaLine(ruas), jauh, {
    subUlp,
    statusOperasi,
    jenisJalur,
    kedalaman: rantai.length,
    indukId: ruas.induk?.ruas.id ?? null,
    urutanAwal,
    jumlahTiang: jumlahTiang(ruas),
    tanpaKoordinat: tiang.length - ruas.coords.length,
    panjangMeter: ruas.panjangMeter,
  });
}

/** An entry of the list of lines. */
export function entriLine(ruas: Ruas) {
  const konduktor = bagianKonduktor(ruas)
    .map(({ jenisKonduktor, luasPenampang }) =>
      `${jenisKonduktor ?? ''} ${luasPenampang ? `${luasPenampang} mm²` : ''}`.trim(),
    )
    .filter(Boolean);
  return Object.assign(ringkasan(ruas), { konduktor, coords: ruas.coords });
}

function pemakaiTiang(jaringan: Jaringan, tiangId: string, selain?: Ruas) {
  const pemakai = (topologi(jaringan).pemakai.get(tiangId) ?? []).filter(({ ruas }) => ruas !== selain);
  return { saluran: pemakai.map(({ ruas }) => ruas.id), urutanMaks: Math.max(0, ...pemakai.map(urutanDi)) };
}

/** A pole as a map's frame lists it. */
export function entriTiang(jaringan: Jaringan, { id, nomorTiang, latitude, longitude, jenis, ukuranTiang }: Tiang) {
  return { id, nomorTiang, latitude, longitude, jenis, ukuranTiang, ...pemakaiTiang(jaringan, id) };
}

/** The code that is painted on a pole: its number alone is used in other ULPs too. */
export function kodeTiang({ ulp, nomorTiang }: Tiang): string {
  return `${DAFTAR_ULP.find((satu) => satu.ulp === ulp)?.kode ?? 'JMK'}-${nomorTiang}`;
}

/** A line's poles as short lists, for phones that take a whole ULP along. */
export const tiangRingkas = (jaringan: Jaringan, { saluran }: Ruas) =>
  saluran.tiang.map(({ tiangId }) => {
    const tiang = jaringan.tiang.get(tiangId)!;
    return [tiang.id, kodeTiang(tiang), tiang.nomorTiang, tiang.latitude, tiang.longitude];
  });

export function rincianSegmen(jaringan: Jaringan, ruas: Ruas) {
  const { saluran, induk } = ruas;
  const tetangga = ({ id, saluran: { zona, segmen } }: Ruas) => ({ id, zona, segmen });
  const sambungan = (anak: Ruas) => jaringan.tiang.get(anak.saluran.tiang[0]!.tiangId)!.nomorTiang;
  return {
    ...ringkasan(ruas),
    rantai: letak(ruas).rantai.map((leluhur) => {
      const { dariPangkalMeter, sampaiPangkalMeter } = letak(leluhur);
      return { ...tetangga(leluhur), dariPangkalMeter, sampaiPangkalMeter };
    }),
    induk: induk ? { ...tetangga(induk.ruas), nomorTiang: sambungan(ruas) } : null,
    cabang: [...topologi(jaringan).ruas.values()]
      .filter((lain) => lain.induk?.ruas === ruas)
      .map((anak) => ({ ...tetangga(anak), nomorTiang: sambungan(anak) })),
    tiang: saluran.tiang.map((isi, ke) => {
      const terdaftar = jaringan.tiang.get(isi.tiangId)!;
      const { nomorTiang, latitude, longitude, jenis, ukuranTiang, jumlahSirkuit } = terdaftar;
      const lain = pemakaiTiang(jaringan, isi.tiangId, ruas);
      return {
        nomorTiang,
        latitude,
        longitude,
        jenis,
        ukuranTiang,
        jumlahSirkuit,
        ...isi,
        kodeTiang: kodeTiang(terdaftar),
        id: `${ruas.id}#${ke}`,
        urutan: ke + saluran.urutanAwal,
        bentangMeter: ruas.bentang[ke]!.meter,
        melompati: ruas.bentang[ke]!.melompati,
        saluranLain: lain.saluran,
        urutanLainMaks: lain.urutanMaks,
      };
    }),
    konduktor: bagianKonduktor(ruas),
    dibuat: saluran.dibuat,
    diperbarui: saluran.diperbarui,
  };
}
