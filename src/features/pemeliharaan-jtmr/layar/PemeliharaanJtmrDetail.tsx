import { BelumTerkirim } from '@/components/detail/BelumTerkirim';
import { GarisDetail, KartuDetail, KisiData, SelData } from '@/components/detail/KartuDetail';
import { WilayahRekap } from '@/components/detail/WilayahRekap';
import { DetailLaporan } from '@/components/laporan/detail/DetailLaporan';
import { AlasanTolak } from '@/components/laporan/detail/KabarLaporan';
import { KartuInfoLaporan } from '@/components/laporan/detail/KartuInfoLaporan';
import { KartuLokasi } from '@/components/laporan/detail/KartuLokasi';
import { RincianMaterial, RincianPekerjaan } from '@/components/laporan/detail/KartuRincian';
import { KartuFotoLaporan } from '@/components/laporan/detail/PhotoGrid';
import { RAGAM_PEMELIHARAAN } from '@/components/laporan/detail/ragam';
import { useDetailLaporan } from '@/components/laporan/detail/use-detail-laporan';
import { mungkinMenyusul } from '@/components/laporan/detail/use-tunggu-foto';
import { TemuanLinkCard } from '@/features/temuan/bagian/TemuanLinkCard';
import { useAuth } from '@/shared/auth/store';
import { buildFotoJtmrUrl } from '@/shared/foto/alamat';
import { grupFotoLaporan, metaFotoGrup } from '@/shared/laporan/foto-grup';
import { openCloseUpInGoogleMaps } from '@/shared/map/google-maps';
import type { PemeliharaanJtmr } from '@/shared/schemas/pemeliharaan-jtmr';

import { GRUP_FOTO, JENIS_FOTO, pemeliharaanJtmrApi, type DetailJtmr } from '../data';

const grupFoto = (laporan: PemeliharaanJtmr) => grupFotoLaporan(laporan, [...GRUP_FOTO, 'tambahan']);
const metaFoto = ({ laporan }: DetailJtmr) => metaFotoGrup(laporan.id, grupFoto(laporan), buildFotoJtmrUrl);

/** One line maintenance report, and all that can be done with it. */
export function PemeliharaanJtmrDetail({ id }: { id: string }) {
  const detail = useDetailLaporan(pemeliharaanJtmrApi, id);
  const userId = useAuth(({ user }) => user?.id);
  return (
    <DetailLaporan detail={detail} ragam={RAGAM_PEMELIHARAAN} foto={metaFoto}>
      {({ laporan, items, materials }) => (
        <>
          <BelumTerkirim bacaan={detail} id={laporan.id} />
          <TemuanLinkCard laporan={laporan} />
          <AlasanTolak laporan={laporan} />
          <KartuWilayah laporan={laporan} />
          <KartuFotoLaporan
            judul="Foto"
            laporanType={JENIS_FOTO}
            laporanId={laporan.id}
            groups={grupFoto(laporan)}
            wajib={['sebelum']}
            lazim={mungkinMenyusul(laporan, userId) ? ['sesudah'] : []}
            alamat={buildFotoJtmrUrl}
          />
          <KartuLokasi
            latitude={laporan.latitude}
            longitude={laporan.longitude}
            tanpaAlamat
            bukaPeta={openCloseUpInGoogleMaps}
          />
          <RincianPekerjaan items={items} />
          <RincianMaterial materials={materials} />
          <KartuInfoLaporan detail={detail} laporan={laporan} />
        </>
      )}
    </DetailLaporan>
  );
}

function KartuWilayah({ laporan }: { laporan: PemeliharaanJtmr }) {
  const { up3, ulp, penyulang, zona, segmen, keterangan } = laporan;
  return (
    <KartuDetail>
      <WilayahRekap segmen={segmen} jalur={[up3, ulp, penyulang, zona]} />
      {keterangan ? (
        <>
          <GarisDetail />
          <KisiData>
            <SelData label="Keterangan" nilai={keterangan} penuh />
          </KisiData>
        </>
      ) : null}
    </KartuDetail>
  );
}
