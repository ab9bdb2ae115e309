/*
 * Describes a row of the substation register and builds the demo register from the feeder
 * segments. buatGardu spreads the rows over the segments, titikPada finds each one's place on the
 * line, and buatSatu fills in the rest. All of them draw from one random source with a fixed seed,
 * so the order of the draws is part of the result: one more or one fewer changes the values after
 * it.
 */
import { fixedId } from '../../demo/ids';
import { createRandom, type Random } from '../../demo/random';
import { HARI, tanggalWita } from '../../demo/waktu';
import { DAFTAR_ULP, type Titik } from '../../demo/wilayah';
import { fotoDemo } from '../foto/demo/adegan';
import { type Segmen } from '../jaringan/segmen';

export interface Gardu {
  id: string;
  legacyId: string | null;
  kodeGardu: string;
  ssotNumber: number | null;
  up3: string | null;
  ulp: string | null;
  subUlp: string | null;
  up3Key: string | null;
  /**
   * Filters compare this key, not the name in ulp.
   */
  ulpKey: string | null;
  penyulang: string | null;
  zona: string | null;
  segmen: string | null;
  alamat: string | null;
  latitude: number | null;
  longitude: number | null;
  jenis: string | null;
  merk: string | null;
  kapasitas: number | null;
  fasa: number | null;
  tap: string | null;
  tahun: string | null;
  noSeriTrafo: string | null;
  arahSequence: string | null;
  owner: string | null;
  statusOperasi: string | null;
  statusGardu: string | null;
  /**
   * The photo route addresses a photo by its kind and its position in fotoUrls.
   */
  eviden: { jenis: string; fotoUrls: string[] }[];
  createdAt: string;
  updatedAt: string;
}

/**
 * Repeated sizes are picked more often: 100 and 160 each have two chances in nine.
 */
const BESAR = [100, 100, 160, 160, 200, 250, 315, 400, 630];
const JENIS_FOTO = [
  ['Gardu', 'gardu'],
  ['Trafo', 'trafo'],
  ['Nameplate', 'nameplate'],
] as const;

/** Substations along the feeders, close together where a feeder begins and further apart towards its end. */
export function buatGardu(segmen: readonly Segmen[], banyak: number, sekarang: number): Gardu[] {
  const random = createRandom(11);
  // A segment's weight is its number of points divided by the last digit of its zone: 12 points
  // weigh 12 in a zone ending in 1, but 4 in one ending in 3. The zone must therefore end in a
  // digit above 0.
  const padat = segmen.map(({ zona, jalur }) => jalur.length / Number(zona.at(-1)));
  // The weight that each substation takes up: a total of 500 for 2000 substations gives 0.25.
  const perGardu = padat.reduce((jumlah, bobot) => jumlah + bobot, 0) / banyak;
  const nomorTerakhir = new Map<string, number>();
  // The register is renewed every night. A phone that knows it gets nothing anew until the next one.
  const updatedAt = `${tanggalWita(sekarang - HARI)}T14:00:00.000Z`;

  // ke is the current segment and awal the weight of all before it. Both only move forward, which
  // works because letak grows with every row.
  let ke = 0;
  let awal = 0;
  return Array.from({ length: banyak }, (_, urutan) => {
    // The half puts each substation in the middle of its share: with 0.25 they lie at 0.125, 0.375
    // and so on. The last one stays below the total, so the loop does not run past the last
    // segment.
    const letak = (urutan + 0.5) * perGardu;
    while (letak > awal + padat[ke]!) awal += padat[ke++]!;
    const tempat = segmen[ke]!;
    // Numbers run per ULP, also across its segments, so that codes do not repeat.
    const nomor = (nomorTerakhir.get(tempat.ulp) ?? 0) + 1;
    nomorTerakhir.set(tempat.ulp, nomor);
    // The share of the way through this segment: position 14, with 12 before it and a weight of 4,
    // is halfway.
    const titik = titikPada(tempat.jalur, (letak - awal) / padat[ke]!, random);
    return { ...buatSatu(tempat, titik, nomor, random), updatedAt };
  });
}

function buatSatu(
  tempat: Segmen,
  [latitude, longitude]: Titik,
  nomor: number,
  random: Random,
): Omit<Gardu, 'updatedAt'> {
  const { up3, ulp, subUlp, up3Key, ulpKey, penyulang, zona, segmen } = tempat;
  // The unit must be in DAFTAR_ULP; its position there also goes into the ssotNumber.
  const urutanUlp = DAFTAR_ULP.findIndex((unit) => unit.ulp === ulp);
  // Number 7 becomes 0007 after the unit's code.
  const kodeGardu = `${DAFTAR_ULP[urutanUlp]!.kode}${String(nomor).padStart(4, '0')}`;
  const satuFasa = random.next() < 0.2;
  // Gives years from 1996 to 2024.
  const tahun = 1996 + Math.floor(random.next() * 29);
  // Rows that came from the older register spell their statuses differently.
  const dariDataLama = nomor % 11 === 0;
  // Unit position 2 and number 7 give the ssotNumber 4120007; units stay apart as long as their
  // numbers are below 10000. Only every third number has photos, so rows without any occur too.
  return {
    id: fixedId('gardu', kodeGardu),
    legacyId: null,
    kodeGardu,
    ssotNumber: 4_100_000 + urutanUlp * 10_000 + nomor,
    up3,
    ulp,
    subUlp,
    up3Key,
    ulpKey,
    penyulang,
    zona,
    segmen,
    alamat: `${tempat.jalan} No. ${1 + Math.floor(random.next() * 180)}, ${subUlp ?? ulp}`,
    latitude,
    longitude,
    jenis: random.pick(satuFasa ? ['Cantol'] : ['Cantol', 'Portal', 'Portal', 'Portal', 'Beton']),
    merk: random.pick(['Arunika', 'Tegar Trafo', 'Wanatra']),
    kapasitas: random.pick(satuFasa ? [25, 50] : BESAR),
    fasa: satuFasa ? 1 : 3,
    tap: random.pick(['1', '2', '3', '3', '4', '5']),
    tahun: String(tahun),
    noSeriTrafo: `${tahun % 100}${Math.floor(random.next() * 1e6)}`.padStart(8, '0'),
    arahSequence: random.pick(['Kanan', 'Kanan', 'Kiri']),
    owner: random.next() < 0.95 ? 'JMK' : 'Pelanggan',
    statusOperasi:
      random.next() < 0.96 ? (dariDataLama ? 'operasi' : 'aktif') : random.pick(['siaga', 'padam', 'dismantle']),
    statusGardu:
      random.next() < 0.95 ? (dariDataLama ? 'VERIFIED' : 'verified') : random.pick(['draft', 'pending', 'rejected']),
    eviden:
      nomor % 3 === 0 ? JENIS_FOTO.map(([jenis, adegan]) => ({ jenis, fotoUrls: [fotoDemo(kodeGardu, adegan)] })) : [],
    createdAt: '2024-01-08T01:00:00.000Z',
  };
}

/** The point at a share of the way along a line, a few steps beside the road. */
function titikPada(jalur: readonly Titik[], bagian: number, random: Random): Titik {
  // With 5 points, a share of 0.6 gives 2.4: 40 % of the way from the point at index 2 to the
  // next.
  const letak = bagian * (jalur.length - 1);
  // The cap matters at the very end of the line, where there would be no next point.
  const sebelum = Math.min(Math.floor(letak), jalur.length - 2);
  const [dari, ke] = [jalur[sebelum]!, jalur[sebelum + 1]!];
  // The random part moves each coordinate by at most 0.0002 degrees.
  const antara = (sumbu: 0 | 1) =>
    Number((dari[sumbu] + (ke[sumbu] - dari[sumbu]) * (letak - sebelum) + (random.next() - 0.5) * 0.0004).toFixed(6));
  return [antara(0), antara(1)];
}
