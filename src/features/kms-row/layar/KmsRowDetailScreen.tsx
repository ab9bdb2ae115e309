import { BelumTerkirim } from '@/components/detail/BelumTerkirim';
import { DetailLaporan } from '@/components/laporan/detail/DetailLaporan';
import { KartuInfoLaporan } from '@/components/laporan/detail/KartuInfoLaporan';
import { useDetailLaporan } from '@/components/laporan/detail/use-detail-laporan';
import { useDialogEdit } from '@/components/laporan/detail/use-dialog-edit';
import type { Laporan } from '@/shared/laporan/rekaman';
import { toProperCase } from '@/shared/util/teks';

import { tawaranKms } from '../aturan';
import { EditModal } from '../bagian/EditModal';
import { AlasanTolakKms, IsiKms } from '../bagian/IsiKms';
import { RowEksekusiSection } from '../bagian/RowEksekusiSection';
import { kmsRowApi } from '../data';
import { RAGAM_KMS } from '../ragam';

const pembuat = ({ createdByName, createdByEmail }: Laporan) => toProperCase(createdByName || createdByEmail);

/** One KMS report, the ROW work of its day, and all that can be done with it. */
export function KmsRowDetailScreen({ id }: { id: string }) {
  const detail = useDetailLaporan(kmsRowApi, id, tawaranKms);
  const edit = useDialogEdit(detail);
  return (
    <>
      <DetailLaporan detail={detail} ragam={RAGAM_KMS} onEdit={edit.buka}>
        {({ laporan }) => (
          <>
            <BelumTerkirim bacaan={detail} id={laporan.id} />
            <AlasanTolakKms laporan={laporan} />
            <IsiKms laporan={laporan} />
            {laporan.tanggal && laporan.ulp ? (
              <RowEksekusiSection tanggal={laporan.tanggal} up3={laporan.up3} ulp={laporan.ulp} />
            ) : null}
            <KartuInfoLaporan detail={detail} laporan={laporan} pembuat={pembuat} />
          </>
        )}
      </DetailLaporan>
      {edit.mode && detail.data && (
        <EditModal key={id} laporan={detail.data.laporan} mode={edit.mode} onClose={edit.tutup} />
      )}
    </>
  );
}
