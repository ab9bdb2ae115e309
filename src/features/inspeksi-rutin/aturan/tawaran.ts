import type { DetailSesiServer } from '../rekaman-server';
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
import { hitunganKelola } from './tampilan';

interface KeadaanTawaran {
  sesi: DetailSesiServer | null;
  /** The server has told of it. Otherwise only this phone knows it. */
  dariServer: boolean;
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
  /** These three are done in the place of the session's own officer, who is only offered the last one: see `menghalangi`. */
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
  const { sesi, dariServer, dariSalinan, user, aktifTier, hariIni } = keadaan;
  if (!sesi || dariSalinan) return TANPA_TAWARAN;
  const { id, status, tanggalInspeksi, createdBy, dilanjutkanAt, sumber, objek, tier } = sesi.inspeksi;
  const role = user?.role;
  const milikSendiri = !!user?.id && createdBy === user.id;
  const hak = hakKelolaSesiHp({ status, milikSendiri, role });
  const { jumlahHasil, temuanBerjalan } = hitunganKelola(sesi);
  const lain = dariServer
    ? kuasaSesiLainHp({ hak, milikSendiri, status, tanggalInspeksi, sumber, objek, hariIni })
    : { tambahHasil: false, lanjut: false, selesai: false };
  // A leader has reopened it while its officer was on the next patrol. The server takes that one only after this one has ended.
  const diHp = aktifTier[tier];
  const menghalangi = milikSendiri && dariServer && status === 'AKTIF' && diHp !== null && diHp.id !== id;
  return {
    ...aksiKelolaSesiHp({ hak, jumlahHasil, temuanBerjalan, role, status }),
    koreksi: hak !== null,
    perluAlasan:
      hak !== null && perluAlasanKelolaHp({ tanggal: tanggalInspeksi, hariIni, milikSendiri, dilanjutkanAt }),
    pulihkan: hakPulihkanSesiHp({ status, role }),
    hapusPermanen: hakHapusPermanenSesiHp({ status, role, milikSendiri }),
    tambahHasil: lain.tambahHasil,
    bukaLagi: lain.lanjut,
    selesaikan: lain.selesai || menghalangi,
    lanjutkan:
      milikSendiri && aktifTier[tier] === null && bisaDilanjutkan({ status, tanggalInspeksi, sumber }, hariIni),
  };
}
