import { fixedId } from '../../demo/ids';
import { HARI, iso } from '../../demo/waktu';
import { DAFTAR_ULP, type Titik, type Ulp } from '../../demo/wilayah';
import { type Gardu } from '../gardu/gardu';
import {
  formatNomor,
  idSaluran,
  jarak,
  type Jaringan,
  type RiwayatSaluran,
  type Saluran,
  type SaluranJtr,
  type Tiang,
} from './jaringan';
import { type Segmen } from './segmen';

const JARAK_TIANG = 50;
const DIIMPOR = '2024-01-08T01:00:00.000Z';

/** The places of a line's poles: at each bend, and evenly between them. */
function letakTiang(jalur: readonly Titik[]): Titik[] {
  return jalur.flatMap((ke, nomor) => {
    const dari = jalur[nomor - 1];
    if (!dari) return [ke];
    const banyak = Math.round(jarak(dari, ke) / JARAK_TIANG);
    // Poles stand where there is room, so the spans differ a little.
    const bagian = (i: number) => (i + (i < banyak ? Math.sin(i * 7 + nomor) / 7 : 0)) / banyak;
    return Array.from({ length: banyak }, (_, i): Titik => [
      dari[0] + (ke[0] - dari[0]) * bagian(i + 1),
      dari[1] + (ke[1] - dari[1]) * bagian(i + 1),
    ]);
  });
}

/** Most lines have one conductor. Every fifth changes to covered wire halfway, and a few were imported without any. */
function konduktor({ cabang }: Segmen, nomor: number, bagian: number) {
  if (bagian === 0 || nomor % 31 === 17) return { jenisKonduktor: null, luasPenampang: null };
  return { jenisKonduktor: nomor % 5 === 1 && bagian > 0.6 ? 'AAACS' : 'AAAC', luasPenampang: cabang ? 70 : 150 };
}

function riwayatDemo(id: string, startedAt: number): RiwayatSaluran[] {
  const jenisJalur = { before: 'PERCABANGAN', after: 'MAINLINE' };
  return [
    { hari: 12, meta: { kind: 'edit', fields: ['konduktor'], changes: {} } },
    { hari: 75, meta: { kind: 'edit', fields: ['jenisJalur', 'jalur', 'konstruksi'], changes: { jenisJalur } } },
  ].map(({ hari, meta }) => ({
    id: fixedId('riwayat-saluran', id, String(hari)),
    timestamp: iso(startedAt - hari * HARI),
    userName: 'Citra Lestari',
    byRole: 'TL_UP3',
    action: 'UPDATE',
    meta,
  }));
}

/** What all demo poles have in common, and some of them more. */
const bawaan = (nomor: number) => ({
  kategori: 'JTM' as const,
  jumlahSirkuit: 1,
  jumlahTiang: nomor % 17 === 0 ? 2 : 1,
  ssotNumberEam: nomor % 3 === 0 ? null : `3100${String(nomor).padStart(6, '0')}`,
  assetNumberEam: null,
  keterangan: nomor % 17 === 0 ? 'Tiang ganda di tikungan' : null,
  dibuat: DIIMPOR,
  diperbarui: DIIMPOR,
});

/** Sets poles along the demo segments, and beside each feeder's start a row of poles that no line uses yet. */
export function buatJaringan(segmen: readonly Segmen[], gardu: readonly Gardu[], startedAt: number): Jaringan {
  const tiang = new Map<string, Tiang>();
  const nomorTerakhir = new Map<string, number>();

  /** Lines that meet at a point get the same pole. */
  function tiangDi({ up3, ulp, cabang }: Segmen, titik: Titik): Tiang {
    const [latitude, longitude] = titik.map((derajat) => Number(derajat.toFixed(6))) as Titik;
    const id = fixedId('tiang', String(latitude), String(longitude));
    if (!tiang.has(id)) {
      const nomor = (nomorTerakhir.get(ulp) ?? 1000) + 1;
      nomorTerakhir.set(ulp, nomor);
      const bahan = cabang ? { jenis: 'BESI', ukuranTiang: '11/200' } : { jenis: 'BETON', ukuranTiang: '12/350' };
      tiang.set(id, { id, up3, ulp, nomorTiang: formatNomor(nomor), latitude, longitude, ...bahan, ...bawaan(nomor) });
    }
    return tiang.get(id)!;
  }

  const saluran = segmen.map((satu, nomor): Saluran => {
    const { penyulang, penyulangKey, zona, up3, ulp, subUlp, cabang, induk } = satu;
    const deret = letakTiang(satu.jalur).map((titik) => tiangDi(satu, titik));
    if (nomor % 12 === 1) for (const ke of [6, 7]) Object.assign(deret[ke]!, { latitude: null, longitude: null });
    const riwayat = !cabang && nomor % 5 === 1 ? riwayatDemo(idSaluran(satu), startedAt) : [];
    return {
      penyulang,
      penyulangKey,
      zona,
      segmen: satu.segmen,
      up3,
      ulp,
      subUlp,
      statusOperasi: nomor % 18 === 8 ? 'TIDAK OPERASI' : 'OPERASI',
      jenisJalur: cabang ? 'PERCABANGAN' : 'MAINLINE',
      urutanAwal: induk ? 0 : 1,
      tiang: deret.map(({ id }, ke) => ({
        tiangId: id,
        kategoriKonstruksi: 'SUTM',
        konstruksi: ke === deret.length - 1 ? 'TM-4' : ke % 5 === 0 ? 'TM-2' : 'TM-1',
        ...konduktor(satu, nomor, ke / deret.length),
        keterangan: ke === 3 ? 'Dekat pohon besar' : null,
      })),
      dibuat: DIIMPOR,
      diperbarui: riwayat[0]?.timestamp ?? DIIMPOR,
      riwayat,
    };
  });

  for (const pangkal of segmen.filter(({ induk }) => induk === null)) {
    const [[lat0, lng0], [lat1, lng1]] = pangkal.jalur as [Titik, Titik];
    // At a right angle to the feeder, from its first bend.
    const simpang: Titik = [lat1 + (lng1 - lng0), lng1 - (lat1 - lat0)];
    for (const titik of letakTiang([[lat1, lng1], simpang])) tiangDi({ ...pangkal, cabang: true }, titik);
  }
  return { tiang, saluran, saluranJtr: buatJtr(tiang, gardu) };
}

const GARDU_BERJTR = 8;
const JTR_PER_JURUSAN = 4;

/** Low-voltage lines from the first substations of each unit, and two poles that stand nowhere and belong to no line. */
function buatJtr(tiang: Map<string, Tiang>, gardu: readonly Gardu[]): SaluranJtr[] {
  const nomorTerakhir = new Map<string, number>();
  function pasang({ up3, ulp }: Ulp, isi: Partial<Tiang>): string {
    const nomor = (nomorTerakhir.get(ulp) ?? 20_000) + 1;
    nomorTerakhir.set(ulp, nomor);
    const nomorTiang = formatNomor(nomor);
    const id = fixedId('tiang', ulp, nomorTiang);
    const tanpaPosisi = { latitude: null, longitude: null, jenis: null, ukuranTiang: null };
    tiang.set(id, { id, up3, ulp, nomorTiang, ...tanpaPosisi, ...bawaan(nomor), ...isi });
    return id;
  }

  return DAFTAR_ULP.flatMap((unit) => {
    pasang(unit, {});
    pasang(unit, { jenis: 'BETON', ukuranTiang: '11/200' });
    const milik = gardu.filter(({ ulp, latitude }) => ulp === unit.ulp && latitude !== null).slice(0, GARDU_BERJTR);
    return milik.flatMap(({ kodeGardu, latitude, longitude }, ke) =>
      ['A', 'B'].map((jurusan, arah): SaluranJtr => {
        const letak = (urutan: number) => ({
          latitude: Number((latitude! + (arah === 0 ? 1 : -1) * 0.00035 * (urutan + 1)).toFixed(6)),
          longitude: Number((longitude! + 0.0001 * urutan * (ke % 3)).toFixed(6)),
        });
        const bahan = { kategori: 'JTR', jenis: 'BETON', ukuranTiang: '9/200', jumlahSirkuit: null } as const;
        const deret = Array.from({ length: JTR_PER_JURUSAN }, (_, urutan) =>
          pasang(unit, { ...bahan, ...letak(urutan) }),
        );
        return {
          kodeGardu,
          jurusan,
          segmen: '1',
          tiang: deret.map((tiangId, urutan) => ({ tiangId, konstruksi: urutan === 0 ? 'TR-3' : 'TR-1' })),
        };
      }),
    );
  });
}
