import { DeretFoto } from '@/components/detail/DeretFoto';
import { GarisDetail, KartuDetail, KisiData, SelData } from '@/components/detail/KartuDetail';
import { useBukaFoto } from '@/components/detail/LayarDetail';
import { LokasiDetail } from '@/components/detail/LokasiDetail';
import { WilayahRekap } from '@/components/detail/WilayahRekap';
import { FotoQueueBadge } from '@/components/sync/FotoQueueBadge';
import { usePendingFotoOverride } from '@/shared/foto-queue/hooks';
import { PHOTO_WIDTH } from '@/shared/foto/alamat';
import { useReverseGeocode } from '@/shared/lokasi/reverse-geocode';
import { openInGoogleMaps } from '@/shared/map/google-maps';
import { toProperCase } from '@/shared/util/teks';
import { formatTanggalLengkap } from '@/shared/util/wita';

import type { Eksekusi } from '../data';
import { fotoEksekusi, type GrupFoto } from '../foto';
import type { VarianEksekusi } from '../varian';

interface Props {
  varian: VarianEksekusi;
  laporan: Eksekusi;
}

/** The cards of a ROW or P0 report: what was done, its photos, and where. */
export function IsiEksekusi(props: Props) {
  const { latitude, longitude } = props.laporan;
  return (
    <>
      <KartuPekerjaan {...props} />
      <KartuFoto {...props} />
      {typeof latitude === 'number' && typeof longitude === 'number' && <KartuLokasi lat={latitude} lng={longitude} />}
    </>
  );
}

function KartuPekerjaan({ varian, laporan }: Props) {
  const { up3, ulp, subUlp, penyulang, zona, segmen, tanggal, jumlah } = laporan;
  return (
    <KartuDetail>
      <WilayahRekap segmen={segmen} jalur={[up3, ulp, varian.denganSubUlp ? subUlp : null, penyulang, zona]} />
      <GarisDetail />
      <KisiData>
        <SelData label="Eksekusi" nilai={toProperCase(laporan.eksekusi)} />
        <SelData label="Jumlah" nilai={typeof jumlah === 'number' ? `${jumlah} pohon` : null} />
        <SelData label="Jenis pohon" nilai={laporan.jenisPohon} />
        <SelData label="Status padam" nilai={toProperCase(laporan.statusPadam)} />
        <SelData label="Tanggal" nilai={tanggal && formatTanggalLengkap(tanggal)} penuh />
        <SelData label="Kondisi pekerjaan" nilai={laporan.kondisiPekerjaan?.join(', ')} penuh />
        <SelData label="Catatan" nilai={laporan.catatan} penuh />
      </KisiData>
    </KartuDetail>
  );
}

function KartuFoto({ varian, laporan }: Props) {
  const bukaFoto = useBukaFoto();
  const { alamat, galeri, awal } = fotoEksekusi(varian, laporan, usePendingFotoOverride(laporan.id));
  const ubin = (label: string, grup: GrupFoto) => ({
    label,
    uri: alamat(grup, PHOTO_WIDTH.TILE),
    onOpen: () => bukaFoto(galeri, awal[grup]),
  });
  return (
    <KartuDetail
      judul="Foto"
      keterangan={galeri.length > 0 ? `${galeri.length} foto` : undefined}
      kanan={<FotoQueueBadge laporanId={laporan.id} />}
    >
      <DeretFoto foto={[ubin('Sebelum', 'sebelum'), ubin('Sesudah', 'sesudah')]} />
      {awal.collage >= 0 && <DeretFoto foto={[{ ...ubin('Collage', 'collage'), tanpaLabel: true }]} rasioAwal={1.5} />}
    </KartuDetail>
  );
}

function KartuLokasi({ lat, lng }: { lat: number; lng: number }) {
  const { address } = useReverseGeocode(lat, lng);
  return (
    <KartuDetail judul="Lokasi">
      <LokasiDetail lat={lat} lng={lng} alamat={address} onBuka={() => openInGoogleMaps(lat, lng)} />
    </KartuDetail>
  );
}
