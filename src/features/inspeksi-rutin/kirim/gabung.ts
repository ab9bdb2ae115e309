import { log } from '@/shared/monitoring/log';
import { getPatrolRows } from '@/shared/mutation-queue/queue/patroli';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { gabungTeks } from '@/shared/util/teks';
import { formatTanggalLengkap, todayWita } from '@/shared/util/wita';

import type { PeriodeSesi } from '../api';
import { hariAkhirSesiHp } from '../aturan/hak';
import { hapusDitolak, patroliKini, segarkanSesi, type JawabanServer } from '../aturan/patroli';
import {
  aktifkanLagi,
  arsipkanAktif,
  cariSesi,
  cariSesiAktif,
  daftarSesiAktif,
  hapusLokal,
  ubahAktif,
  type SesiHp,
} from '../aturan/sesi';
import { bacaAntrean } from '../data/antrean';
import { useSesiInspeksi } from '../data/sesi';
import { tierSesi, type SesiInspeksi } from '../rekaman';
import { sesiDariServer, type DetailSesiServer, type KepalaSesiServer } from '../rekaman-server';
import { simpanTindakan } from './simpan';

/** Tells an officer that his running patrol was ended elsewhere: its screen closes, and he may be in the middle of it. */
function kabarkanDitutup({ tier, tanggalInspeksi, status, alasanBatal }: KepalaSesiServer): void {
  const patroli = `Patroli ${formatTanggalLengkap(tanggalInspeksi)}`;
  if (status === 'SELESAI') {
    // "Mungkin": the server may also have refused to let it run again.
    const sebab = `${patroli} sudah diakhiri, mungkin oleh TL atau dari HP lain.`;
    // Whoever left the form of a result to open the patrol again would lose what he has entered.
    const lanjut =
      'Sesinya masih bisa dibuka lagi. Kalau sedang mengisi hasil, jangan tutup formnya: simpan saja, lalu ketuk “Buka lagi sesi”.';
    showDialog(`Patroli Tier ${tier} sudah berakhir`, `${sebab} ${lanjut}`);
  } else if (status === 'DIBATALKAN') {
    const pesan = `${patroli} sudah dibatalkan orang lain, atau dari HP lain`;
    showDialog(`Patroli Tier ${tier} dibatalkan`, gabungTeks(': ', [pesan, alasanBatal]));
  }
}

/** Brings a running session up to date with the server's answer, and archives one that the server has ended. */
export async function gabungDariServer(jawaban: JawabanServer<DetailSesiServer>): Promise<void> {
  const { id } = jawaban.isi.inspeksi;
  const { userId, aktifTier } = useSesiInspeksi.getState();
  if (!userId || !cariSesiAktif(aktifTier, id)) return;
  const ditutup = await simpanTindakan(userId, async (sesiHp) => {
    const lokal = cariSesiAktif(sesiHp.aktifTier, id);
    const antrean = await bacaAntrean(userId);
    const kini = patroliKini({ jawaban, segar: true, lokal, antrean });
    if (!lokal || !kini) return { tulis: () => Promise.resolve({ hasil: null }) };
    const digabung = ubahAktif(sesiHp, id, (sesi) => segarkanSesi(sesi, kini, hapusDitolak(antrean)));
    const { status, selesaiAt } = kini.inspeksi;
    const berjalan = status === 'AKTIF';
    const sesi = berjalan ? digabung : arsipkanAktif(digabung, id, { status, selesaiAt });
    return { tulis: () => Promise.resolve({ sesi, hasil: berjalan ? null : kini.inspeksi }) };
  });
  if (!ditutup) return;
  log.info('[inspeksi-rutin] sesi sudah ditutup di server', { id, status: ditutup.status });
  kabarkanDitutup(ditutup);
}

/**
 * Takes the ended sessions off this phone that the server's list of their days lacks: a leader has deleted them. As long as the
 * outbox knows of a session, the list may be from before it arrived.
 */
export async function lepasYangTerhapus(
  userId: string,
  daftar: readonly { id: string }[],
  { dari = '', sampai }: PeriodeSesi,
): Promise<void> {
  const ada = new Set(daftar.map(({ id }) => id));
  const hilang = ({ id, tanggalInspeksi: hari }: SesiInspeksi) =>
    !ada.has(id) && hari >= dari && (sampai === undefined || hari <= sampai);
  if (!useSesiInspeksi.getState().riwayat.some(hilang)) return;
  await simpanTindakan(userId, async (sesiHp) => {
    let sesi = sesiHp;
    for (const { id, hasil } of sesiHp.riwayat.filter(hilang)) {
      const baris = await getPatrolRows(userId, [id, ...hasil.map((satu) => satu.id)]);
      if (baris.length === 0) sesi = hapusLokal(sesi, id);
    }
    return { tulis: () => Promise.resolve({ sesi, hasil: undefined }) };
  });
}

/**
 * Whether a session's days are over. They may also lie ahead, when it began by a clock that was: the server has it running, and
 * takes no other patrol beside it.
 */
const sudahLewat = (sesi: Pick<SesiInspeksi, 'tanggalInspeksi' | 'dilanjutkanAt'>) =>
  hariAkhirSesiHp(sesi) < todayWita();

/** Lets a session run here that the server still has running. Returns null when it isn't taken. */
export async function lanjutkanDariServer(
  userId: string,
  jawaban: JawabanServer<DetailSesiServer>,
): Promise<SesiInspeksi | null> {
  const { id, status, tier, tanggalInspeksi, dilanjutkanAt } = jawaban.isi.inspeksi;
  const terbuka = status === 'AKTIF' && !sudahLewat({ tanggalInspeksi, dilanjutkanAt });
  if (!terbuka || useSesiInspeksi.getState().userId !== userId) return null;
  const sesi = await simpanTindakan(userId, async (sesiHp) => {
    const lokal = cariSesi(sesiHp, id);
    const kini = patroliKini({ jawaban, segar: true, lokal, antrean: await bacaAntrean(userId) });
    // The officer may have ended it since, which is still on its way.
    const baru = sesiHp.aktifTier[tier] === null && kini?.inspeksi.status === 'AKTIF' && sesiDariServer(kini, userId);
    return { tulis: () => Promise.resolve(baru ? { sesi: aktifkanLagi(sesiHp, baru), hasil: baru } : { hasil: null }) };
  });
  if (sesi) log.info('[inspeksi-rutin] sesi dilanjutkan dari server', { id });
  return sesi;
}

const sesiBasi = ({ aktifTier }: SesiHp) => daftarSesiAktif(aktifTier).filter(sudahLewat);

/** Closes, on this phone alone, the running sessions whose days are over. Returns them as they were archived. */
export async function tutupSesiBasi(): Promise<SesiInspeksi[]> {
  const { userId, ...kini } = useSesiInspeksi.getState();
  if (!userId || sesiBasi(kini).length === 0) return [];
  const ditutup = await simpanTindakan(userId, (sesiHp) => {
    const basi = sesiBasi(sesiHp).map(({ id }) => id);
    const tutup = (lama: SesiHp, id: string) =>
      arsipkanAktif(lama, id, { status: 'DITUTUP_OTOMATIS', selesaiAt: null, lewatHari: true });
    const sesi = basi.reduce(tutup, sesiHp);
    const hasil = sesi.riwayat.filter(({ id }) => basi.includes(id));
    return { tulis: () => Promise.resolve({ sesi, hasil }) };
  });
  for (const sesi of ditutup) {
    log.info('[inspeksi-rutin] sesi hari lalu ditutup lokal', { id: sesi.id, tier: tierSesi(sesi) });
  }
  return ditutup;
}

const terlaluDini = ({ riwayat }: SesiHp) =>
  riwayat.filter((sesi) => sesi.lewatHari && sesi.status === 'DITUTUP_OTOMATIS' && !sudahLewat(sesi));

/**
 * Lets those sessions run, on this phone alone, whose days aren't over. One that was closed while the clock stood ahead still runs
 * at the server, which takes no other patrol beside it.
 */
export async function ikutiHari(): Promise<void> {
  await tutupSesiBasi();
  const { userId, ...kini } = useSesiInspeksi.getState();
  if (!userId || terlaluDini(kini).every((sesi) => kini.aktifTier[tierSesi(sesi)])) return;
  await simpanTindakan(userId, (sesiHp) => {
    const buka = (lama: SesiHp, sesi: SesiInspeksi): SesiHp =>
      lama.aktifTier[tierSesi(sesi)] ? lama : aktifkanLagi(lama, { ...sesi, status: 'AKTIF', lewatHari: false });
    const sesi = terlaluDini(sesiHp).reduce(buka, sesiHp);
    return { tulis: () => Promise.resolve({ sesi, hasil: undefined }) };
  });
}
