import { router, type Href } from 'expo-router';
import { useEffect, useMemo, useState } from 'react';
import { Keyboard, StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

import { KotakCari } from '@/components/form/KotakCari';
import type { MapMarker } from '@/components/map/jenis';
import { useCoveredApp } from '@/platform/sheet';
import { buatGaya } from '@/shared/ui/gaya';
import { GlassBg, GlassEdge, RADIUS_MENGAMBANG } from '@/shared/ui/kaca';
import { KolomAplikasi } from '@/shared/ui/KolomAplikasi';
import { Modal } from '@/shared/ui/Modal';
import { SentuhDiLuar } from '@/shared/ui/SentuhDiLuar';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { Titik } from '@/shared/ui/Titik';
import { spacing } from '@/shared/ui/token';
import { BAYANGAN_MENGAMBANG, HITAM } from '@/shared/ui/warna';
import { useDebouncedValue } from '@/shared/util/use-debounced-value';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';
import { whenIdle } from '@/shared/util/when-idle';

import { DaftarHasil } from './DaftarHasil';
import { HasilCariServer } from './HasilCariServer';
import { buatPencari } from './peringkat';

const KURVA = Easing.out(Easing.cubic);
const BUKA = { duration: 260, easing: KURVA };
const TUTUP = { duration: 180, easing: KURVA };
const GELAP_TIRAI = 0.15;

const JEDA_PETA_MS = 150;
const JEDA_SERVER_MS = 350;

export interface PencarianProps {
  /** Those that the screen shows, so that the hits follow its period, layers and filters. */
  markers: readonly MapMarker[];
  /** From the top of the screen to the card. */
  top: number;
  onPilih: (marker: MapMarker) => void;
}

interface LapisanCariProps extends PencarianProps {
  /** Goes up each time that somebody asks for the search. */
  panggilan: number;
  /** Is called when the search has slid out. */
  onClose: () => void;
}

/** The search card over the dimmed screen. It slides out by itself, and any further call brings it back. */
export function LapisanCari({ panggilan, onClose, markers, top, onPilih }: LapisanCariProps) {
  const [teks, setTeks] = useState('');
  const [ditutup, setDitutup] = useState(0);
  const terbuka = panggilan !== ditutup;
  const [tampak, setTampak] = useState(terbuka);
  if (tampak !== terbuka) {
    setTampak(terbuka);
    // Not already when it closes: the hits stay while they fade.
    if (terbuka) setTeks('');
  }
  useCoveredApp();

  const tutup = useFungsiStabil(() => {
    Keyboard.dismiss();
    setDitutup(panggilan);
  });
  const pilih = useFungsiStabil((marker: MapMarker) => {
    onPilih(marker);
    tutup();
  });
  const buka = useFungsiStabil((rute: Href) => {
    tutup();
    router.push(rute);
  });

  const kata = useDebouncedValue(teks.trim().toLowerCase(), JEDA_PETA_MS);
  const kataServer = useDebouncedValue(teks.trim(), JEDA_SERVER_MS);
  const pencari = useMemo(() => buatPencari(markers), [markers]);
  useEffect(() => {
    let dipakai = true;
    const lanjut = () => {
      if (dipakai && pencari.siapkan()) whenIdle(lanjut);
    };
    whenIdle(lanjut);
    return () => {
      dipakai = false;
    };
  }, [pencari]);
  const hasil = useMemo(() => pencari.cari(kata), [pencari, kata]);
  const hasilServer = useMemo(() => <HasilCariServer kata={kataServer} onBuka={buka} />, [kataServer, buka]);

  const { kartu, tirai } = useGerakKartu(terbuka, onClose);
  const gaya = gayaLapisan(useWarna());
  const { height } = useWindowDimensions();
  return (
    <Modal transparent onRequestClose={tutup}>
      <Animated.View style={[gaya.tirai, tirai]} />
      <SentuhDiLuar onSentuh={tutup} />
      <KolomAplikasi>
        <Animated.View style={[gaya.kartu, { top, maxHeight: Math.round(height * 0.6) }, kartu]}>
          <GlassBg radius={RADIUS_MENGAMBANG} />
          <KotakCari
            value={teks}
            onChangeText={setTeks}
            placeholder="Cari gardu, laporan, alamat…"
            autoFocus
            gayaKotak={gaya.kotak}
            style={gaya.masukan}
          />
          {teks.trim() === '' ? (
            <PetunjukCari />
          ) : (
            <DaftarHasil hasil={hasil} dicari={kata !== ''} onPilih={pilih} kaki={hasilServer} />
          )}
          <GlassEdge radius={RADIUS_MENGAMBANG} />
        </Animated.View>
      </KolomAplikasi>
    </Modal>
  );
}

/** What can be searched for, each with an example. */
const PETUNJUK_CARI = [
  ['Kode gardu', 'GT12'],
  ['ID laporan', 'ROW-KOTA-250603-0012'],
  ['Jenis pekerjaan', 'Pangkas Mahoni'],
  ['Segmen / penyulang', 'LBS Melati'],
  ['Nama pembuat', 'Budi'],
] as const;

function PetunjukCari() {
  const palet = useWarna();
  const gaya = gayaLapisan(palet);
  return (
    <View style={gaya.petunjuk}>
      <Text variant="rubrik">Bisa dicari</Text>
      {PETUNJUK_CARI.map(([label, contoh]) => (
        <View key={label} style={gaya.barisPetunjuk}>
          <Titik warna={palet.aksen} sisi={5} />
          <Text variant="label">{label}</Text>
          <Text variant="keterangan" numberOfLines={1} style={gaya.contoh}>
            {contoh}
          </Text>
        </View>
      ))}
      <Text variant="keterangan">
        Hasil peta mengikuti periode & layer yang sedang aktif; saat online, data server seluruh wilayah ikut dicari.
      </Text>
    </View>
  );
}

/** The card unfolds from its left edge and fades with the backdrop. */
function useGerakKartu(terbuka: boolean, onLepas: () => void) {
  const kemajuan = useSharedValue(0);
  const lepas = useFungsiStabil(onLepas);
  useEffect(() => {
    kemajuan.set(
      terbuka
        ? withTiming(1, BUKA)
        : withTiming(0, TUTUP, (selesai) => {
            if (selesai) scheduleOnRN(lepas);
          }),
    );
  }, [terbuka, kemajuan, lepas]);
  const kartu = useAnimatedStyle(() => ({
    opacity: kemajuan.get(),
    transform: [{ translateY: -8 * (1 - kemajuan.get()) }, { scale: 0.92 + 0.08 * kemajuan.get() }],
  }));
  const tirai = useAnimatedStyle(() => ({ opacity: GELAP_TIRAI * kemajuan.get() }));
  return { kartu, tirai };
}

const gayaLapisan = buatGaya((palet) =>
  StyleSheet.create({
    tirai: { ...StyleSheet.absoluteFill, backgroundColor: HITAM, pointerEvents: 'none' },
    kartu: {
      position: 'absolute',
      left: spacing.lg,
      right: spacing.lg,
      borderRadius: RADIUS_MENGAMBANG,
      // Glass alone would let the texts of the bars show through those of the hits.
      backgroundColor: palet.kaca,
      boxShadow: BAYANGAN_MENGAMBANG,
      transformOrigin: 'left',
      overflow: 'hidden',
    },
    masukan: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: palet.garis },
    kotak: { borderWidth: 0, backgroundColor: 'transparent' },
    petunjuk: { gap: spacing.md, paddingHorizontal: spacing.xl, paddingVertical: spacing.lg },
    barisPetunjuk: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    contoh: { flex: 1, textAlign: 'right' },
  }),
);
