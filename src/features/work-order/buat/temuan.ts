import type { ItemTugas } from '../tugas/item';

/** A finding for which its own screen makes a work order. */
export interface TemuanUntukWo {
  id: string;
  /** Its code, or its id while it has none. */
  kode: string;
  /** It was found on a substation. */
  gardu: boolean;
  ulpKey: string | null;
  ulp: string | null;
  /** Where it is, in words. */
  lokasi: string;
  kelompok: 'VEGETASI' | 'NON_VEGETASI';
}

export interface BuatWorkOrderSheetProps {
  visible: boolean;
  /** One finding, from its own screen. */
  temuan?: TemuanUntukWo;
  /** For its note: see `saranCatatanDariTemuan`. */
  saranCatatan?: readonly string[];
  /** Several open findings, from the task box. */
  daftar?: readonly ItemTugas[];
  /** The user has dismissed the sheet. */
  onClose: () => void;
  /**
   * At least one work order was made. `teks` is its code, or for several the title of the summary. With `sudahDiberiTahu`
   * the sheet has shown a warning itself, such as that nobody receives the work: then say nothing more.
   */
  onSelesai: (teks: string, hasil: { sudahDiberiTahu: boolean }) => void;
}
