import { LinearGradient } from 'expo-linear-gradient';
import { memo, useId } from 'react';
import { StyleSheet } from 'react-native';
import Animated from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Path, Stop, Svg, LinearGradient as SvgGradient } from 'react-native-svg';

import { useBisaTanya } from '@/shared/auth/use-bisa-tanya';
import { usePowerSyncSyncFlags } from '@/shared/replica/status';
import { useSyncPendingCount } from '@/shared/sync/pending-count';
import { useGerakDikurangi } from '@/shared/ui/gerak';
import { useLebarAplikasi } from '@/shared/ui/KolomAplikasi';
import { warnaTransparan } from '@/shared/ui/kontras';
import { useDebouncedValue } from '@/shared/util/use-debounced-value';

import { hitungAntre, modeGelombang, type ModeGelombang } from '../../aturan/banner';
import { WARNA_GELOMBANG } from '../../warna';

const TINGGI_PITA = 56;
/** A mode that is over sooner is never seen. */
const TUNGGU_MS = 400;
const MUNCUL_MS = 400;
const PUDAR_MS = 350;

interface BentukOmbak {
  /** The line that it swings about, as a part of the band's height. */
  dasar: number;
  amplitudo: number;
  /** Whole periods across twice the screen's width. */
  periode: number;
  /** How long it takes to drift by the screen's width. */
  lamaMs: number;
}

const OMBAK: readonly [BentukOmbak, BentukOmbak] = [
  { dasar: 0.58, amplitudo: 10, periode: 4, lamaMs: 6000 },
  { dasar: 0.72, amplitudo: 14, periode: 3, lamaMs: 9000 },
];
const TITIK_PER_PERIODE = 32;

/** A tinted band along the top whose colour tells that work waits without a signal, is being sent, or that data arrives. */
export function SyncDownloadWave() {
  const antre = hitungAntre(useSyncPendingCount(1500));
  const { downloading } = usePowerSyncSyncFlags();
  const mode = modeGelombang({ antre, online: useBisaTanya(), downloading });
  const lebar = useLebarAplikasi();
  const tinggi = useSafeAreaInsets().top + TINGGI_PITA;

  // The mode that has lasted long enough. By then the band of the one before has faded out.
  const mantap = useDebouncedValue(mode, TUNGGU_MS, null);

  const terlihat = mode !== null && mode === mantap;
  const pudar = {
    opacity: terlihat ? 1 : 0,
    transitionProperty: 'opacity',
    transitionDuration: terlihat ? MUNCUL_MS : PUDAR_MS,
  } as const;
  // Nothing is drawn or moved while the band is invisible, which is most of the day.
  const warna = mode ?? mantap;
  return (
    <Animated.View aria-hidden style={[gaya.pita, { height: tinggi }, pudar]}>
      {warna && <Pita mode={warna} lebar={lebar} tinggi={tinggi} />}
    </Animated.View>
  );
}

interface Ukuran {
  lebar: number;
  tinggi: number;
}

const Pita = memo(function Pita({ mode, ...ukuran }: Ukuran & { mode: ModeGelombang }) {
  const { pita, atas, tengah, ombak } = WARNA_GELOMBANG[mode];
  return (
    <>
      <LinearGradient
        colors={[warnaTransparan(pita, atas), warnaTransparan(pita, tengah), warnaTransparan(pita, 0)]}
        locations={[0, 0.4, 0.95]}
        style={StyleSheet.absoluteFill}
      />
      <Ombak bentuk={OMBAK[0]} warna={ombak[0]} {...ukuran} />
      <Ombak bentuk={OMBAK[1]} warna={ombak[1]} {...ukuran} />
    </>
  );
});

function garisOmbak({ dasar, amplitudo, periode }: BentukOmbak, { lebar, tinggi }: Ukuran): string {
  const jumlah = periode * TITIK_PER_PERIODE;
  const tepi = Array.from({ length: jumlah + 1 }, (_, ke) => {
    const y = dasar * tinggi + amplitudo * Math.sin((2 * Math.PI * ke) / TITIK_PER_PERIODE);
    return `${((2 * lebar * ke) / jumlah).toFixed(1)} ${y.toFixed(1)}`;
  });
  return `M${tepi.join('L')}L${2 * lebar} ${tinggi}L0 ${tinggi}Z`;
}

function Ombak({
  bentuk,
  warna: [warna, pekat],
  ...ukuran
}: Ukuran & { bentuk: BentukOmbak; warna: readonly [string, number] }) {
  const id = useId().replace(/\W/g, '');
  const diam = useGerakDikurangi();
  // It drifts by exactly one period and starts again, so that the jump back can't be seen.
  const bagian = 2 / bentuk.periode;
  const hanyut = {
    animationName: { to: { transform: [{ translateX: -bagian * ukuran.lebar }] } },
    animationDuration: bagian * bentuk.lamaMs,
    animationTimingFunction: 'linear',
    animationIterationCount: 'infinite',
  } as const;
  return (
    <Animated.View style={[gaya.ombak, !diam && hanyut]}>
      <Svg width={2 * ukuran.lebar} height={ukuran.tinggi}>
        <SvgGradient id={id} gradientUnits="userSpaceOnUse" x1={0} y1={0} x2={0} y2={ukuran.tinggi}>
          <Stop offset={0} stopColor={warna} stopOpacity={pekat} />
          <Stop offset={1} stopColor={warna} stopOpacity={0} />
        </SvgGradient>
        <Path d={garisOmbak(bentuk, ukuran)} fill={`url(#${id})`} />
      </Svg>
    </Animated.View>
  );
}

const gaya = StyleSheet.create({
  pita: { position: 'absolute', top: 0, left: 0, right: 0, overflow: 'hidden', pointerEvents: 'none' },
  ombak: { position: 'absolute', top: 0, left: 0 },
});
