import { BelumTerkirim } from '@/components/detail/BelumTerkirim';
import { DetailLaporan } from '@/components/laporan/detail/DetailLaporan';
import { AlasanTolak } from '@/components/laporan/detail/KabarLaporan';
import { KartuInfoLaporan } from '@/components/laporan/detail/KartuInfoLaporan';
import { KartuLokasi } from '@/components/laporan/detail/KartuLokasi';
import { RincianMaterial, RincianPekerjaan } from '@/components/laporan/detail/KartuRincian';
import { KartuFotoLaporan } from '@/components/laporan/detail/PhotoGrid';
import { RAGAM_PEMELIHARAAN } from '@/components/laporan/detail/ragam';
import { RingkasanGardu } from '@/components/laporan/detail/RingkasanGardu';
import { useDetailLaporan } from '@/components/laporan/detail/use-detail-laporan';
import { KabarLaporanLain } from '@/features/work-order/bagian/KabarLaporanLain';
import { buildFotoGarduUrl } from '@/shared/foto/alamat';

import { KartuEviden } from '../bagian/KartuEviden';
import { JENIS_FOTO, pemeliharaanGarduApi, type DetailPemeliharaan } from '../data';
import { fotoGardu, metaFoto } from '../foto';
import { infoGardu, posisiLaporan } from '../ringkasan';

/** One substation maintenance report, and all that can be done with it. */
export function PemeliharaanGarduDetail({ id }: { id: string }) {
  const detail = useDetailLaporan(pemeliharaanGarduApi, id);
  return (
    <DetailLaporan detail={detail} ragam={RAGAM_PEMELIHARAAN} foto={metaFoto}>
      {(data) => (
        <>
          <BelumTerkirim bacaan={detail} id={data.laporan.id} />
          <AlasanTolak laporan={data.laporan} />
          <KabarLaporanLain laporan={data.laporan} />
          <IsiPemeliharaan data={data} />
          <KartuInfoLaporan detail={detail} laporan={data.laporan} />
        </>
      )}
    </DetailLaporan>
  );
}

function IsiPemeliharaan({ data }: { data: DetailPemeliharaan }) {
  const { laporan, items, materials, eviden = [] } = data;
  const { id, kodeGardu, namaGardu, keterangan } = laporan;
  return (
    <>
      <RingkasanGardu
        kodeGardu={kodeGardu}
        namaGardu={namaGardu}
        keterangan={keterangan}
        info={infoGardu(laporan)}
        didahulukan={['Penyulang', 'Zona', 'Segmen']}
      />
      <KartuFotoLaporan
        judul="Dokumentasi gardu keseluruhan"
        laporanType={JENIS_FOTO}
        laporanId={id}
        groups={fotoGardu(data)}
        wajib={['sebelum', 'sesudah']}
        alamat={buildFotoGarduUrl}
      />
      <KartuLokasi {...posisiLaporan(laporan)} tanpaAlamat />
      <RincianPekerjaan items={items} />
      <RincianMaterial materials={materials} />
      {eviden.length > 0 && <KartuEviden laporan={laporan} eviden={eviden} />}
    </>
  );
}
