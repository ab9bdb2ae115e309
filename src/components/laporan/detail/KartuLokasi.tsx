import { KartuDetail } from '@/components/detail/KartuDetail';
import { LokasiDetail } from '@/components/detail/LokasiDetail';
import { useReverseGeocode } from '@/shared/lokasi/reverse-geocode';
import { openInGoogleMaps } from '@/shared/map/google-maps';

/** Where a report was made: the map, the address, and the way there. */
export function KartuLokasi({ lat, lng }: { lat: number; lng: number }) {
  const { address } = useReverseGeocode(lat, lng);
  return (
    <KartuDetail judul="Lokasi">
      <LokasiDetail lat={lat} lng={lng} alamat={address} onBuka={() => openInGoogleMaps(lat, lng)} />
    </KartuDetail>
  );
}
