import { listRecordsAwaitingFotos } from '@/shared/foto-queue/queue/daftar';
import { log } from '@/shared/monitoring/log';
import { requireUserId } from '@/shared/mutation-queue/queue/enqueue';
import { getPatrolRows } from '@/shared/mutation-queue/queue/patroli';
import { todayWita } from '@/shared/util/wita';

import {
  ambilAlih,
  belumDiketahui,
  ditutupServer,
  gabungSesi,
  type IsiAntrean,
  type JawabanServer,
} from '../aturan/gabung';
import { dalamMasaSesiHp, hariAkhirSesiHp } from '../aturan/hak';
import { aktifkanLagi, arsipkanAktif, cariSesiAktif, daftarSesiAktif, ubahAktif, type SesiHp } from '../aturan/sesi';
import { useSesiInspeksi } from '../data/sesi';
import { tierSesi, type SesiInspeksi } from '../rekaman';
import type { DetailSesiServer } from '../rekaman-server';
import { JENIS_FOTO } from './foto';
import { simpanTindakan } from './simpan';

async function bacaAntrean(userId: string): Promise<IsiAntrean> {
  const baris = await getPatrolRows(userId);
  return { baris, fotoUtama: await listRecordsAwaitingFotos(JENIS_FOTO, userId, { group: 'foto' }) };
}

/** Asks the server, and notes what was on its way to it before. */
export async function tanyaServer<Isi>(tanya: () => Promise<Isi>): Promise<JawabanServer<Isi>> {
  const sebelum = await bacaAntrean(requireUserId());
  return { isi: await tanya(), sebelum };
}

/** Brings the server's copy of a running session into the phone's, and archives a session that the server has ended. */
export async function gabungDariServer({ isi: detail, sebelum }: JawabanServer<DetailSesiServer>): Promise<void> {
  const { inspeksi } = detail;
  const { userId, aktifTier } = useSesiInspeksi.getState();
  if (!userId || !cariSesiAktif(aktifTier, inspeksi.id)) return;
  const ditutup = await simpanTindakan(userId, async (sesiHp) => {
    const tahu = belumDiketahui(sebelum, await bacaAntrean(userId));
    const digabung = ubahAktif(sesiHp, inspeksi.id, (sesi) => gabungSesi(sesi, detail, tahu));
    const berjalan = cariSesiAktif(digabung.aktifTier, inspeksi.id);
    const ditutup = berjalan !== null && ditutupServer(detail, tahu);
    const { status, selesaiAt, catatan } = inspeksi;
    const sesi = ditutup
      ? arsipkanAktif(digabung, inspeksi.id, { status, selesaiAt, catatan: catatan ?? berjalan.catatan })
      : digabung;
    return { tulis: () => Promise.resolve({ sesi, hasil: ditutup }) };
  });
  if (ditutup) log.info('[inspeksi-rutin] sesi sudah ditutup di server', { id: inspeksi.id, status: inspeksi.status });
}

/** Lets a session run here that the server still has running. Returns null when it isn't taken. */
export async function lanjutkanDariServer(
  userId: string,
  { isi: detail, sebelum }: JawabanServer<DetailSesiServer>,
): Promise<SesiInspeksi | null> {
  const { id, status, tier, tanggalInspeksi, dilanjutkanAt } = detail.inspeksi;
  const terbuka = status === 'AKTIF' && dalamMasaSesiHp({ tanggalInspeksi, dilanjutkanAt }, todayWita());
  if (!terbuka || useSesiInspeksi.getState().userId !== userId) return null;
  const sesi = await simpanTindakan(userId, async (sesiHp) => {
    const tahu = belumDiketahui(sebelum, await bacaAntrean(userId));
    // What the officer did last may still be on its way.
    const berakhir = tahu.menunggu(id, 'inspeksi_rutin.selesai', 'inspeksi_rutin.batal', 'inspeksi_rutin.hapus');
    const bebas = sesiHp.aktifTier[tier] === null && !berakhir;
    const lama = sesiHp.riwayat.find((satu) => satu.id === id) ?? null;
    const baru = bebas ? ambilAlih(detail, userId, lama, tahu) : null;
    return { tulis: () => Promise.resolve({ sesi: baru ? aktifkanLagi(sesiHp, baru) : sesiHp, hasil: baru }) };
  });
  if (sesi) log.info('[inspeksi-rutin] sesi dilanjutkan dari server', { id });
  return sesi;
}

const sesiBasi = ({ aktifTier }: SesiHp) =>
  daftarSesiAktif(aktifTier).filter((sesi) => hariAkhirSesiHp(sesi) < todayWita());

/** Closes, on this phone alone, the running sessions whose days are over. Returns them as they were archived. */
export async function tutupSesiBasi(): Promise<SesiInspeksi[]> {
  const { userId, ...kini } = useSesiInspeksi.getState();
  if (!userId || sesiBasi(kini).length === 0) return [];
  const ditutup = await simpanTindakan(userId, (sesiHp) => {
    const basi = sesiBasi(sesiHp).map(({ id }) => id);
    const tutup = (lama: SesiHp, id: string) =>
      arsipkanAktif(lama, id, { status: 'DITUTUP_OTOMATIS', selesaiAt: null });
    const sesi = basi.reduce(tutup, sesiHp);
    const hasil = sesi.riwayat.filter(({ id }) => basi.includes(id));
    return { tulis: () => Promise.resolve({ sesi, hasil }) };
  });
  for (const sesi of ditutup) {
    log.info('[inspeksi-rutin] sesi hari lalu ditutup lokal', { id: sesi.id, tier: tierSesi(sesi) });
  }
  return ditutup;
}
