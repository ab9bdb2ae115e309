import { router } from 'expo-router';
import type { RefObject } from 'react';

import type { MapMarker } from '@/components/map/jenis';
import { siapkanLayar } from '@/shared/ui/alamat';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { markerIdToRoute, pecahIdMarker } from '../id-marker';
import { AKSI_MULAI_TEMUAN } from '../lapisan/pekerjaan/marker-temuan';
import { AKSI_MULAI_WO } from '../lapisan/pekerjaan/work-order';
import type { PetaUtamaHandle } from './PetaUtama';
import type { LapisanBeranda } from './use-lapisan-beranda';

const ZOOM_HASIL_CARI = 17;

/** A popup has opened, and its record may be the next screen. */
function siapkanRincian(id: string | null): void {
  const rute = id ? markerIdToRoute(id)?.path : null;
  if (typeof rute === 'string') void siapkanLayar(rute.replace(/[^/]*$/, '[id]'));
}

/** What the full home does when something on its map is tapped, or picked in the search. */
export function useKetukanPeta(
  peta: RefObject<PetaUtamaHandle | null>,
  { lapisan, markers, ruteMulaiWo }: Pick<LapisanBeranda, 'lapisan' | 'markers' | 'ruteMulaiWo'>,
) {
  const onMarkerAction = useFungsiStabil((id: string, kind: string) => {
    const { jenis, idRekaman = '' } = pecahIdMarker(id) ?? {};
    if (kind === AKSI_MULAI_WO && jenis === 'wo') {
      const rute = ruteMulaiWo(idRekaman);
      if (rute) router.push(rute);
    } else if (kind === AKSI_MULAI_TEMUAN && jenis === 'temuan' && idRekaman) {
      router.push({ pathname: '/temuan/[id]', params: { id: idRekaman, action: 'start' } });
    } else lapisan.aksiMarker(id, kind);
  });
  const onMarkerPhotoTap = useFungsiStabil((id: string) => lapisan.bukaFoto(markers.find((satu) => satu.id === id)));
  const terbangKe = useFungsiStabil(({ id, latitude, longitude }: MapMarker) => {
    peta.current?.flyTo(latitude, longitude, ZOOM_HASIL_CARI);
    peta.current?.pilihMarker(id);
  });
  const ketukan = {
    onMarkerAction,
    onMarkerPhotoTap,
    onMarkerPress: lapisan.tekanMarker,
    onLinePress: lapisan.tekanGaris,
    onTitikPress: lapisan.tekanTitik,
    onTitikTersembunyiChange: lapisan.titikTersembunyi,
    onSelectedChange: siapkanRincian,
  };
  return { ketukan, terbangKe };
}
