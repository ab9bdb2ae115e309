import { KartuDetail } from '@/components/detail/KartuDetail';
import { LokasiDetail } from '@/components/detail/LokasiDetail';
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
  const { latitude: lat = null, longitude: lng = null, tanpaAlamat, bukaPeta = openInGoogleMaps } = props;
  const { address } = useReverseGeocode(lat, lng, !tanpaAlamat);
  if (typeof lat !== 'number' || typeof lng !== 'number') return null;
  return (
    <KartuDetail judul="Lokasi">
      <LokasiDetail lat={lat} lng={lng} alamat={address} onBuka={() => bukaPeta(lat, lng)} />
    </KartuDetail>
  );
}
