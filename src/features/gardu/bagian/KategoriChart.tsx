import { memo, type PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';

import { BatangTumpuk } from '@/components/dasbor/BatangTumpuk';
import { KartuDashboard } from '@/components/dasbor/KartuDashboard';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';
import { fmtAngka, persen } from '@/shared/util/angka';
import { gabungTeks } from '@/shared/util/teks';

import type { GarduUkur, PuncakPerGardu } from '../aturan/beban';
import {
  computeLoadBucketsPerGardu,
  computeTeganganBucketsPerGardu,
  computeUnbalanceBucketsPerGardu,
  type BucketKategori,
} from '../aturan/kategori';

interface KategoriBarCardProps {
  title: string;
  meta: string;
  buckets: readonly BucketKategori[];
  /** What the shares are taken of. */
  total: number;
  catatan?: string | null;
  /** Makes the legend a filter. The note then stands for what is in no class. */
  saring?: Saring & { kunciCatatan: string };
}

interface Saring {
  aktif: readonly string[];
  onPilih: (kunci: string) => void;
}

/** How something spreads over the classes of one scale: a stacked bar and its legend. */
export function KategoriBarCard({ title, meta, buckets, total, catatan, saring }: KategoriBarCardProps) {
  const aktif = saring?.aktif ?? [];
  const kunciCatatan = saring?.kunciCatatan ?? '';
  return (
    <KartuDashboard judul={title} kanan={meta}>
      {total > 0 && (
        <BatangTumpuk
          bagian={buckets.map(({ key, count, color }) => ({ key, nilai: count, warna: color }))}
          total={total}
          aktif={aktif}
        />
      )}
      <View>
        {buckets.map(({ key, label, hint, color, count }) => (
          <BarisLegenda key={key} kunci={key} saring={saring}>
            <View style={[gaya.titik, { backgroundColor: color }]} />
            <View style={gaya.penuh}>
              <Text variant="label">{label}</Text>
              <Text variant="keterangan" style={gaya.kecil}>
                {hint}
              </Text>
            </View>
            <Text variant="subjudul" style={gaya.angka}>
              {fmtAngka(count)}
            </Text>
            <Text variant="keterangan" style={[gaya.angka, gaya.bagian]}>
              {persen(count, total) ?? '0%'}
            </Text>
          </BarisLegenda>
        ))}
        {catatan ? (
          <BarisLegenda kunci={kunciCatatan} saring={saring}>
            <Text
              variant="keterangan"
              warna={aktif.includes(kunciCatatan) ? 'aksen' : undefined}
              style={[gaya.penuh, gaya.kecil, gaya.catatan]}
            >
              {catatan}
            </Text>
          </BarisLegenda>
        ) : null}
      </View>
    </KartuDashboard>
  );
}

function BarisLegenda({ kunci, saring, children }: PropsWithChildren<{ kunci: string; saring?: Saring }>) {
  const { aksenTint } = useWarna();
  if (!saring) {
    return (
      <View accessible style={gaya.baris}>
        {children}
      </View>
    );
  }
  const terpilih = saring.aktif.includes(kunci);
  return (
    <Sentuh
      aria-selected={terpilih}
      onPress={() => saring.onPilih(kunci)}
      style={[gaya.baris, gaya.tombol, terpilih && { backgroundColor: aksenTint }]}
    >
      {children}
    </Sentuh>
  );
}

interface ChartProps {
  /** From `bebanPuncakPerGardu`. It may hold more substations than are counted. */
  puncak: PuncakPerGardu;
  gardus: readonly GarduUkur[];
}

const terlewat = (jumlah: number, sebab: string) =>
  jumlah > 0 ? `${fmtAngka(jumlah)} gardu belum punya pengukuran terpakai (${sebab}) — tidak masuk perhitungan.` : null;

export const LoadCategoryChart = memo(function LoadCategoryChart({ puncak, gardus }: ChartProps) {
  const { buckets, measured, skipped } = computeLoadBucketsPerGardu(puncak, gardus);
  if (measured + skipped === 0) return null;
  return (
    <KategoriBarCard
      title="KATEGORI BEBAN"
      meta={`${fmtAngka(measured)} gardu · SJMK`}
      buckets={buckets}
      total={measured}
      catatan={terlewat(skipped, 'belum diukur / arus / kapasitas kosong')}
    />
  );
});

export const KategoriTeganganChart = memo(function KategoriTeganganChart({ puncak, gardus }: ChartProps) {
  const { buckets, measured, skipped } = computeTeganganBucketsPerGardu(puncak, gardus);
  if (measured + skipped === 0) return null;
  return (
    <KategoriBarCard
      title="KATEGORI TEGANGAN"
      meta={`${fmtAngka(measured)} gardu · V_FN 220 V`}
      buckets={buckets}
      total={measured}
      catatan={terlewat(skipped, 'belum diukur / arus atau tegangan FN kosong')}
    />
  );
});

export const KategoriUnbalanceChart = memo(function KategoriUnbalanceChart({ puncak, gardus }: ChartProps) {
  const { buckets, measured, skipped, satuFasa } = computeUnbalanceBucketsPerGardu(puncak, gardus);
  if (measured + skipped === 0) return null;
  return (
    <KategoriBarCard
      title="KATEGORI UNBALANCE"
      meta={`${fmtAngka(measured)} gardu 3 fasa · SJMK D3.002-1`}
      buckets={buckets}
      total={measured}
      catatan={gabungTeks(' ', [
        terlewat(skipped, 'belum diukur / arus kosong'),
        satuFasa > 0 &&
          `${fmtAngka(satuFasa)} gardu 1 fasa tidak dinilai — ketidakseimbangan hanya berlaku untuk 3 fasa.`,
      ])}
    />
  );
});

const gaya = StyleSheet.create({
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingVertical: spacing.xs },
  tombol: { marginHorizontal: -spacing.sm, paddingHorizontal: spacing.sm, borderRadius: radius.md },
  titik: { width: 8, height: 8, borderRadius: radius.full },
  penuh: { flex: 1 },
  kecil: { fontSize: fontSize.tiny, lineHeight: 15 },
  angka: { fontVariant: ['tabular-nums'] },
  bagian: { minWidth: 36, textAlign: 'right' },
  catatan: { fontStyle: 'italic' },
});
