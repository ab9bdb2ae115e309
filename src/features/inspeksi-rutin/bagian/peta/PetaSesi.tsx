import Navigation from 'lucide-react-native/icons/navigation';
import { memo, useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { usePembesaranMuat } from '@/components/daftar/ukuran';
import type { MapLine, MapMarker, MapTitik } from '@/components/map/jenis';
import { OSMMap } from '@/components/map/OSMMap';
import type { OSMMapHandle } from '@/components/map/props';
import type { JtmLine } from '@/features/aset-jtm/rekaman';
import { headerDariToken } from '@/shared/auth/header-sesi';
import { useAuthToken } from '@/shared/foto/use-auth-token';
import type { Koordinat } from '@/shared/geo/koordinat';
import { dasarGelap } from '@/shared/map/gaya';
import type { MapType } from '@/shared/map/jenis-peta';
import { buatGaya } from '@/shared/ui/gaya';
import { setelahSheetTertutup } from '@/shared/ui/sheet/antrean-sheet';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { BAYANGAN_MENGAMBANG } from '@/shared/ui/warna';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import {
  adaPosisi,
  bacaSidikStatus,
  garisSesi,
  markerHasil,
  progresTujuan,
  type ProgresTujuan,
  sidikGardu,
  sidikSegmen,
  titikBelumTerdekat,
  titikGarduSesi,
} from '../../aturan/peta';
import { saringSegmenWilayah } from '../../aturan/susulan';
import type { TujuanSesiTerencana } from '../../aturan/tujuan-terencana';
import type { HasilInspeksi } from '../../rekaman';
import { LembarSegmen } from '../hasil/LembarSegmen';

const ZOOM_AWAL = 16;
const ZOOM_HASIL = 17;
const RADIUS_GARDU = 5;
const TANPA_GARDU: readonly MapTitik[] = [];

export interface PetaSesiProps extends Partial<TujuanSesiTerencana> {
  /** In the session's order. */
  hasil: readonly HasilInspeksi[];
  lines: readonly JtmLine[];
  /** Leaves out the lines without a result. */
  hanyaDisusuri?: boolean;
  /** Only lines of this ULP are drawn. */
  ulp?: string | null;
  /** Where the user is. */
  posisi?: Koordinat | null;
  tinggi?: number;
  mapType?: MapType;
  gardu?: readonly MapTitik[];
  onGarduPress?: (id: string) => void;
  /** Shows how much of the target has been patrolled. */
  tampilProgres?: boolean;
  /** Opens a result. Without it, neither markers nor lines lead anywhere. */
  onHasilPress?: (hasil: HasilInspeksi) => void;
}

/** What is drawn of a session. Lines and substations stay the same objects while no segment's status changes. */
function useIsiPeta({ hasil, lines, ulp, hanyaDisusuri, gardu = TANPA_GARDU, ...props }: PetaSesiProps) {
  const { penyulangTujuan = null, zonaTujuan = null, segmenTujuan = null, tampilProgres, mapType = 'standard' } = props;
  const petaGelap = dasarGelap(mapType, useWarna().gelap);
  const segmen = sidikSegmen(hasil);
  const diGardu = sidikGardu(hasil);
  const tujuan = useMemo(
    () => ({ penyulangTujuan, zonaTujuan, segmenTujuan }),
    [penyulangTujuan, zonaTujuan, segmenTujuan],
  );
  const terpakai = useMemo(() => (ulp ? saringSegmenWilayah(lines, { up3: null, ulp }) : lines), [lines, ulp]);
  const garis = useMemo(
    () => garisSesi(terpakai, bacaSidikStatus(segmen), tujuan, { hanyaDisusuri, petaGelap }),
    [terpakai, segmen, tujuan, hanyaDisusuri, petaGelap],
  );
  const progres = useMemo(
    () => (tampilProgres ? progresTujuan(terpakai, bacaSidikStatus(segmen), tujuan) : null),
    [tampilProgres, terpakai, segmen, tujuan],
  );
  const titik = useMemo(() => titikGarduSesi(gardu, bacaSidikStatus(diGardu)), [gardu, diGardu]);
  const markers = useMemo(() => hasil.filter(adaPosisi).map(markerHasil), [hasil]);
  return { garis, progres, titik, markers };
}

function awalGaris(garis: readonly MapLine[]): Koordinat | null {
  const titik = garis.find(({ coords }) => coords.length > 0)?.coords[0];
  return titik ? { latitude: titik[0], longitude: titik[1] } : null;
}

/** Brings the camera to each result that gets a position, but never follows a moving user. */
function useKamera(terakhir: MapMarker | undefined, posisi: Koordinat | null | undefined, garis: readonly MapLine[]) {
  const peta = useRef<OSMMapHandle>(null);
  const pusat = terakhir ?? posisi ?? awalGaris(garis);
  const [awal] = useState(pusat);
  const kePusat = useFungsiStabil(() => {
    if (pusat) peta.current?.flyTo(pusat.latitude, pusat.longitude, ZOOM_HASIL);
  });
  const sebab = [terakhir?.id, !!posisi, pusat !== null].join();
  useEffect(() => kePusat(), [sebab, kePusat]);
  return { peta, awal };
}

/** A session on the map: what was walked, what was found, and what is left of its target. */
export const PetaSesi = memo(function PetaSesi(props: PetaSesiProps) {
  const { hasil, lines, posisi, tinggi = 240, mapType = 'standard', onGarduPress, onHasilPress } = props;
  const { garis, progres, titik, markers } = useIsiPeta(props);
  const { peta, awal } = useKamera(markers.at(-1), posisi, garis);
  const token = useAuthToken();
  const headers = useMemo(() => headerDariToken(token), [token]);

  const [terpilih, setTerpilih] = useState<JtmLine | null>(null);
  const bukaHasil = useFungsiStabil((id: string) => {
    const satu = hasil.find((calon) => calon.id === id);
    if (satu) onHasilPress?.(satu);
  });
  const bukaGaris = useFungsiStabil((id: string) => setTerpilih(lines.find((line) => line.id === id) ?? null));
  const dariLembar = (satu: HasilInspeksi) => {
    setTerpilih(null);
    setelahSheetTertutup(() => onHasilPress?.(satu));
  };
  const keTerdekat = () => {
    const tujuan = progres && posisi && titikBelumTerdekat(progres, posisi);
    if (tujuan) peta.current?.flyTo(tujuan[0], tujuan[1], ZOOM_HASIL);
  };

  return (
    <View style={[gaya.kotak, { height: tinggi }]}>
      <OSMMap
        ref={peta}
        markers={markers}
        lines={garis}
        titik={titik}
        ukuranTitik={RADIUS_GARDU}
        centerLat={awal?.latitude}
        centerLng={awal?.longitude}
        zoom={awal ? ZOOM_AWAL : undefined}
        mulaiDiPusat
        cluster={false}
        mapType={mapType}
        photoAuthHeaders={headers}
        userLat={posisi?.latitude}
        userLng={posisi?.longitude}
        onMarkerPress={onHasilPress && bukaHasil}
        onMarkerPhotoTap={onHasilPress && bukaHasil}
        onLinePress={onHasilPress && bukaGaris}
        onTitikPress={onGarduPress}
      />
      {progres && <ChipProgres progres={progres} onTerdekat={posisi ? keTerdekat : undefined} />}
      <LembarSegmen line={terpilih} hasil={hasil} onClose={() => setTerpilih(null)} onBukaHasil={dariLembar} />
    </View>
  );
});

interface ChipProgresProps {
  progres: ProgresTujuan;
  onTerdekat?: () => void;
}

function ChipProgres({ progres: { sudah, total, belum }, onTerdekat }: ChipProgresProps) {
  const pembesaran = usePembesaranMuat();
  return (
    <View style={gayaChip(useWarna()).chip}>
      <Text variant="label" maxFontSizeMultiplier={pembesaran} style={gaya.teks}>
        {'Tujuan '}
        <Text maxFontSizeMultiplier={pembesaran} style={gaya.tebal}>{`${sudah}/${total}`}</Text>
        {' segmen'}
      </Text>
      {belum.length > 0 && onTerdekat && (
        <Tombol
          label="Terdekat"
          aria-label="Ke segmen tujuan terdekat yang belum disusuri"
          Icon={Navigation}
          rupa="lembut"
          ukuran="kecil"
          pembesaran={pembesaran}
          onPress={onTerdekat}
        />
      )}
    </View>
  );
}

const gayaChip = buatGaya((palet) =>
  StyleSheet.create({
    chip: {
      position: 'absolute',
      top: spacing.lg,
      left: spacing.lg,
      // Beside it stands the button for the kind of map.
      maxWidth: '80%',
      minHeight: 36,
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      paddingHorizontal: spacing.lg,
      borderRadius: radius.pill,
      backgroundColor: palet.permukaan,
      boxShadow: BAYANGAN_MENGAMBANG,
    },
  }),
);

const gaya = StyleSheet.create({
  kotak: { overflow: 'hidden' },
  teks: { flexShrink: 1 },
  tebal: { fontWeight: '700' },
});
