/*
 * Turns what a user may do with a session into a menu, and the chosen entry into a sheet. The
 * parent owns `lembar`, the name of the open sheet, so opening and closing are requests to it and
 * one sheet at most is named at a time. When a sheet is done, it reports to the handlers of
 * `useSesudahKelola`. They drop the stored copy of the detail, then either have the data read
 * again or tell the user that the change still waits on the phone.
 */
import { useQueryClient } from '@tanstack/react-query';
import Ban from 'lucide-react-native/icons/ban';
import CircleCheck from 'lucide-react-native/icons/circle-check';
import Pencil from 'lucide-react-native/icons/pencil';
import Play from 'lucide-react-native/icons/play';
import Trash2 from 'lucide-react-native/icons/trash-2';

import { MoreMenu, type MoreMenuItem } from '@/components/detail/MoreMenu';
import { tanyakanBilaKurang } from '@/shared/auth/tanya-password';
import { useTerhubung } from '@/shared/network/net';
import { showDialog } from '@/shared/ui/dialog/dialog';
import { setelahSheetTertutup } from '@/shared/ui/sheet/antrean-sheet';

import { hitunganKelola, temuanTerbuka } from '../../aturan/tampilan';
import type { TawaranSesi } from '../../aturan/tawaran';
import { buangSalinanDetailSesi, segarkanSetelahKelola } from '../../data/detail';
import { QK_INSPEKSI } from '../../data/kunci';
import type { HasilKelola } from '../../kirim/kelola';
import type { DetailSesiServer } from '../../rekaman-server';
import { LembarBatalSesi } from '../kelola/LembarBatalSesi';
import { LembarHapusPermanenSesi } from '../kelola/LembarHapusPermanenSesi';
import { LembarHapusSesi } from '../kelola/LembarHapusSesi';
import { LembarPulihkanSesi } from '../kelola/LembarPulihkanSesi';
import { LembarStatusSesiLain } from '../kelola/LembarStatusSesiLain';
import { LembarUbahSesi } from '../kelola/LembarUbahSesi';

/** The sheet that is open over a session. */
export type LembarSesi = 'menu' | 'ubah' | 'lanjut' | 'selesai' | 'batal' | 'hapus' | 'hapusPermanen' | 'pulihkan';

/**
 * The order here is the order in the menu. `tawaran` names the permission and `lembar` the sheet,
 * and the two can differ: `bukaLagi` opens "lanjut". No entry leads to "pulihkan", so that sheet
 * opens when the parent sets it itself.
 */
const BUTIR: readonly (Omit<MoreMenuItem, 'onPress'> & { tawaran: keyof TawaranSesi; lembar: LembarSesi })[] = [
  { tawaran: 'ubah', lembar: 'ubah', label: 'Ubah', keterangan: 'Ubah tujuan & catatan sesi', Icon: Pencil },
  {
    tawaran: 'bukaLagi',
    lembar: 'lanjut',
    label: 'Buka lagi',
    keterangan: 'Buka lagi sesi petugas ini — alasan wajib',
    Icon: Play,
  },
  {
    tawaran: 'selesaikan',
    lembar: 'selesai',
    label: 'Selesaikan',
    keterangan: 'Tutup sesi petugas ini — alasan wajib',
    Icon: CircleCheck,
  },
  {
    tawaran: 'batal',
    lembar: 'batal',
    label: 'Batalkan sesi',
    keterangan: 'Sesi tidak dihitung lagi',
    Icon: Ban,
    nada: 'bahaya',
  },
  {
    tawaran: 'hapus',
    lembar: 'hapus',
    label: 'Hapus sesi',
    keterangan: 'Sesi tanpa hasil',
    Icon: Trash2,
    nada: 'bahaya',
  },
  {
    tawaran: 'hapusPermanen',
    lembar: 'hapusPermanen',
    label: 'Hapus permanen',
    keterangan: 'Tidak bisa dikembalikan',
    Icon: Trash2,
    nada: 'bahaya',
  },
];

/**
 * Takes the place of the usual explanation when the session is the user's own, as that one speaks
 * of an officer's session and a required reason.
 */
const SELESAIKAN_SENDIRI = 'Tutup sesi ini supaya patroli di HP ini bisa terkirim';

/** Whether the manage menu has anything to offer. */
export const adaMenu = (tawaran: TawaranSesi): boolean => BUTIR.some((butir) => tawaran[butir.tawaran]);

/** What follows a change that waits on this phone. Where only the user's password is missing, that is asked for. */
const kabarTersimpan = () =>
  `Tersimpan — terkirim ke server ${tanyakanBilaKurang() ? 'setelah Anda memasukkan password' : 'saat ada sinyal'}.`;

interface KelolaSesiProps {
  sesiId: string;
  sesi: DetailSesiServer;
  milikSendiri: boolean;
  /**
   * Also carries `perluAlasan`, which is no entry of the menu but goes to the sheets for changing
   * and for the status.
   */
  tawaran: TawaranSesi;
  lembar: LembarSesi | null;
  onLembar: (lembar: LembarSesi | null) => void;
  /** The session is gone, and its screen has to go too. */
  onHilang: () => void;
  onSegarkan: () => void;
}

/** What follows each change of a session: what is shown at once, what is read again, and what the user is told. */
function useSesudahKelola({ sesiId, onHilang, onSegarkan }: KelolaSesiProps) {
  const client = useQueryClient();

  // The stored copy is dropped whatever the outcome, since it predates the change. After "applied"
  // the data is read again without a dialog; any other outcome shows `judul` with the news that
  // the change is waiting.
  function selesai(outcome: HasilKelola, judul: string): void {
    buangSalinanDetailSesi(client, sesiId);
    if (outcome === 'applied') segarkanSetelahKelola(client, sesiId);
    else showDialog(judul, kabarTersimpan());
  }
  // Cancelling is treated as queued whatever happens to it later, so the user gets the dialog
  // about waiting. The screen is asked to refresh after the old copy has been dropped.
  function dibatalkan(): void {
    selesai('queued', 'Sesi dibatalkan');
    onSegarkan();
  }
  // The screen is sent away before its query is removed. A screen that still watched the query
  // could create it anew at its next render and ask for a session that is gone.
  function dihapus(outcome: HasilKelola): void {
    onHilang();
    client.removeQueries({ queryKey: QK_INSPEKSI.detail(sesiId) });
    selesai(outcome, 'Sesi dihapus');
  }
  return { selesai, dibatalkan, dihapus };
}

/** The manage menu of a session, and the sheets behind it. */
export function KelolaSesi(props: KelolaSesiProps) {
  const { sesiId, sesi, milikSendiri, tawaran, lembar, onLembar } = props;
  const { inspeksi } = sesi;
  const online = useTerhubung();
  const sesudah = useSesudahKelola(props);
  const { jumlahHasil, jumlahTemuanOpen } = hitunganKelola(sesi);
  // What the sheets have in common. Closing any of them, or the menu, sets `lembar` to null.
  const dasar = { sesiId, kode: inspeksi.idLaporan, onClose: () => onLembar(null) };
  // `tawaran` and `lembar` are taken out, so that the menu receives just its own fields. The
  // replaced explanation has to come after `...satu` to win; when the condition is false, the
  // spread adds nothing.
  const butir = BUTIR.filter((satu) => tawaran[satu.tawaran]).map(({ tawaran: _, lembar: berikut, ...satu }) => ({
    ...satu,
    ...(milikSendiri && berikut === 'selesai' && { keterangan: SELESAIKAN_SENDIRI }),
    // The menu closes first, and the next sheet is named once that has finished. Setting `lembar`
    // straight to the next name would close one and open the other in the same render.
    onPress() {
      onLembar(null);
      setelahSheetTertutup(() => onLembar(berikut));
    },
  }));
  // One sheet serves both reopening and finishing, and a null `aksi` means neither. Its title is
  // chosen from `lembar`, so it has to report while `lembar` still names the action. Deleting for
  // good passes "applied" itself and thus never leads to the dialog about waiting.
  return (
    <>
      <MoreMenu visible={lembar === 'menu'} butir={butir} onClose={dasar.onClose} />
      <LembarUbahSesi
        {...dasar}
        visible={lembar === 'ubah'}
        awal={inspeksi}
        wilayah={inspeksi}
        perluAlasan={tawaran.perluAlasan}
        onSelesai={(outcome) => sesudah.selesai(outcome, 'Sesi diubah')}
      />
      <LembarStatusSesiLain
        {...dasar}
        pemilik={inspeksi.createdByName}
        milikSendiri={milikSendiri}
        perluAlasan={tawaran.perluAlasan}
        aksi={lembar === 'lanjut' || lembar === 'selesai' ? lembar : null}
        onSelesai={(outcome) =>
          sesudah.selesai(outcome, lembar === 'lanjut' ? 'Sesi dibuka lagi' : 'Sesi diselesaikan')
        }
      />
      <LembarBatalSesi
        {...dasar}
        visible={lembar === 'batal'}
        jumlahTemuanOpen={jumlahTemuanOpen}
        temuan={temuanTerbuka(sesi)}
        onSelesai={sesudah.dibatalkan}
      />
      <LembarHapusSesi
        {...dasar}
        visible={lembar === 'hapus'}
        petugasLain={!milikSendiri}
        onSelesai={sesudah.dihapus}
      />
      <LembarHapusPermanenSesi
        {...dasar}
        visible={lembar === 'hapusPermanen'}
        jumlahHasil={jumlahHasil}
        online={online}
        onSelesai={() => sesudah.dihapus('applied')}
      />
      <LembarPulihkanSesi
        {...dasar}
        visible={lembar === 'pulihkan'}
        onSelesai={(outcome) => sesudah.selesai(outcome, 'Sesi dipulihkan')}
      />
    </>
  );
}
