import { v7 as uuidv7 } from 'uuid';

import { log } from '@/shared/monitoring/log';
import { requireUserId, type MutationInput } from '@/shared/mutation-queue/queue/enqueue';
import { nowIsoUtc, todayWita } from '@/shared/util/wita';

import { catatanRapi, mutasiSesi } from '../aturan/mutasi';
import { arsipkanAktif, cariSesi, cariSesiAktif, setAktif } from '../aturan/sesi';
import { rapikanTujuan, type TujuanSesiTerencana } from '../aturan/tujuan-terencana';
import { rapikanAlat } from '../aturan/ukur';
import { useSesiInspeksi } from '../data/sesi';
import { tierSesi, type SesiInspeksi, type Tier } from '../rekaman';
import { ikutiHari } from './gabung';
import { gantikanUbahan } from './gantikan-ubahan';
import { ubahSesi } from './kelola';
import { simpanTindakan } from './simpan';

const SUDAH_BERAKHIR =
  'Sesi ini sudah diakhiri dengan catatan lain, jadi catatan Anda belum tersimpan. Tambahkan lewat "Ubah" di rincian sesinya.';

export interface SesiBaru extends TujuanSesiTerencana {
  userId: string;
  up3: string;
  ulp: string;
  tier: Tier;
  /** The instruments that are taken along on tier 2. */
  alat: readonly string[];
}

/** The change that makes a session at the server. */
export function mutasiMulai(sesi: SesiInspeksi): MutationInput {
  const { id, up3, ulp, tanggalInspeksi, mulaiAt, penyulangTujuan, zonaTujuan, segmenTujuan, sumber = 'HP' } = sesi;
  const tujuan = { penyulangTujuan, zonaTujuan, segmenTujuan };
  const alat = tierSesi(sesi) === 2 && { tier: 2, alat: sesi.alat ?? [] };
  const inspeksi = { id, up3, ulp, tanggalInspeksi, mulaiAt, ...tujuan, sumber, ...alat };
  return mutasiSesi('inspeksi_rutin.mulai', id, { inspeksi });
}

/** Begins a patrol. It needs no signal: the server hears of it when there is one. */
export async function mulaiSesi(isian: SesiBaru): Promise<SesiInspeksi> {
  const { userId, up3, ulp } = isian;
  const tier: Tier = isian.tier === 2 ? 2 : 1;
  const alat = tier === 2 ? rapikanAlat(isian.alat) : [];
  await ikutiHari();
  const sesi = await simpanTindakan(userId, (sesiHp) => {
    if (sesiHp.aktifTier[tier]) {
      throw new Error(
        `Masih ada sesi Inspeksi Tier ${tier} yang berjalan — selesaikan atau batalkan dulu sebelum memulai sesi baru.`,
      );
    }
    if (tier === 2 && alat.length === 0) {
      throw new Error('Pilih alat yang dibawa: Thermovision dan/atau Partial Discharge.');
    }
    const baru: SesiInspeksi = {
      id: uuidv7(),
      up3,
      ulp,
      tanggalInspeksi: todayWita(),
      mulaiAt: nowIsoUtc(),
      ...rapikanTujuan(isian),
      userId,
      idLaporan: null,
      status: 'AKTIF',
      selesaiAt: null,
      catatan: null,
      hasil: [],
      tier,
      alat,
    };
    return {
      async tulis({ antre }) {
        await antre(mutasiMulai(baru));
        return { sesi: setAktif(sesiHp, baru), hasil: baru };
      },
    };
  });
  log.info('[inspeksi-rutin] sesi dimulai', { id: sesi.id, tier });
  return sesi;
}

/** Ends a patrol. Returns it as it was archived, or null when it no longer ran. */
export async function selesaiSesi(sesiId: string, catatan?: string | null): Promise<SesiInspeksi | null> {
  const isi = { selesaiAt: nowIsoUtc(), catatan: catatanRapi(catatan) };
  const userId = requireUserId();
  const sesi = await simpanTindakan(userId, (sesiHp) => ({
    membuang: true,
    async tulis({ tx, antre }) {
      const lama = cariSesiAktif(sesiHp.aktifTier, sesiId);
      if (!lama) return { hasil: null };
      const menggantikan = await gantikanUbahan(tx, { userId, sesiId, isi: { catatan: isi.catatan } });
      const tetap = isi.catatan === catatanRapi(lama.catatan) && !menggantikan;
      await antre({
        ...mutasiSesi('inspeksi_rutin.selesai', sesiId, { inspeksiId: sesiId, ...isi }),
        // A leader may have written another note since.
        ...(tetap && { seen: { tetap: ['catatan'] } }),
      });
      const sesudah = arsipkanAktif(sesiHp, sesiId, { status: 'SELESAI', ...isi });
      return { sesi: sesudah, hasil: sesudah.riwayat[0]! };
    },
  }));
  if (sesi) log.info('[inspeksi-rutin] sesi selesai', { id: sesiId, hasil: sesi.hasil.length });
  return sesi;
}

interface CatatanAkhir {
  /** As it was typed. */
  catatan: string;
  /** The note as the officer saw it. */
  semula: string | null;
}

/**
 * Ends a patrol from its sheet. While that was open, a leader may have ended the patrol, or its days. The officer's note is then
 * added to it, unless somebody else has written another one.
 */
export async function akhiriSesi(sesiId: string, { catatan, semula }: CatatanAkhir): Promise<void> {
  const [ditulis, dilihat] = [catatan, semula].map(catatanRapi);
  if ((await selesaiSesi(sesiId, ditulis)) || ditulis === dilihat) return;
  const kini = catatanRapi(cariSesi(useSesiInspeksi.getState(), sesiId)?.catatan);
  if (kini !== dilihat) throw new Error(SUDAH_BERAKHIR);
  await ubahSesi({ sesiId, isi: { catatan: ditulis } });
}
