import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { fiturPerGaris } from '@/components/map/data-garis';
import { fiturTitik, koleksiJson } from '@/components/map/data-marker';
import { JARAK_OFFSET_GARIS } from '@/components/map/garis-berimpit';
import { PetaNative } from '@/components/map/PetaNative';
import { TombolPopup } from '@/components/map/popup/TombolPopup';
import { pilihFitur } from '@/components/map/tekan';
import { MapAnnotation } from '@/platform/map';
import type { LngLat, MapExpression, MapLayer, MapSource, PressHandler } from '@/platform/map/types';
import type { LatLng } from '@/shared/geo/koordinat';
import { Kartu } from '@/shared/ui/Kartu';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { BAYANGAN_MENGAMBANG, PUTIH } from '@/shared/ui/warna';
import type { Bertahap } from '@/shared/util/bertahap';
import { useBertahap } from '@/shared/util/use-bertahap';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { tergambar } from '../../format';
import { kotakSekitar, PANDANGAN_KOSONG, type GarisJalur, type TitikJalur } from '../../jalur-peta';
import { WARNA_JTM, WARNA_PETA } from '../../warna';

export interface KanvasJalurProps {
  garis: readonly GarisJalur[];
  titik: readonly TitikJalur[];
  /** Without this function, lines can't be tapped. */
  onPilihGaris?: (id: string) => void;
  /** Without this function, a tap on a point with a label opens the point's card. */
  onPilihTitik?: (id: string) => void;
}

interface KartuJalur {
  /** The id of the line whose detail the card can open. A point's card has none. */
  garisId?: string;
  at: LngLat;
  judul: string;
  sub: readonly string[];
}

/** A line is only three points wide, and a finger needs more. */
const JANGKAUAN = 12;

const sifatGaris = ({ id, color, tipis, dashed }: GarisJalur) => ({
  id,
  w: color || WARNA_JTM,
  tipis: tipis ? 1 : 0,
  putus: dashed ? 1 : 0,
});

function* dataGaris(garis: readonly GarisJalur[]): Bertahap<string> {
  return koleksiJson((yield* fiturPerGaris(garis, sifatGaris)).flat());
}

function dataTitik(titik: readonly TitikJalur[]): string {
  return koleksiJson(titik.map(({ lat, lng, color }, i) => fiturTitik(lng, lat, { i, w: color || WARNA_PETA.tiang })));
}

function lapisanGaris(terbuka = ''): MapLayer[] {
  const tipis: MapExpression = ['==', ['get', 'tipis'], 1];
  const paint = {
    'line-color': ['get', 'w'] as MapExpression,
    'line-width': ['+', ['case', tipis, 2, 3], ['case', ['==', ['get', 'id'], terbuka], 3, 0]] as MapExpression,
    'line-opacity': ['case', tipis, 0.85, 0.95] as MapExpression,
    'line-offset': ['*', ['get', 'geser'], JARAK_OFFSET_GARIS] as MapExpression,
  };
  return [
    {
      id: 'jalur-garis-utuh',
      type: 'line',
      filter: ['==', ['get', 'putus'], 0],
      layout: { 'line-join': 'round', 'line-cap': 'round' },
      paint,
    },
    {
      id: 'jalur-garis-putus',
      type: 'line',
      filter: ['==', ['get', 'putus'], 1],
      layout: { 'line-join': 'round', 'line-cap': 'butt' },
      paint: { ...paint, 'line-dasharray': [2, 2.33] },
    },
  ];
}

/** From this zoom on, poles 50 metres apart have room for a full dot each. A level further out they have half of it. */
const ZOOM_TITIK_PENUH = 14;

const jariTitik = (kecil: number, penuh: number): MapExpression => [
  'interpolate',
  ['exponential', 2],
  ['zoom'],
  ZOOM_TITIK_PENUH - 2,
  kecil,
  ZOOM_TITIK_PENUH,
  penuh,
];

/** The rims have a layer of their own below: as a stroke, each would cover its neighbour's dot. */
const LAPISAN_TITIK: readonly MapLayer[] = [
  { id: 'jalur-titik-tepi', type: 'circle', paint: { 'circle-radius': jariTitik(2, 5.25), 'circle-color': PUTIH } },
  {
    id: 'jalur-titik-bulat',
    type: 'circle',
    paint: { 'circle-radius': jariTitik(1.25, 4), 'circle-color': ['get', 'w'] },
  },
];

function pandanganMuat(garis: readonly GarisJalur[], titik: readonly TitikJalur[]) {
  const batasAwal = kotakSekitar([
    ...garis.map(({ coords }) => coords),
    titik.map(({ lat, lng }): LatLng => [lat, lng]),
  ]);
  return batasAwal ? { batasAwal } : { pusatAwal: PANDANGAN_KOSONG, zoomAwal: PANDANGAN_KOSONG.zoom };
}

/** The map inside `JalurMap`. It fits what it is given at first, and later changes don't move it. */
export function KanvasJalur({ garis: semuaGaris, titik, onPilihGaris, onPilihTitik }: KanvasJalurProps) {
  const garis = useMemo(() => semuaGaris.filter(tergambar), [semuaGaris]);
  const [pandangan] = useState(() => pandanganMuat(garis, titik));
  const [kartu, setKartu] = useState<KartuJalur | null>(null);

  // Lines and poles lie closer together than a finger is wide, so the nearest one is meant.
  const ketukGaris = useFungsiStabil<Parameters<PressHandler>, boolean>((fitur, at) => {
    if (!onPilihGaris) return false;
    const terdekat = pilihFitur(fitur, at, { berperingkat: false });
    const line = garis.find(({ id }) => id === terdekat?.properties?.id);
    if (line)
      setKartu({ garisId: line.id, at, judul: line.label || 'Segmen JTM', sub: line.sub?.filter(Boolean) ?? [] });
    return true;
  });

  const ketukTitik = useFungsiStabil<Parameters<PressHandler>, boolean>((fitur, at) => {
    const satu = titik[Number(pilihFitur(fitur, at, { berperingkat: false })?.properties?.i)];
    if (!satu) return false;
    if (onPilihTitik) onPilihTitik(satu.id);
    else if (satu.label) setKartu({ at: [satu.lng, satu.lat], judul: satu.label, sub: satu.sub ? [satu.sub] : [] });
    return true;
  });

  const terbuka = kartu?.garisId;
  const teksGaris = useBertahap(garis, dataGaris);
  const teksTitik = useMemo(() => dataTitik(titik), [titik]);
  const sumber = useMemo(
    (): MapSource[] => [
      { id: 'jalur-garis', data: teksGaris, layers: lapisanGaris(terbuka), onPress: ketukGaris, reach: JANGKAUAN },
      { id: 'jalur-titik', data: teksTitik, layers: LAPISAN_TITIK, onPress: ketukTitik, reach: JANGKAUAN },
    ],
    [teksGaris, teksTitik, terbuka, ketukGaris, ketukTitik],
  );

  function lihatDetail(id: string): void {
    setKartu(null);
    onPilihGaris?.(id);
  }

  return (
    <PetaNative {...pandangan} mapType="standard" sumber={sumber} style={gaya.peta} onTekan={() => setKartu(null)}>
      {kartu && (
        <MapAnnotation key={kartu.at.join()} at={kartu.at} anchor="bottom" offsetY={-6}>
          <IsiKartu kartu={kartu} onDetail={lihatDetail} />
        </MapAnnotation>
      )}
    </PetaNative>
  );
}

function IsiKartu({ kartu: { garisId, judul, sub }, onDetail }: { kartu: KartuJalur; onDetail: (id: string) => void }) {
  const { garis, aksenIsi } = useWarna();
  return (
    <Kartu style={[gaya.kartu, { borderColor: garis }]}>
      <Text variant="label" numberOfLines={2} style={gaya.judul}>
        {judul}
      </Text>
      {sub.map((teks, ke) => (
        <Text key={ke} variant="keterangan">
          {teks}
        </Text>
      ))}
      {garisId !== undefined && (
        <View style={gaya.aksi}>
          <TombolPopup label="Lihat detail" latar={aksenIsi} teks={PUTIH} onPress={() => onDetail(garisId)} />
        </View>
      )}
    </Kartu>
  );
}

const gaya = StyleSheet.create({
  peta: { flex: 1 },
  kartu: { minWidth: 140, maxWidth: 220, padding: 10, borderRadius: 10, boxShadow: BAYANGAN_MENGAMBANG },
  judul: { fontWeight: '700' },
  aksi: { flexDirection: 'row', marginTop: spacing.sm },
});
