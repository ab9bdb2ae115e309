/*
 * Shows the feeder's network in a card, with switches for its layers and, once the map runs, a
 * legend. susunPeta turns the book into lines, markers and a frame; the switches then choose which
 * of them reach the map, so nothing is computed from the book again. The map starts on a press and
 * stays on for as long as the card is mounted. Pressing a marker or a line hands over to the code
 * that opens it.
 */
import { router } from 'expo-router';
import MapIcon from 'lucide-react-native/icons/map';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { KartuDasbor, JudulBagian } from '@/components/dasbor/KartuDashboard';
import type { MapLine } from '@/components/map/jenis';
import { OSMMap } from '@/components/map/OSMMap';
import { bukaSegmen } from '@/features/aset-jtm/alamat';
import { Chip } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';
import { gabungTeks } from '@/shared/util/teks';

import { AWALAN_GARDU, AWALAN_TEMUAN, susunPeta } from '../peta';
import type { BukuPenyulang } from '../rekaman';
import { WARNA_PETA_BUKU as WARNA } from '../warna';

type Lapisan = 'jtm' | 'gardu' | 'temuan';

const TINGGI_PETA = 300;
/**
 * One shared empty list, so the map gets the same lines at every render while the layer is off. A
 * new [] each time would look like a change.
 */
const TANPA_GARIS: readonly MapLine[] = [];
const SEMUA_TAMPIL: Readonly<Record<Lapisan, boolean>> = { jtm: true, gardu: true, temuan: true };

/**
 * A switch has one colour, though the lines and the findings are drawn in two. The legend below
 * tells those apart.
 */
const LAPISAN = [
  { key: 'jtm', label: 'Jalur JTM', warna: WARNA.mainline },
  { key: 'gardu', label: 'Gardu', warna: WARNA.gardu },
  { key: 'temuan', label: 'Temuan terbuka', warna: WARNA.nonVegetasi },
] as const;

/**
 * A key ties an entry to the switch that hides it. Keys repeat here, so the label serves as the
 * React key when the legend is drawn.
 */
const LEGENDA = [
  { key: 'jtm', label: 'Jalur utama', warna: WARNA.mainline },
  { key: 'jtm', label: 'Percabangan', warna: WARNA.percabangan },
  { key: 'gardu', label: 'Gardu', warna: WARNA.gardu },
  { key: 'temuan', label: 'Temuan vegetasi', warna: WARNA.vegetasi },
  { key: 'temuan', label: 'Temuan lain', warna: WARNA.nonVegetasi },
] as const;

/**
 * Substations and findings share one press handler, and the prefix of the id tells them apart.
 * What follows the prefix is the record's own id. An id with neither prefix opens nothing.
 */
function bukaTitik(id: string): void {
  if (id.startsWith(AWALAN_GARDU)) {
    router.push({ pathname: '/gardu/[id]', params: { id: id.slice(AWALAN_GARDU.length) } });
  } else if (id.startsWith(AWALAN_TEMUAN)) {
    router.push({ pathname: '/temuan/[id]', params: { id: id.slice(AWALAN_TEMUAN.length) } });
  }
}

/** The feeder's lines, substations and open findings. The map itself is costly, and starts when the user asks for it. */
export function PetaBuku({ buku }: { buku: BukuPenyulang }) {
  const gaya = gayaPeta(useWarna());
  const [tampil, setTampil] = useState(false);
  const [lapisan, setLapisan] = useState(SEMUA_TAMPIL);
  const { jaringan, gardu, temuan } = buku;
  // Depends on the three blocks and not on the book, so a new book object that holds the same
  // blocks doesn't build the map's data again.
  const peta = useMemo(() => susunPeta({ jaringan, gardu, temuan }), [jaringan, gardu, temuan]);
  const lines = lapisan.jtm ? peta.lines : TANPA_GARIS;
  // Joining two lists makes a new array, so the memo is needed to keep its identity through
  // renders that change neither the data nor the layers.
  const markers = useMemo(
    () => [...(lapisan.gardu ? peta.gardu : []), ...(lapisan.temuan ? peta.temuan : [])],
    [peta, lapisan],
  );
  // Must stay below the hooks: React needs them called in the same order at every render, also
  // when there is nothing to frame.
  if (!peta.bingkai) return null;

  // What the book can show, as against lapisan, which is what the user wants to see. A gardu of
  // null takes away its switch and its legend entry, while an empty list keeps them.
  const ada = { jtm: peta.lines.length > 0, gardu: gardu !== null, temuan: true };

  // Called as a plain function. As a component defined in here it would be a new type at every
  // render, and React would mount the map afresh each time.
  function isi() {
    if (!tampil) {
      // Counts the markers of both layers whatever the switches say: 12 substations and 3 findings
      // give "15 titik".
      const banyakTitik = peta.gardu.length + peta.temuan.length;
      return (
        <Sentuh aria-label="Tampilkan peta jaringan" onPress={() => setTampil(true)} style={gaya.ajakan}>
          <MapIcon size={22} color={WARNA.percabangan} />
          <Text variant="subjudul" warna="aksen">
            Tampilkan peta
          </Text>
          <Text variant="keterangan">
            {gabungTeks(' · ', [
              ada.jtm && `${fmtAngka(peta.lines.length)} segmen bergaris`,
              `${fmtAngka(banyakTitik)} titik`,
            ])}
          </Text>
        </Sentuh>
      );
    }
    // When the chosen layers leave nothing to draw, a panel is laid over the map, which stays
    // mounted beneath it. The frame comes from peta, so switching layers doesn't move the centre
    // or zoom that is passed.
    return (
      <>
        {/* It stays in its place while layers are switched: another map would start another renderer. */}
        <OSMMap
          markers={markers}
          lines={lines}
          centerLat={peta.bingkai?.lat}
          centerLng={peta.bingkai?.lng}
          zoom={peta.bingkai?.zoom}
          onMarkerPress={bukaTitik}
          onLinePress={bukaSegmen}
        />
        {lines.length + markers.length === 0 && (
          <View style={gaya.kosong}>
            <Text variant="keterangan">Tidak ada titik berkoordinat untuk lapisan yang dipilih.</Text>
          </View>
        )}
      </>
    );
  }

  // The counts in the heading ignore the switches too. The legend shows an entry when its layer is
  // both available and switched on.
  return (
    <KartuDasbor>
      <View style={gaya.kepala}>
        <JudulBagian>PETA JARINGAN</JudulBagian>
        <Text variant="keterangan" numberOfLines={1}>
          {gabungTeks(' · ', [
            gardu && `gardu ${fmtAngka(peta.gardu.length)}`,
            `temuan ${fmtAngka(peta.temuan.length)} berkoordinat`,
          ])}
        </Text>
      </View>
      <View style={gaya.deret}>
        {LAPISAN.filter(({ key }) => ada[key]).map(({ key, label, warna }) => (
          <Chip
            key={key}
            role="switch"
            aria-checked={lapisan[key]}
            label={label}
            terpilih={lapisan[key]}
            awal={<View style={[gaya.kotak, { backgroundColor: warna }, !lapisan[key] && gaya.pudar]} />}
            onPress={() => setLapisan({ ...lapisan, [key]: !lapisan[key] })}
          />
        ))}
      </View>
      <View style={gaya.peta}>{isi()}</View>
      {tampil && (
        <View style={gaya.deret}>
          {LEGENDA.filter(({ key }) => lapisan[key] && ada[key]).map(({ label, warna }) => (
            <View key={label} style={gaya.butir}>
              <View style={[gaya.kotak, { backgroundColor: warna }]} />
              <Text variant="keterangan">{label}</Text>
            </View>
          ))}
        </View>
      )}
    </KartuDasbor>
  );
}

/**
 * The box has a fixed height that the invitation and the map both fill, so the card doesn't jump
 * when the map starts. Its hidden overflow clips the map to the round corners.
 */
const gayaPeta = buatGaya((palet) =>
  StyleSheet.create({
    kepala: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: spacing.md },
    deret: { flexDirection: 'row', flexWrap: 'wrap', columnGap: spacing.md, rowGap: spacing.sm },
    kotak: { width: 10, height: 10, borderRadius: 2 },
    pudar: { opacity: 0.35 },
    butir: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    peta: { height: TINGGI_PETA, overflow: 'hidden', borderRadius: radius.lg, backgroundColor: palet.permukaanMuda },
    ajakan: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: spacing.xs },
    kosong: {
      ...StyleSheet.absoluteFill,
      alignItems: 'center',
      justifyContent: 'center',
      padding: spacing.xl,
      backgroundColor: palet.permukaanMuda,
    },
  }),
);
