import { router } from 'expo-router';
import { useCallback, useMemo, useRef, useState, type RefObject } from 'react';

import type { MapLine, MapMarker } from '@/components/map/jenis';
import { ZOOM_MIN_TITIK } from '@/components/map/titik-tersembunyi';
import { alamatSegmen } from '@/features/aset-jtm/alamat';
import { bukaTiang } from '@/features/aset-tiang/alamat';
import { geolocation } from '@/platform/location';
import { useAuth } from '@/shared/auth/store';
import type { Letak } from '@/shared/geo/koordinat';
import { useJenisPeta } from '@/shared/map/use-jenis-peta';
import { urlFotoAsli } from '@/shared/media/berkas-foto';
import { hapticLight } from '@/shared/ui/haptics';
import { ingatDengan } from '@/shared/util/ingat';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { useSelamaSama } from '@/shared/util/use-selama-sama';
import { useTerpasang } from '@/shared/util/use-terpasang';

import { markerIdToRoute, pecahIdMarker } from '../id-marker';
import { useHasilAset } from '../lapisan/aset/hasil';
import { AKSI_GARDU, MAP_TYPE_KEY } from '../lapisan/aset/opsi';
import { useLayerAset } from '../lapisan/aset/use-layer-aset';
import type { LayerFilters } from '../saring/model';
import type { KontrolPeta, LembarPeta } from './kontrol';
import type { PekerjaanGarduHandle } from './LembarPekerjaanGardu';
import type { LightboxMarkerHandle } from './LightboxMarker';
import type { PetaBerandaHandle } from './PetaBeranda';
import type { PetunjukTiangHandle } from './PetunjukPerbesarTiang';

const ZOOM_LOKASI_SAYA = 16;

interface OpsiLapisanPeta {
  peta: RefObject<PetaBerandaHandle | null>;
  /** Where the user was last seen. */
  posisi: () => Letak | null;
  /** Looks for the user anew, for the mark on the map. */
  segarkanPosisi?: () => unknown;
  /** Stands before the ids of the layers' markers and lines, to tell them from the home's own. */
  awalan?: string;
  /** How far above the map's middle a place shall show that the map flies to. */
  offsetY?: number;
  /** Forms that are opened from the map return to the focus screen. */
  fokus?: boolean;
  /** Whether the home's own layers need the register of substations, given what narrows them. */
  butuhGarduLain?: (filters: LayerFilters) => boolean;
}

/**
 * The asset layers of a home's map, with the kind of map, the buttons and the taps that belong to them. Both homes keep
 * their choices in the same place. The sheets behind it are drawn by `LembarKontrolPeta`.
 */
export function useLapisanPeta(opsi: OpsiLapisanPeta) {
  const { peta, posisi, segarkanPosisi, awalan = '', offsetY = 0, fokus = false, butuhGarduLain } = opsi;
  const role = useAuth(({ user }) => user?.role ?? null);
  const [mapType, ubahMapType] = useJenisPeta(MAP_TYPE_KEY);
  const layer = useLayerAset();
  const aset = useHasilAset();
  const [lembar, setLembar] = useState<LembarPeta>(null);
  const garduRef = useRef<PekerjaanGarduHandle>(null);
  const lightboxRef = useRef<LightboxMarkerHandle>(null);
  const petunjukTiangRef = useRef<PetunjukTiangHandle>(null);

  const markers = useMemo(() => berawalan(aset.garduMarkers, awalan), [aset.garduMarkers, awalan]);
  const lines = useMemo(() => berawalan(aset.jtmLines, awalan), [aset.jtmLines, awalan]);
  const { lokasiSaya, mencariLokasi } = useLokasiSaya({ peta, posisi, segarkanPosisi, offsetY });

  /** The layer's own id, or null for a marker or line of the home. */
  const idLapisan = (id: string) => (id.startsWith(awalan) ? id.slice(awalan.length) : null);
  const cariMarker = (id: string) => markers.find((marker) => marker.id === id);

  const bukaFoto = useFungsiStabil((marker: MapMarker | undefined) => {
    if (!marker?.photoUrl) return;
    lightboxRef.current?.buka({ url: urlFotoAsli(marker.photoUrl), label: marker.title || 'Foto' });
  });

  const kontrol = useSelamaSama<KontrolPeta>({
    role,
    fokus,
    layer,
    mapType,
    ubahMapType,
    lembar,
    setLembar,
    lokasiSaya,
    mencariLokasi,
    garduRef,
    lightboxRef,
    petunjukTiangRef,
    butuhGarduLain: butuhGarduLain?.(layer.filters) ?? false,
    tiangAktif: layer.layerBoleh.has('tiang'),
    perbesarKeTiang: useFungsiStabil(() => peta.current?.zoomKe(ZOOM_MIN_TITIK)),
  });

  return {
    mapType,
    markers,
    lines,
    titik: aset.tiangTitik,
    kontrol,
    /** These tell whether the tap was on something of the layers. */
    tekanMarker: useFungsiStabil((id: string): boolean => {
      const idAset = idLapisan(id);
      const rute = idAset === null ? null : markerIdToRoute(idAset);
      if (rute) router.push(rute.path);
      return idAset !== null;
    }),
    aksiMarker: useFungsiStabil((id: string, kind?: string): boolean => {
      const idAset = idLapisan(id);
      if (idAset === null) return false;
      const gardu = pecahIdMarker(idAset);
      if (kind === AKSI_GARDU && gardu?.jenis === 'gardu' && gardu.idRekaman) {
        garduRef.current?.buka({ id: gardu.idRekaman, kode: cariMarker(id)?.title ?? '' });
      }
      return true;
    }),
    tekanGaris: useFungsiStabil((id: string): boolean => {
      const idAset = idLapisan(id);
      if (idAset !== null) router.push(alamatSegmen(idAset));
      return idAset !== null;
    }),
    tekanTitik: bukaTiang,
    tekanFoto: useFungsiStabil((id: string) => bukaFoto(cariMarker(id))),
    /** Shows the photo of any marker full screen. */
    bukaFoto,
    titikTersembunyi: useFungsiStabil((tersembunyi: boolean) => petunjukTiangRef.current?.setTersembunyi(tersembunyi)),
  };
}

/** The copy lasts as long as its original: the map writes each marker as text only once. */
const salinBerawalan = ingatDengan((satu: MapMarker | MapLine, awalan: string) =>
  Object.assign({}, satu, { id: `${awalan}${satu.id}` }),
);

function berawalan<Isi extends MapMarker | MapLine>(daftar: readonly Isi[], awalan: string): readonly Isi[] {
  return awalan ? daftar.map((satu) => salinBerawalan(satu, awalan) as Isi) : daftar;
}

/** Flies to where the user was last seen, and then to where they are now. */
function useLokasiSaya({
  peta,
  posisi,
  segarkanPosisi,
  offsetY,
}: Required<Pick<OpsiLapisanPeta, 'peta' | 'posisi' | 'offsetY'>> & Pick<OpsiLapisanPeta, 'segarkanPosisi'>) {
  const [mencariLokasi, setMencari] = useState(false);
  const terpasang = useTerpasang();
  const terbang = useFungsiStabil(({ lat, lng }: Letak) =>
    peta.current?.flyTo(lat, lng, ZOOM_LOKASI_SAYA, { offsetY }),
  );

  const cari = useFungsiStabil(async () => {
    hapticLight();
    const terakhir = posisi();
    if (terakhir) terbang(terakhir);
    setMencari(true);
    try {
      await geolocation.askPermission();
      const { latitude, longitude } = await geolocation.current('navigation');
      if (!terpasang.current) return;
      terbang({ lat: latitude, lng: longitude });
      void segarkanPosisi?.();
    } catch {
      // Without a permission or a signal the map stays where it is.
    } finally {
      setMencari(false);
    }
  });
  const lokasiSaya = useCallback(() => void cari(), [cari]);
  return { lokasiSaya, mencariLokasi };
}
