import { type Role } from '../../../accounts/roles';
import { type Seed } from '../../../core/state';
import { fixedId } from '../../../demo/ids';
import { createRandom } from '../../../demo/random';
import { iso, saatKerja, tanggalWita } from '../../../demo/waktu';
import { DAFTAR_ULP } from '../../../demo/wilayah';
import { fotoDemo } from '../../foto/demo/adegan';
import { type Gardu } from '../../gardu/gardu';
import { type KeluargaLaporan } from '../keluarga';
import { type Laporan } from '../laporan';
import { type Petugas } from '../riwayat';
import { nomorLaporan } from '../tulis';
import { padaPutaran } from './bahan';
import { bacaan, type Beban, kolomUkur } from './beban';
import { jalankanRiwayat } from './riwayat';

/** Beyond the numbers that new reports get. */
const NOMOR_AWAL = 9000;
const BANYAK_GARDU = 56;

interface Keluhan extends Beban {
  waktu: 'Siang' | 'Malam';
  /** How long ago it was measured. */
  hari: number;
}

const SEHAT = { beban: 0.55, timpang: 0.05, fn: 221 };

/** In turn: out of balance by day and by night, overloaded, out of balance again, and at the far end of a line. */
function keluhan(ke: number): Keluhan[] {
  const parah = (ke % 3) * 0.05;
  const hari = 4 + (ke % 50);
  const siang = { ...SEHAT, waktu: 'Siang', hari } as const;
  if (ke % 2 === 0) {
    const timpang = 0.32 + parah;
    return [
      { ...siang, timpang },
      { ...siang, waktu: 'Malam', hari: hari - 1, timpang: timpang + 0.02 },
    ];
  }
  return [ke % 4 === 1 ? { ...siang, beban: 1.03 + parah * 2 } : { ...siang, waktu: 'Malam', fn: 197 - (ke % 3) * 5 }];
}

const pelaku = ({ by, byName, byEmail, byRole }: Laporan['workflowHistory'][number]): Petugas => ({
  id: by,
  name: byName,
  email: byEmail,
  role: byRole as Role,
});

/** The last round, by day and by night, to the substations that nobody else has measured. All was in order. */
function putaranTerakhir({ state }: Seed, sudah: ReadonlySet<unknown>): [Gardu, Keluhan][] {
  const diUlp = [...state.gardu.values()].filter(({ ulp }) => ulp === DAFTAR_ULP[0]!.ulp);
  return padaPutaran(diUlp, sudah).flatMap((gardu, ke) =>
    (['Siang', 'Malam'] as const).map((waktu): [Gardu, Keluhan] => [
      gardu,
      { ...SEHAT, waktu, hari: 35 + (ke % 130), beban: 0.35 + (ke % 8) * 0.05 },
    ]),
  );
}

/**
 * Approved measurements of substations that call for work, and those of the last round. They are copies of another one, with
 * figures of their own.
 */
export function pengukuranTambahan(
  seed: Seed,
  { lainnya, contoh, keluarga }: { lainnya: readonly Laporan[]; contoh: Laporan; keluarga: KeluargaLaporan },
): Laporan[] {
  const { state, startedAt } = seed;
  const diUp3 = [...state.gardu.values()].filter(({ up3, fasa }) => up3 === DAFTAR_ULP[0]!.up3 && fasa === 3);
  // The third has a work order for balancing, and was measured before and after that was made.
  const langkah = Math.max(1, Math.floor(diUp3.length / BANYAK_GARDU));
  const dipilih = diUp3.filter((_, ke) => ke % langkah === 0).slice(1, BANYAK_GARDU);
  const berWo = diUp3.filter(({ ulp }) => ulp === DAFTAR_ULP[0]!.ulp)[2];
  const timpang = { ...SEHAT, waktu: 'Siang', timpang: 0.4 } as const;
  const bermasalah: [Gardu, Keluhan][] = [
    ...(berWo
      ? [20, 1].map((hari): [Gardu, Keluhan] => [berWo, { ...timpang, hari, timpang: hari > 1 ? 0.4 : 0.1 }])
      : []),
    ...dipilih.flatMap((gardu, ke) => keluhan(ke).map((satu): [Gardu, Keluhan] => [gardu, satu])),
  ];

  const sudah = new Set([...lainnya.map(({ asetGarduId }) => asetGarduId), ...bermasalah.map(([{ id }]) => id)]);
  const semua = [...bermasalah, ...putaranTerakhir(seed, sudah)];

  const random = createRandom(83);
  const [pembuat, pemimpin] = [contoh.workflowHistory[0]!, contoh.workflowHistory.at(-1)!].map(pelaku) as [
    Petugas,
    Petugas,
  ];
  return semua.map(([gardu, { waktu, hari, ...keadaan }], ke) => {
    const saat = saatKerja(startedAt, hari, 0.5);
    const idLaporan = nomorLaporan(keluarga, gardu.ulp, NOMOR_AWAL + ke);
    const { up3, ulp, up3Key, ulpKey, subUlp, penyulang, zona, segmen, latitude, longitude } = gardu;
    const laporan: Laporan = {
      ...contoh,
      up3,
      ulp,
      up3Key,
      ulpKey,
      subUlp,
      penyulang,
      zona,
      segmen,
      latitude,
      longitude,
      id: fixedId('laporan', 'bermasalah', String(ke)),
      idLaporan,
      tanggal: tanggalWita(saat),
      asetGarduId: gardu.id,
      kodeGardu: gardu.kodeGardu,
      namaGardu: gardu.alamat,
      garduSnapshot: gardu,
      workOrderId: null,
      mode: 'INDUK',
      jurusan: [],
      data: { waktu },
      ...kolomUkur(bacaan(gardu, keadaan), '', (adegan, nomor) => fotoDemo(idLaporan, adegan, nomor)),
      keterangan: null,
      status: 'DRAFT',
      createdAt: iso(saat),
      updatedAt: '',
      workflowHistory: [],
    };
    keluarga.lengkapi?.(laporan);
    jalankanRiwayat(laporan, { status: 'CLOSED', sekarang: startedAt, pembuat, pemimpin, random });
    return laporan;
  });
}
