import { hitunganKelola, type SumberDetail, type TampilanSesi } from './tampilan';
import {
  aksiKelolaSesiHp,
  bisaDilanjutkan,
  hakHapusPermanenSesiHp,
  hakKelolaSesiHp,
  hakPulihkanSesiHp,
  kuasaSesiLainHp,
  perluAlasanKelolaHp,
} from './hak';
import type { SlotSesi } from './sesi';

interface KeadaanTawaran extends SumberDetail {
  sesi: TampilanSesi | null;
  /** The shown copy was kept for times without a signal. */
  dariSalinan: boolean;
  user: { id: string; role: string | null | undefined } | null;
  aktifTier: SlotSesi;
  /** Today in WITA. */
  hariIni: string;
}

const TANPA_TAWARAN = {
  koreksi: false,
  perluAlasan: false,
  ubah: false,
  hapus: false,
  batal: false,
  pulihkan: false,
  hapusPermanen: false,
  /** In the place of the session's own officer. */
  tambahHasil: false,
  bukaLagi: false,
  selesaikan: false,
  /** The user's own session may run on here. */
  lanjutkan: false,
};

/** What the screen of a session offers to its user. */
export type TawaranSesi = typeof TANPA_TAWARAN;

/** A copy that was kept for times without a signal is only for reading. */
export function tawaranSesi(keadaan: KeadaanTawaran): TawaranSesi {
  const { sesi, server, lokal, dariSalinan, user, aktifTier, hariIni } = keadaan;
  if (!sesi || dariSalinan) return TANPA_TAWARAN;
  const { status, tanggal } = sesi;
  const role = user?.role;
  const pemilik = server ? server.inspeksi.createdBy : lokal?.userId;
  const milikSendiri = !!user?.id && pemilik === user.id;
  const hak = hakKelolaSesiHp({ status, milikSendiri, role });
  const { jumlahHasil, temuanBerjalan } = hitunganKelola(keadaan);
  const dilanjutkanAt = server?.inspeksi.dilanjutkanAt ?? lokal?.dilanjutkanAt;
  const sumber = server ? server.inspeksi.sumber : lokal?.sumber;
  const objek = server?.inspeksi.objek;
  const lain = server
    ? kuasaSesiLainHp({ hak, milikSendiri, status, tanggalInspeksi: tanggal, sumber, objek, hariIni })
    : { tambahHasil: false, lanjut: false, selesai: false };
  return {
    ...aksiKelolaSesiHp({ hak, jumlahHasil, temuanBerjalan, role, status }),
    koreksi: hak !== null,
    perluAlasan: hak !== null && perluAlasanKelolaHp({ tanggal, hariIni, milikSendiri, dilanjutkanAt }),
    pulihkan: hakPulihkanSesiHp({ status, role }),
    hapusPermanen: hakHapusPermanenSesiHp({ status, role, milikSendiri }),
    tambahHasil: lain.tambahHasil,
    bukaLagi: lain.lanjut,
    selesaikan: lain.selesai,
    lanjutkan:
      milikSendiri &&
      aktifTier[sesi.tier] === null &&
      bisaDilanjutkan({ status, tanggalInspeksi: tanggal, sumber }, hariIni),
  };
}
