import { KartuDetail } from '@/components/detail/KartuDetail';
import { LokasiDetail } from '@/components/detail/LokasiDetail';
import { titikTerpakai } from '@/shared/geo/koordinat';
import { useReverseGeocode } from '@/shared/lokasi/reverse-geocode';
import { openInGoogleMaps } from '@/shared/map/google-maps';

interface KartuLokasiProps {
  latitude?: number | null;
  longitude?: number | null;
  /** Neither looks the point's address up nor shows it. */
  tanpaAlamat?: boolean;
  /** Shows the point in the external maps application. */
  bukaPeta?: typeof openInGoogleMaps;
}

/** Where a report was made: the map, the address, and the way there. Nothing for a report without a point. */
export function KartuLokasi(props: KartuLokasiProps) {
  const { tanpaAlamat, bukaPeta = openInGoogleMaps } = props;
  const titik = titikTerpakai(props.latitude, props.longitude);
  const { address } = useReverseGeocode(titik?.latitude ?? null, titik?.longitude ?? null, !tanpaAlamat);
  if (!titik) return null;
  const { latitude: lat, longitude: lng } = titik;
  return (
    <KartuDetail judul="Lokasi">
      <LokasiDetail lat={lat} lng={lng} alamat={address} onBuka={() => bukaPeta(lat, lng)} />
    </KartuDetail>
  );
}
