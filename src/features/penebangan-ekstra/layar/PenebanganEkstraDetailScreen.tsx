import { BelumTerkirim } from '@/components/detail/BelumTerkirim';
import { GarisDetail, KartuDetail, KisiData, SelData } from '@/components/detail/KartuDetail';
import { WilayahRekap } from '@/components/detail/WilayahRekap';
import { DetailLaporan } from '@/components/laporan/detail/DetailLaporan';
import { AlasanTolak } from '@/components/laporan/detail/KabarLaporan';
import { KartuFotoSlot } from '@/components/laporan/detail/KartuFotoSlot';
import { KartuInfoLaporan } from '@/components/laporan/detail/KartuInfoLaporan';
import { KartuLokasi } from '@/components/laporan/detail/KartuLokasi';
import { RAGAM_EKSEKUSI } from '@/components/laporan/detail/ragam';
import { useDetailLaporan } from '@/components/laporan/detail/use-detail-laporan';
import { useDialogEdit } from '@/components/laporan/detail/use-dialog-edit';
import { openCloseUpInGoogleMaps } from '@/shared/map/google-maps';
import type { PenebanganEkstra } from '@/shared/schemas/penebangan-ekstra';
import { toProperCase } from '@/shared/util/teks';
import { formatTanggalLengkap } from '@/shared/util/wita';

import { fotoTebang, TEMPAT_FOTO, waktuLokal } from '../aturan';
import { EditModal } from '../bagian/EditModal';
import { penebanganEkstraApi } from '../data';

/** One report of extra felling, and all that can be done with it. */
export function PenebanganEkstraDetailScreen({ id }: { id: string }) {
  const detail = useDetailLaporan(penebanganEkstraApi, id);
  const edit = useDialogEdit(detail);
  return (
    <>
      <DetailLaporan
        detail={detail}
        ragam={RAGAM_EKSEKUSI}
        onEdit={edit.buka}
        foto={({ laporan }) => fotoTebang(laporan).meta}
      >
        {({ laporan }) => (
          <>
            <BelumTerkirim bacaan={detail} id={laporan.id} />
            <AlasanTolak laporan={laporan} waktu={waktuLokal} />
            <IsiTebang laporan={laporan} />
            <KartuInfoLaporan detail={detail} laporan={laporan} waktu={waktuLokal} />
          </>
        )}
      </DetailLaporan>
      {edit.mode && detail.data && (
        <EditModal key={id} laporan={detail.data.laporan} mode={edit.mode} onClose={edit.tutup} />
      )}
    </>
  );
}

function IsiTebang({ laporan }: { laporan: PenebanganEkstra }) {
  const { id, up3, ulp, subUlp, penyulang, zona, segmen, tanggal, jumlahPohon, latitude, longitude } = laporan;
  return (
    <>
      <KartuDetail>
        <WilayahRekap segmen={segmen} jalur={[up3, ulp, subUlp, penyulang, zona]} />
        <GarisDetail />
        <KisiData>
          <SelData label="Jenis pohon" nilai={laporan.jenisPohon} />
          <SelData label="Jumlah" nilai={typeof jumlahPohon === 'number' ? `${jumlahPohon} pohon` : null} />
          <SelData label="Diameter batang" nilai={laporan.diameter} />
          <SelData label="Status padam" nilai={toProperCase(laporan.statusPadam)} />
          <SelData label="Tanggal" nilai={tanggal && formatTanggalLengkap(tanggal)} penuh />
          <SelData label="Kondisi pekerjaan" nilai={laporan.kondisiPekerjaan.join(', ')} penuh />
          <SelData label="Catatan" nilai={laporan.keterangan} penuh />
        </KisiData>
      </KartuDetail>
      <KartuFotoSlot
        laporanType="laporan_penebangan_ekstra"
        laporanId={id}
        foto={fotoTebang(laporan)}
        panel={TEMPAT_FOTO}
      />
      <KartuLokasi latitude={latitude} longitude={longitude} bukaPeta={openCloseUpInGoogleMaps} />
    </>
  );
}
