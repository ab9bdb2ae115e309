/*
 * Shows one report with its notices, its linked finding and its contents, and opens the edit
 * dialog over it. A single detail reading feeds the page, the cards and the dialog, and the edit
 * state is built on that reading, so the button, the locked notice and the dialog agree. The
 * variant picks the API and the photos.
 */
import { BelumTerkirim } from '@/components/detail/BelumTerkirim';
import { DetailLaporan } from '@/components/laporan/detail/DetailLaporan';
import { AlasanTolak, TidakBisaDiedit } from '@/components/laporan/detail/KabarLaporan';
import { KartuInfoLaporan } from '@/components/laporan/detail/KartuInfoLaporan';
import { RAGAM_EKSEKUSI } from '@/components/laporan/detail/ragam';
import { useDetailLaporan } from '@/components/laporan/detail/use-detail-laporan';
import { useDialogEdit } from '@/components/laporan/detail/use-dialog-edit';
import { TemuanLinkCard } from '@/features/temuan/bagian/TemuanLinkCard';

import { EditEksekusi } from '../bagian/EditEksekusi';
import { IsiEksekusi } from '../bagian/IsiEksekusi';
import { fotoEksekusi } from '../foto';
import type { VarianEksekusi } from '../varian';

interface Props {
  varian: VarianEksekusi;
  id: string;
  /** The route's parameter: "edit-submit" opens the correction of a report that was sent back. */
  buka?: string;
}

/** One ROW or P0 report, and all that can be done with it. */
export function EksekusiRowDetailScreen({ varian, id, buka }: Props) {
  const detail = useDetailLaporan(varian.api, id);
  // Needs the reading as well as the route's parameter, since a link may ask for the dialog before
  // the report is there.
  const edit = useDialogEdit(detail, buka);
  // The dialog stands beside DetailLaporan and is mounted only while a mode is set and the report
  // has been read. Its key is the report's id, so moving to another report mounts a new dialog and
  // what was typed for the first isn't carried over.
  return (
    <>
      <DetailLaporan
        detail={detail}
        ragam={RAGAM_EKSEKUSI}
        onEdit={edit.buka}
        foto={({ laporan }) => fotoEksekusi(varian, laporan).meta}
      >
        {({ laporan }) => (
          <>
            <BelumTerkirim bacaan={detail} id={laporan.id} />
            {edit.terkunci && <TidakBisaDiedit laporan={laporan} />}
            <AlasanTolak laporan={laporan} />
            <TemuanLinkCard laporan={laporan} />
            <IsiEksekusi varian={varian} laporan={laporan} />
            <KartuInfoLaporan detail={detail} laporan={laporan} />
          </>
        )}
      </DetailLaporan>
      {edit.mode && detail.data && (
        <EditEksekusi key={id} varian={varian} laporan={detail.data.laporan} mode={edit.mode} onClose={edit.tutup} />
      )}
    </>
  );
}
