import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Circle, Line, Polyline, Text as TeksSvg } from 'react-native-svg';

import { buatGaya } from '@/shared/ui/gaya';
import { gayaHuruf } from '@/shared/ui/huruf';
import { useLebarAplikasi } from '@/shared/ui/KolomAplikasi';
import { teksBerwarnaTema } from '@/shared/ui/kontras';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { PUTIH } from '@/shared/ui/warna';
import { fmtTetap } from '@/shared/util/angka';

import type { BebanBaris, WaktuUkur } from '../../aturan/beban';
import { teksSeriKosong, type Seri } from '../../aturan/pengukuran';
import { KIRI_PLOT, lebarTren, tataTren, TEPI_KANAN_PLOT, TINGGI_TREN } from '../../aturan/tren';
import { warnaWaktu } from '../../warna';
import { IKON_WAKTU, TandaWaktu } from './waktu';

const SEMUA_SERI: readonly Seri[] = ['both', 'Siang', 'Malam'];

export function SeriSelector({ value, onChange }: { value: Seri; onChange: (seri: Seri) => void }) {
  const palet = useWarna();
  const gaya = gayaTren(palet);
  return (
    <View role="radiogroup" style={gaya.jalur}>
      {SEMUA_SERI.map((seri) => {
        const terpilih = seri === value;
        const Icon = seri === 'both' ? null : IKON_WAKTU[seri];
        const sendiri = seri === 'both' ? palet.teks : teksBerwarnaTema(warnaWaktu(palet)[seri].color, palet.gelap);
        const color = terpilih ? sendiri : palet.redup;
        return (
          <Sentuh
            key={seri}
            role="radio"
            aria-checked={terpilih}
            onPress={() => onChange(seri)}
            style={[gaya.segmen, terpilih && gaya.terpilih]}
          >
            {Icon && <Icon size={14} color={color} />}
            <Text variant="label" style={[{ color }, terpilih && gaya.tebal]}>
              {seri === 'both' ? 'Keduanya' : seri}
            </Text>
          </Sentuh>
        );
      })}
    </View>
  );
}

/** The peak currents over the reports' dates, a line for the day and one for the night. */
export function PengukuranLineChart({ data, mode }: { data: readonly BebanBaris[]; mode: Seri }) {
  const palet = useWarna();
  const gaya = gayaTren(palet);
  const lebar = lebarTren(useLebarAplikasi());
  const tata = tataTren(data, mode, lebar);
  if (!tata) {
    return (
      <Text variant="keterangan" style={gaya.kosong}>
        {mode === 'both' ? 'Belum ada data untuk ditampilkan pada grafik.' : teksSeriKosong(mode)}
      </Text>
    );
  }

  const sumbu = { fontSize: fontSize.axis, fontFamily: gayaHuruf({}, false)?.fontFamily, fill: palet.redup };
  return (
    <View style={gaya.grafik}>
      <Svg
        width={lebar + 2 * RUANG_LABEL}
        height={TINGGI_TREN}
        viewBox={`${-RUANG_LABEL} 0 ${lebar + 2 * RUANG_LABEL} ${TINGGI_TREN}`}
      >
        {tata.garis.map(({ nilai, y }) => (
          <Fragment key={y}>
            <Line x1={KIRI_PLOT} x2={lebar - TEPI_KANAN_PLOT} y1={y} y2={y} stroke={palet.garisHalus} />
            <TeksSvg x={KIRI_PLOT - 4} y={y + 3} textAnchor="end" {...sumbu}>
              {fmtTetap(nilai, tata.desimal)}
            </TeksSvg>
          </Fragment>
        ))}
        {tata.label.map(({ teks, x }) => (
          <TeksSvg key={x} x={x} y={TINGGI_TREN - 6} textAnchor="middle" {...sumbu}>
            {teks}
          </TeksSvg>
        ))}
        {tata.seri.map((seri) => (
          <GarisSeri key={seri.waktu} {...seri} />
        ))}
      </Svg>
      <View style={gaya.legenda}>
        {tata.seri.map(({ waktu, titik }) => (
          <View key={waktu} style={gaya.butir}>
            <View style={[gaya.contoh, { backgroundColor: warnaWaktu(palet)[waktu].color }]} />
            <TandaWaktu waktu={waktu} label={`${waktu} · ${titik.length} titik`} />
          </View>
        ))}
      </View>
    </View>
  );
}

/** The last date is centred on the plot's edge, and would be cut off without this room beside the drawing. */
const RUANG_LABEL = 6;

function GarisSeri({ waktu, titik }: { waktu: WaktuUkur; titik: readonly { x: number; y: number; nilai: number }[] }) {
  const { color } = warnaWaktu(useWarna())[waktu];
  const tunggal = titik.length === 1 ? titik[0] : undefined;
  return (
    <>
      <Polyline points={titik.map(({ x, y }) => `${x},${y}`).join(' ')} stroke={color} strokeWidth={2} fill="none" />
      {titik.map(({ x, y }, urutan) => (
        <Circle key={urutan} cx={x} cy={y} r={tunggal ? 4 : 3} fill={color} stroke={PUTIH} strokeWidth={1} />
      ))}
      {tunggal && (
        <TeksSvg
          x={tunggal.x}
          y={Math.max(10, tunggal.y - 9)}
          textAnchor="middle"
          fontSize={fontSize.badge}
          fontFamily={gayaHuruf({ fontWeight: '700' }, false)?.fontFamily}
          fill={color}
        >
          {`${fmtTetap(tunggal.nilai)} A`}
        </TeksSvg>
      )}
    </>
  );
}

const gayaTren = buatGaya((palet) =>
  StyleSheet.create({
    jalur: { flexDirection: 'row', padding: 3, borderRadius: 10, backgroundColor: palet.kanvas },
    segmen: {
      flex: 1,
      minHeight: 40,
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing.xs,
      borderRadius: radius.md,
    },
    terpilih: { backgroundColor: palet.permukaan },
    tebal: { fontWeight: '700' },
    kosong: { paddingVertical: spacing.xl, textAlign: 'center' },
    grafik: { alignItems: 'center', gap: spacing.sm },
    legenda: { flexDirection: 'row', gap: spacing.xl },
    butir: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    contoh: { width: 14, height: 3, borderRadius: radius.full },
  }),
);
