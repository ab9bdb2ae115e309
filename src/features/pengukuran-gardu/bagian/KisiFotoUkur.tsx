import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { CachedImage } from '@/components/foto/CachedImage';
import { useFotoDitunggu, useTeksTanpaFoto } from '@/components/laporan/detail/use-tunggu-foto';
import { fotoKecil } from '@/shared/foto/foto-kecil';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';

import { fmtUkur } from '../aturan/fase';

const SELA = 6;
const LEBAR_BERKETERANGAN = 150;
const LEBAR_FOTO_MIN = 120;

export interface SelFotoUkur {
  /** "R" or "FF". No two cells of a grid have the same. */
  label: string;
  nilai: number | null;
  unit: string;
  uri: string | null;
  onBuka?: () => void;
}

/** The columns of a grid that is so wide, and the width of a cell. Until it is measured the width is 0. */
function tataKisi(lebar: number) {
  const kolom = lebar >= 600 ? 6 : lebar >= 280 || lebar === 0 ? 3 : 2;
  return { kolom, lebarSel: Math.max(0, lebar / kolom - SELA) };
}

interface KisiFotoUkurProps {
  sel: readonly SelFotoUkur[];
  /** The name of the set for a screen reader, such as "jurusan 2". */
  konteks?: string;
}

/** Each reading above the photo of its meter, so that a reviewer can compare the two. */
export function KisiFotoUkur({ sel, konteks }: KisiFotoUkurProps) {
  const gaya = gayaKisi(useWarna());
  const [lebar, setLebar] = useState(0);
  const { kolom, lebarSel } = tataKisi(lebar);
  return (
    <View style={gaya.kisi} onLayout={({ nativeEvent }) => setLebar(Math.round(nativeEvent.layout.width))}>
      {sel.map((satu) => (
        // Rounded down, or three thirds could add up to more than the row.
        <View key={satu.label} style={[gaya.tempat, { width: `${Math.floor(10_000 / kolom) / 100}%` }]}>
          <Sel {...satu} lebar={lebarSel} nama={gabungTeks(' ', [satu.label, konteks])} />
        </View>
      ))}
    </View>
  );
}

function Sel({ label, nilai, unit, uri, onBuka, lebar, nama }: SelFotoUkur & { lebar: number; nama: string }) {
  const gaya = gayaKisi(useWarna());
  const teksTanpaFoto = useTeksTanpaFoto();
  // The form demands a photo with each reading.
  const kosong = nilai === null ? 'Belum ada foto' : teksTanpaFoto;
  return (
    <View style={gaya.sel}>
      <View style={gaya.kepala}>
        <Text variant="label" warna="sekunderLembut" style={gaya.tebal}>
          {label}
        </Text>
        <Text variant="keterangan" numberOfLines={1} style={gaya.penuh}>
          {lebar >= LEBAR_BERKETERANGAN && (unit === 'A' ? 'Beban' : 'Tegangan')}
        </Text>
        <Text variant="label" numberOfLines={1} style={gaya.tebal}>
          {fmtUkur(nilai)}
          {nilai !== null && <Text warna="redup" style={gaya.satuan}>{` ${unit}`}</Text>}
        </Text>
      </View>
      {uri ? (
        <Sentuh
          aria-label={`Perbesar foto pengukuran ${nama}`}
          disabled={!onBuka}
          gayaMati={gaya.utuh}
          onPress={onBuka}
          style={gaya.foto}
        >
          <CachedImage
            uri={fotoKecil(uri, Math.max(lebar, LEBAR_FOTO_MIN))}
            resizeMode="contain"
            style={StyleSheet.absoluteFill}
          />
        </Sentuh>
      ) : (
        <View accessible role="img" aria-label={`Foto ${nama}: ${kosong}`} style={gaya.foto}>
          <Text variant="keterangan" style={gaya.tengah}>
            {kosong}
          </Text>
        </View>
      )}
    </View>
  );
}

export function CatatanFotoKurang({ kurang }: { kurang: number }) {
  const ditunggu = useFotoDitunggu();
  if (kurang <= 0) return null;
  return (
    <Text variant="keterangan" warna="pendingTeks">
      {ditunggu
        ? `${kurang} foto belum sampai — angkanya belum bisa dicocokkan dengan alat ukur.`
        : `${kurang} fase tanpa foto — angkanya tidak bisa dicocokkan dengan alat ukur.`}
    </Text>
  );
}

const gayaKisi = buatGaya((palet) =>
  StyleSheet.create({
    kisi: { flexDirection: 'row', flexWrap: 'wrap', rowGap: SELA, marginHorizontal: -SELA / 2 },
    tempat: { paddingHorizontal: SELA / 2 },
    sel: {
      overflow: 'hidden',
      borderWidth: 1,
      borderRadius: radius.md,
      borderColor: palet.garis,
      backgroundColor: palet.permukaanMuda,
    },
    kepala: {
      flexDirection: 'row',
      alignItems: 'baseline',
      gap: spacing.xs,
      paddingHorizontal: spacing.sm,
      paddingVertical: spacing.xs,
    },
    penuh: { flex: 1 },
    tebal: { fontWeight: '700', fontVariant: ['tabular-nums'] },
    satuan: { fontSize: fontSize.badge, fontWeight: '500' },
    foto: { aspectRatio: 3 / 4, justifyContent: 'center', backgroundColor: palet.abu[100] },
    utuh: { opacity: 1 },
    tengah: { paddingHorizontal: spacing.sm, textAlign: 'center' },
  }),
);
