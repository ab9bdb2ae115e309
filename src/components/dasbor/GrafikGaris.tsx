import { useMemo, useRef, useState } from 'react';
import { StyleSheet, View, type GestureResponderEvent } from 'react-native';
import Svg, { Circle, Line, Path, Text as TeksSvg } from 'react-native-svg';

import {
  granularitas,
  puncak,
  sampaiHariIni,
  skalaAtas,
  susunBatang,
  type BatangWaktu,
  type TitikWaktu,
} from '@/shared/dashboard/deret-waktu';
import {
  jalurHalus,
  kunciTerpilihGaris,
  ringkasTerpilih,
  titikBerlabel,
  type Titik,
} from '@/shared/dashboard/grafik-garis';
import type { PeriodRange } from '@/shared/dashboard/periode';
import { enkodeWaktu, labelTanggal, type KunciWaktu } from '@/shared/dashboard/waktu';
import { gayaHuruf } from '@/shared/ui/huruf';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { JudulBagian, KartuDasbor } from './KartuDashboard';
import { useLebar } from './use-lebar';

interface Props {
  judul: string;
  titik: readonly TitikWaktu[];
  satuan: string;
  warna: string;
  rentang: PeriodRange;
  /** Days after it aren't drawn. The caller knows whether its days are the phone's or WITA's. */
  hariIni: string;
  saring?: readonly KunciWaktu[];
  onSaring?: (nilai: KunciWaktu) => void;
}

const TINGGI = 112;
const KIRI = 24;
const Y_ATAS = 18;
const Y_NOL = 108;
/** A finger that moves less than this has tapped. */
const BATAS_KETUK = 8;

/** Values by day or month as a smooth line. Sliding over it reads them out, and a tap reports one to the filter. */
export function GrafikGaris({ judul, titik, satuan, warna, rentang: { from, to }, hariIni, saring, onSaring }: Props) {
  const { lebar, onLayout } = useLebar();
  const [nomorDitekan, setNomorDitekan] = useState<number | null>(null);
  const awalSentuh = useRef(0);

  const { unit, deret } = useMemo(() => {
    const unit = granularitas(titik, { from, to });
    return { unit, deret: sampaiHariIni(susunBatang(titik, { from, to }, unit), hariIni) };
  }, [titik, from, to, hariIni]);

  const terpilih = kunciTerpilihGaris(saring ?? [], unit);
  const tertinggi = puncak(deret);
  const atas = skalaAtas(tertinggi?.nilai ?? 0);
  const lebarPlot = Math.max(0, lebar - KIRI);
  const akhir = deret.length - 1;
  const letak = deret.map((satu, index) => ({
    ...satu,
    x: KIRI + (akhir > 0 ? index / akhir : 0.5) * lebarPlot,
    y: Y_NOL - (satu.nilai / atas) * (Y_NOL - Y_ATAS),
  }));
  const ditekan = nomorDitekan === null ? undefined : letak[nomorDitekan];

  function keterangan(): string {
    if (ditekan) return `${labelTanggal(ditekan.kunci)}: ${ditekan.nilai} ${satuan}`;
    if (terpilih.size === 0)
      return tertinggi ? `Puncak ${labelTanggal(tertinggi.kunci)}: ${tertinggi.nilai} ${satuan}` : '';
    const { label, nilai } = ringkasTerpilih(deret, terpilih, unit);
    return `${label}: ${nilai} ${satuan}`;
  }

  const bisaDigeser = akhir > 0 && lebarPlot > 0;
  const terdekat = (x: number) =>
    bisaDigeser ? Math.min(akhir, Math.max(0, Math.round(((x - KIRI) / lebarPlot) * akhir))) : 0;
  function ikuti({ nativeEvent }: GestureResponderEvent) {
    if (bisaDigeser) setNomorDitekan(terdekat(nativeEvent.locationX));
  }
  function tekan(acara: GestureResponderEvent) {
    awalSentuh.current = acara.nativeEvent.locationX;
    ikuti(acara);
  }
  function lepas(acara: GestureResponderEvent) {
    // Otherwise a browser adds a click on what the new filter moves under the finger.
    acara.preventDefault();
    const { locationX } = acara.nativeEvent;
    const kena = deret[terdekat(locationX)];
    if (kena && Math.abs(locationX - awalSentuh.current) < BATAS_KETUK) onSaring?.(enkodeWaktu(unit, kena.kunci));
    setNomorDitekan(null);
  }

  return (
    <KartuDasbor style={gaya.kartu}>
      <View style={gaya.kepala}>
        <JudulBagian>{judul}</JudulBagian>
        <Text variant="keterangan" warna="sekunderLembut" numberOfLines={1} style={gaya.keterangan}>
          {keterangan()}
        </Text>
      </View>
      <View
        accessible
        aria-label={`${judul}. ${keterangan()}`}
        onLayout={onLayout}
        onStartShouldSetResponder={() => true}
        onResponderGrant={tekan}
        onResponderMove={ikuti}
        onResponderRelease={lepas}
        onResponderTerminate={() => setNomorDitekan(null)}
        style={gaya.plot}
      >
        <Text warna="redup" style={[gaya.angka, gaya.sumbu, { top: Y_ATAS - 7 }]}>
          {atas}
        </Text>
        <Text warna="redup" style={[gaya.angka, gaya.sumbu, { top: Y_NOL - 7 }]}>
          0
        </Text>
        {lebar > 0 && letak.length > 0 && (
          <Gambar letak={letak} lebar={lebar} warna={warna} terpilih={terpilih} ditekan={ditekan} />
        )}
      </View>
      <View aria-hidden style={[gaya.tanggal, akhir === 0 && gaya.tengah]}>
        {deret
          .filter((_, index) => index === 0 || index === Math.floor(akhir / 2) || index === akhir)
          .map(({ kunci }) => (
            <Text key={kunci} warna="redup" style={gaya.angka}>
              {labelTanggal(kunci)}
            </Text>
          ))}
      </View>
    </KartuDasbor>
  );
}

type Letak = BatangWaktu & Titik;

interface GambarProps {
  letak: readonly Letak[];
  lebar: number;
  warna: string;
  terpilih: ReadonlySet<string>;
  ditekan?: Letak;
}

const HURUF_NILAI = gayaHuruf({ fontWeight: '600' });
/** The last point lies on the plot's edge, and its circle reaches this far beyond. */
const LEBIH_KANAN = 7;

function Gambar({ letak, lebar, warna, terpilih, ditekan }: GambarProps) {
  const { garis, garisHalus, permukaan, sekunderLembut } = useWarna();
  const bergaris = letak.length > 1;
  const jalur = jalurHalus(letak);
  const berlabel = titikBerlabel(letak);
  const penanda = bergaris ? ditekan : letak[0];
  const cincin = { fill: warna, stroke: permukaan, strokeWidth: 2 };
  return (
    <Svg width={lebar + LEBIH_KANAN} height={TINGGI + 2}>
      {[Y_ATAS, (Y_ATAS + Y_NOL) / 2, Y_NOL].map((y) => (
        <Line key={y} x1={KIRI} x2={lebar} y1={y} y2={y} stroke={y === Y_NOL ? garis : garisHalus} />
      ))}
      {bergaris && <Path d={`${jalur} L${lebar} ${Y_NOL} L${KIRI} ${Y_NOL} Z`} fill={warna} fillOpacity={0.08} />}
      {bergaris && <Path d={jalur} fill="none" stroke={warna} strokeWidth={2} strokeLinejoin="round" />}
      {berlabel.map(({ kunci, x, y }) => (
        <Circle key={kunci} cx={x} cy={y} r={2.5} fill={warna} />
      ))}
      {berlabel.map((satu) => (
        <TeksSvg
          key={satu.kunci}
          {...HURUF_NILAI}
          x={satu.x}
          y={satu.y - 7}
          fontSize={10.5}
          fill={sekunderLembut}
          textAnchor={bergaris && satu === letak.at(-1) ? 'end' : 'middle'}
        >
          {satu.nilai}
        </TeksSvg>
      ))}
      {letak.map(({ kunci, x, y }) => terpilih.has(kunci) && <Circle key={kunci} cx={x} cy={y} r={5} {...cincin} />)}
      {ditekan && <Line x1={ditekan.x} x2={ditekan.x} y1={Y_ATAS} y2={Y_NOL} stroke={garis} />}
      {penanda && <Circle cx={penanda.x} cy={penanda.y} r={4} {...cincin} />}
    </Svg>
  );
}

const gaya = StyleSheet.create({
  kartu: { gap: 2 },
  kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  keterangan: { flex: 1, textAlign: 'right' },
  plot: { height: TINGGI, pointerEvents: 'box-only' },
  angka: { fontSize: 10, lineHeight: 14, fontVariant: ['tabular-nums'] },
  // The figures may reach into the card's margin, so that four digits stay on one line.
  sumbu: { position: 'absolute', left: -11, width: 30, textAlign: 'right' },
  tanggal: { flexDirection: 'row', justifyContent: 'space-between', marginLeft: KIRI },
  tengah: { justifyContent: 'center' },
});
