import { router } from 'expo-router';
import MapPinOff from 'lucide-react-native/icons/map-pin-off';
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';

import { OSMMap } from '@/components/map/OSMMap';
import { headerDariToken } from '@/shared/auth/header-sesi';
import { useTokenTerbaca } from '@/shared/foto/use-auth-token';
import { bukaNavigasi } from '@/shared/map/google-maps';
import { Lencana } from '@/shared/ui/Chip';
import { KeadaanKosong } from '@/shared/ui/Keadaan';
import { spacing } from '@/shared/ui/token';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { useRuteMulai } from '../data/laporan-menunggu';
import { kunciItemTugas, type ItemTugas } from '../tugas/item';
import { markerTugas } from '../tugas/marker';
import { ruteDetailTugas } from '../tugas/rute';

const ZOOM = 12;

interface PetaTugasProps {
  tugas: readonly ItemTugas[];
  role: string | null | undefined;
  /** The user watches others' work and can't start any. */
  pemantau?: boolean;
  userLat: number | null;
  userLng: number | null;
}

/** The task box as a map. Each task's popup opens its detail, and starts the work or shows the way. */
export function PetaTugas({ tugas, role, pemantau = false, userLat, userLng }: PetaTugasProps) {
  const token = useTokenTerbaca();
  const headers = useMemo(() => headerDariToken(token), [token]);
  const ruteMulai = useRuteMulai(role);
  const markers = useMemo(
    () => tugas.flatMap((item) => markerTugas(item, { pemantau, bisaMulai: ruteMulai(item) !== null }) ?? []),
    [tugas, pemantau, ruteMulai],
  );
  const cari = (id: string) => tugas.find((item) => kunciItemTugas(item) === id);

  const bukaDetail = useFungsiStabil((id: string) => {
    const item = cari(id);
    if (item) router.push(ruteDetailTugas(item));
  });
  const jalankan = useFungsiStabil((id: string, kind: string) => {
    const item = cari(id);
    if (!item) return;
    const rute = kind === 'mulai' ? ruteMulai(item) : null;
    if (rute) router.push(rute);
    else if (kind !== 'mulai' && item.latitude !== null && item.longitude !== null) {
      bukaNavigasi(item.latitude, item.longitude);
    }
  });

  const [pertama] = markers;
  if (!pertama) {
    return (
      <KeadaanKosong
        Icon={MapPinOff}
        judul="Tidak ada tugas berkoordinat"
        pesan="Tugas tanpa titik lokasi hanya tampil di Daftar."
        style={gaya.kosong}
      />
    );
  }
  const tanpaTitik = tugas.length - markers.length;
  return (
    <View style={gaya.peta}>
      <OSMMap
        markers={markers}
        centerLat={userLat ?? pertama.latitude}
        centerLng={userLng ?? pertama.longitude}
        zoom={ZOOM}
        userLat={userLat ?? undefined}
        userLng={userLng ?? undefined}
        photoAuthHeaders={headers}
        onMarkerPress={bukaDetail}
        onMarkerAction={jalankan}
      />
      {tanpaTitik > 0 && (
        <View style={gaya.pita}>
          <Lencana label={`${tanpaTitik} tugas tanpa titik lokasi — lihat di Daftar`} />
        </View>
      )}
    </View>
  );
}

const gaya = StyleSheet.create({
  peta: { flex: 1 },
  kosong: { flex: 1, justifyContent: 'center' },
  pita: { position: 'absolute', top: spacing.md, left: 0, right: 0, alignItems: 'center', pointerEvents: 'none' },
});
