import type { Laporan } from '@/shared/laporan/rekaman';
import { KotakPesan } from '@/shared/ui/KotakPesan';
import { gabungTeks } from '@/shared/util/teks';
import { tulisTanggal } from '@/shared/util/wita';

import { besar } from '../tugas/status';

interface Props {
  /** The status of the work order or the finding that the form answers. */
  status: string | null | undefined;
  /** Its reports, as far as they are known. */
  laporan: readonly Pick<Laporan, 'status' | 'createdByName' | 'tanggal'>[];
  /** Why a work order was cancelled. */
  alasanBatal?: string | null;
  /** Why a colleague has refused it. */
  alasanTolak?: string | null;
}

const BERHENTI = new Map([
  ['CANCELLED', 'Sudah dibatalkan'],
  ['DITOLAK', 'Sudah ditolak petugas'],
]);
const DIAJUKAN = ['PENDING', 'REJECT', 'REVISION'];
const LANJUT = 'Lanjutkan hanya kalau masih ada yang perlu dikerjakan.';

/**
 * Tells on the form of a new report that this work was cancelled or refused, or that somebody has reported it already. There may be
 * more to do, so the user can go on.
 */
export function KabarDilaporkan({ status, laporan, alasanBatal, alasanTolak }: Props) {
  const berhenti = BERHENTI.get(besar(status));
  if (berhenti) {
    return (
      <KotakPesan nada="pending" judul={berhenti} pesan={gabungTeks(' · ', [alasanBatal ?? alasanTolak, LANJUT])} />
    );
  }
  // An approved report counts only while it keeps the work closed: a tree may have grown again since.
  const dilaporkan = [...DIAJUKAN, ...(besar(status) === 'CLOSED' ? ['CLOSED'] : [])];
  const terakhir = laporan.filter((satu) => dilaporkan.includes(besar(satu.status))).at(-1);
  if (!terakhir && !dilaporkan.includes(besar(status))) return null;
  const oleh = terakhir?.createdByName && `oleh ${terakhir.createdByName}`;
  return (
    <KotakPesan
      nada="pending"
      judul={gabungTeks(', ', [gabungTeks(' ', ['Sudah dilaporkan', oleh]), tulisTanggal(terakhir?.tanggal ?? '')])}
      pesan={LANJUT}
    />
  );
}
