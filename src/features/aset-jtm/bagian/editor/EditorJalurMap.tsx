import { useCallback, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { StyleSheet, View, type LayoutChangeEvent } from 'react-native';

import { fiturTitik, koleksiJson } from '@/components/map/data-marker';
import { buatKamera, ZOOM_MAKS, type Kamera } from '@/components/map/kamera';
import { bungkusBujur, pilihFitur } from '@/components/map/tekan';
import { MapView } from '@/platform/map';
import type { CameraState, MapSource, PressHandler } from '@/platform/map/types';
import type { LatLng, Letak } from '@/shared/geo/koordinat';
import { keZoomAplikasi, TILE_SOURCES } from '@/shared/map/gaya';
import type { MapType } from '@/shared/map/jenis-peta';
import { useGayaPeta } from '@/shared/map/use-gaya-peta';
import { useWarna } from '@/shared/ui/tema';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { nomorAwal } from '../../editor/isian';
import { useEditor, type Editor } from '../../editor/keadaan';
import {
  LAPISAN_CALON,
  LAPISAN_GARIS_JALUR,
  LAPISAN_LAIN,
  LAPISAN_TIANG,
  LAPISAN_TITIK_JALUR,
} from '../../editor/lapisan';
import {
  bingkaiDari,
  dataCalonTiang,
  dataGarisEditor,
  dataTitikJalur,
  pandanganAwal,
  sepandangan,
  tiangLebihDekat,
  ZOOM_TIANG,
  type BingkaiPeta,
  type UkuranPeta,
} from '../../editor/peta';
import type { JtmLine } from '../../rekaman';
import type { TiangBingkai } from '../../rekaman-segmen';

interface EditorJalurMapProps {
  editor: Editor;
  /** The register's poles in view. */
  tiang: readonly TiangBingkai[];
  garisLain: readonly JtmLine[];
  /** The points that the map shows when it opens, or as soon as there are any. Later changes don't move the map. */
  bingkaiAwal: readonly LatLng[];
  /** How much of the map's lower part the panel covers. */
  padBawah: number;
  mapType: MapType;
  /** Is called when the map has loaded, and after each move. */
  onBingkai: (bingkai: BingkaiPeta) => void;
}

/** The editor's map. It is mounted once its size is known, and from then on moved only by calls. */
export function EditorJalurMap(props: EditorJalurMapProps) {
  const { abu } = useWarna();
  const [tata, setTata] = useState<{ ukuran: UkuranPeta; pandangan: CameraState } | null>(null);

  function saatTata({ nativeEvent: { layout } }: LayoutChangeEvent): void {
    const ukuran = { width: layout.width, height: layout.height };
    if (!(ukuran.width > 0 && ukuran.height > 0)) return;
    setTata({ ukuran, pandangan: tata?.pandangan ?? pandanganAwal(props.bingkaiAwal, ukuran, props.padBawah) });
  }

  return (
    <View testID="peta-editor" style={[gaya.penuh, { backgroundColor: abu[200] }]} onLayout={saatTata}>
      {tata && <Peta {...props} {...tata} />}
    </View>
  );
}

type PetaProps = EditorJalurMapProps & { ukuran: UkuranPeta; pandangan: CameraState };

/**
 * Shows the user's network when its list comes later than the map, unless he has begun to work elsewhere by then. Returns what hears of
 * each move: where the map has come to rest, or null at its start.
 */
function useJaringanMenyusul(props: PetaProps, kamera: Kamera) {
  const { editor, bingkaiAwal, padBawah, ukuran, pandangan } = props;
  const [menyusul] = useState(bingkaiAwal.length === 0);
  const letakRef = useRef<CameraState | null>(pandangan);

  const keJaringan = useEffectEvent(() => {
    const { jalur, calon } = editor.baca();
    const adaTiang = calon !== null || jalur.some(({ letak }) => letak);
    if (adaTiang || !letakRef.current || !sepandangan(letakRef.current, pandangan)) return;
    const { center, zoom } = pandanganAwal(bingkaiAwal, ukuran, padBawah);
    kamera.perintah.flyTo(center[1], center[0], keZoomAplikasi(zoom), { instant: true });
  });
  const datang = menyusul && bingkaiAwal.length > 0;
  useEffect(() => {
    if (datang) keJaringan();
  }, [datang]);
  return useCallback((letak: CameraState | null) => void (letakRef.current = letak), []);
}

function Peta(props: PetaProps) {
  const { editor, tiang, garisLain, padBawah, mapType, onBingkai, ukuran, pandangan } = props;
  const mapStyle = useGayaPeta(mapType);
  const [kamera] = useState(() =>
    buatKamera({ lat: pandangan.center[1], lng: pandangan.center[0], zoom: keZoomAplikasi(pandangan.zoom) }),
  );

  const sources = useSumber({ editor, tiang, garisLain }, kamera);

  const catatLetak = useJaringanMenyusul(props, kamera);
  const { fokus } = useEditor(editor, ({ fokus }) => ({ fokus }));
  const terbangKe = useEffectEvent(({ lat, lng }: Letak) => {
    const zoom = Math.max(keZoomAplikasi(kamera.zoomMl()), ZOOM_TIANG + 2);
    kamera.perintah.flyTo(lat, lng, zoom, { instant: true, offsetY: padBawah / 2 });
  });
  useEffect(() => {
    if (fokus) terbangKe(fokus);
  }, [fokus]);

  function saatDimuat(): void {
    // Android calls this again after each change of style, when the map may have left its first view.
    if (!kamera.siap()) onBingkai(bingkaiDari(pandangan, ukuran));
    kamera.gayaSiap();
  }

  function saatBergeser(kini: CameraState): void {
    catatLetak(kini);
    kamera.catatZoom(kini.zoom);
    if (kamera.siap()) onBingkai(bingkaiDari(kini, ukuran));
  }

  return (
    <MapView
      ref={kamera.pasang}
      mapStyle={mapStyle}
      attribution={TILE_SOURCES[mapType].attribution}
      initialView={pandangan}
      maxZoom={ZOOM_MAKS}
      interactive
      sources={sources}
      style={gaya.penuh}
      onStyleLoaded={saatDimuat}
      onMoveStart={() => catatLetak(null)}
      onMoveEnd={saatBergeser}
      onPress={([lng, lat]) => editor.taruhCalon({ lat, lng: bungkusBujur(lng) })}
    />
  );
}

/** Keeps a source's identity while its text is the same, which spares the renderer all work on it. */
function useSatuSumber({ id, data, layers, onPress, reach }: MapSource): MapSource {
  return useMemo(() => ({ id, data, layers, onPress, reach }), [id, data, layers, onPress, reach]);
}

const sifatTerdekat = (...[fitur, at]: Parameters<PressHandler>) =>
  pilihFitur(fitur, at, { berperingkat: false })?.properties;

function useSumber(
  { editor, tiang, garisLain }: Pick<PetaProps, 'editor' | 'tiang' | 'garisLain'>,
  kamera: Kamera,
): MapSource[] {
  const { jalur, sorot, sisipSetelah, calon } = useEditor(editor, ({ jalur, sorot, sisipSetelah, calon }) => ({
    jalur,
    sorot,
    sisipSetelah,
    calon,
  }));
  const nomorPertama = useEditor(editor, nomorAwal);

  const onPilihTiang = useFungsiStabil<Parameters<PressHandler>, boolean>((fitur, at) => {
    const id: unknown = sifatTerdekat(fitur, at)?.id;
    const dipilih = tiang.find((satu) => satu.id === id);
    if (dipilih) editor.pilihTiang(dipilih);
    return true;
  });
  const onPilihJalur = useFungsiStabil<Parameters<PressHandler>, boolean>((fitur, at) => {
    const dipilih = jalur[Number(sifatTerdekat(fitur, at)?.i)];
    if (!dipilih?.letak) return true;
    const lain = tiangLebihDekat({ lat: at[1], lng: at[0] }, dipilih.letak, {
      tiang,
      zoom: keZoomAplikasi(kamera.zoomMl()),
    });
    if (lain) editor.pilihTiang(lain);
    else editor.bukaDariPeta(dipilih.tiangId);
    return true;
  });

  const garis = useMemo(() => dataGarisEditor(jalur, garisLain), [jalur, garisLain]);
  const calonTiang = useMemo(() => dataCalonTiang(tiang, jalur), [tiang, jalur]);
  const titik = useMemo(
    () => dataTitikJalur({ jalur, sorot, sisipSetelah }, nomorPertama),
    [jalur, sorot, sisipSetelah, nomorPertama],
  );
  const titikCalon = koleksiJson(calon ? [fiturTitik(calon.lng, calon.lat, {})] : []);

  return [
    useSatuSumber({ id: 'editor-lain', data: garis.lain, layers: LAPISAN_LAIN }),
    useSatuSumber({ id: 'editor-tiang', data: calonTiang, layers: LAPISAN_TIANG, onPress: onPilihTiang, reach: 16 }),
    useSatuSumber({ id: 'editor-jalur-garis', data: garis.jalur, layers: LAPISAN_GARIS_JALUR }),
    useSatuSumber({
      id: 'editor-jalur-titik',
      data: titik,
      layers: LAPISAN_TITIK_JALUR,
      onPress: onPilihJalur,
      reach: 12,
    }),
    useSatuSumber({ id: 'editor-calon', data: titikCalon, layers: LAPISAN_CALON }),
  ];
}

const gaya = StyleSheet.create({ penuh: { flex: 1 } });
