/*
 * Draws the summary of a measurement taken by direction: the substation's totals, a line for each
 * direction, and the cause of the unbalance. The totals are shown as given, while one analysis of
 * the rows supplies both the figures of each direction and the text about the cause. The load
 * percentage is worked out once from the total kVA and the capacity, then goes to the frame and to
 * the "Beban" figure, so the two can't disagree. Analysed rows find their readings by position, so
 * both lists must keep the same order.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { GarisDetail } from '@/components/detail/KartuDetail';
import { isSatuFasa } from '@/features/gardu/aturan/beban';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { fmtUkur, type BacaanUkur } from '../aturan/fase';
import { analisaPerJurusan, persenBeban, teksPenyebab, type TotalJurusan } from '../aturan/jurusan';
import { KerangkaRingkasan, PillUnbalance, teksBeban } from './KerangkaRingkasan';

interface RingkasanJurusanProps {
  /**
   * The order matters: a row's index, not its `nomor`, links it to its analysis and serves as its
   * React key.
   */
  jurusan: readonly (BacaanUkur & { nomor: number })[];
  /** A stored report gives the server's totals, which may differ from the sums of these rows. */
  total: TotalJurusan;
  fasa: number | null;
  /**
   * With null or 0 there is no load percentage, because nothing can be divided by it.
   */
  kapasitasKva: number | null;
  pratinjau?: boolean;
}

const teksBacaan = ({ r, s, t, n, ff, fn }: BacaanUkur) =>
  `R ${fmtUkur(r)} · S ${fmtUkur(s)} · T ${fmtUkur(t)} · N ${fmtUkur(n)} A · FF ${fmtUkur(ff, 0)} · FN ${fmtUkur(fn, 0)} V`;

/** The whole substation's figures, those of each direction, and which of them causes the unbalance. */
export const RingkasanJurusan = memo(function RingkasanJurusan(props: RingkasanJurusanProps) {
  const { jurusan, total, fasa, kapasitasKva, pratinjau } = props;
  // Its `baris` must run parallel to `jurusan`: the lines below read `jurusan[posisi]!`, which
  // would fail on an extra row.
  const analisa = analisaPerJurusan(jurusan, fasa);
  const beban = persenBeban(total.kvaTotal, kapasitasKva);
  return (
    <KerangkaRingkasan judul="Total Gardu" jumlah={jurusan.length} persenBeban={beban} pratinjau={pratinjau}>
      <DeretAngka
        judul="ARUS Σ (A)"
        angka={{ R: fmtUkur(total.r), S: fmtUkur(total.s), T: fmtUkur(total.t), N: fmtUkur(total.n) }}
      />
      <DeretAngka
        judul="TEGANGAN TERENDAH (V) · DAYA"
        angka={{
          FF: fmtUkur(total.ff, 0),
          FN: fmtUkur(total.fn, 0),
          'kVA Σ': fmtUkur(total.kvaTotal),
          Beban: teksBeban(beban, kapasitasKva),
        }}
      />
      <GarisDetail />
      <View style={gaya.bagian}>
        <Text variant="rubrik">PER JURUSAN</Text>
        {analisa.baris.map(({ nomor, kva, pctUnbalance }, posisi) => (
          <BarisJurusan
            key={posisi}
            nomor={nomor}
            kva={kva}
            pctUnbalance={pctUnbalance}
            bacaan={teksBacaan(jurusan[posisi]!)}
          />
        ))}
      </View>
      {!isSatuFasa(fasa) && (
        <>
          <GarisDetail />
          <View style={gaya.bagian}>
            <Text variant="rubrik">PENYEBAB UNBALANCE</Text>
            <Text variant="label" warna="sekunder" style={gaya.biasa}>
              {teksPenyebab(analisa)}
            </Text>
          </View>
        </>
      )}
    </KerangkaRingkasan>
  );
});

/**
 * The keys of `angka` are the labels and the React keys, so they must be unique. They are drawn in
 * the order they were written, which JavaScript doesn't keep for keys that look like whole
 * numbers.
 */
function DeretAngka({ judul, angka }: { judul: string; angka: Readonly<Record<string, string>> }) {
  return (
    <View style={gaya.bagian}>
      <Text variant="rubrik">{judul}</Text>
      <View style={gaya.baris}>
        {Object.entries(angka).map(([label, nilai]) => (
          <View key={label} accessible style={gaya.penuh}>
            <Text variant="keterangan">{label}</Text>
            <Text variant="subjudul" style={gaya.angka}>
              {nilai}
            </Text>
          </View>
        ))}
      </View>
    </View>
  );
}

interface BarisJurusanProps {
  nomor: number;
  kva: number | null;
  /**
   * Null leaves the pill out, whereas 0 is a real result and still shows one.
   */
  pctUnbalance: number | null;
  /**
   * Joined into one string by the parent, since an object built anew on each render would never
   * compare equal in `memo`.
   */
  bacaan: string;
}

/** Its props are plain values, so that a keystroke in one of twenty directions redraws only that one's line. */
const BarisJurusan = memo(function BarisJurusan({ nomor, kva, pctUnbalance, bacaan }: BarisJurusanProps) {
  return (
    <View style={gaya.jurusan}>
      <View style={gaya.baris}>
        <Text variant="label" style={[gaya.penuh, gaya.tebal]}>{`Jurusan ${nomor}`}</Text>
        <Text variant="label" warna="sekunder" style={gaya.angka}>{`${fmtUkur(kva)} kVA`}</Text>
        {pctUnbalance !== null && <PillUnbalance pct={pctUnbalance} awalan="Unb " />}
      </View>
      <Text variant="keterangan" style={gaya.angka}>
        {bacaan}
      </Text>
    </View>
  );
});

/**
 * Digits of equal width keep the figures from shifting sideways as they change.
 */
const gaya = StyleSheet.create({
  bagian: { gap: spacing.sm },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  jurusan: { gap: 2, paddingBottom: 2 },
  penuh: { flex: 1 },
  tebal: { fontWeight: '700' },
  biasa: { fontWeight: '400' },
  angka: { fontVariant: ['tabular-nums'] },
});
