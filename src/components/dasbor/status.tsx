import { StyleSheet, View } from 'react-native';

import { useLayarSempit, useLebarTeks } from '@/components/daftar/ukuran';
import { buatGaya } from '@/shared/ui/gaya';
import { teksBerwarnaTema, warnaTransparan } from '@/shared/ui/kontras';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';

import { JudulBagian, KartuDasbor, KartuDashboard } from './KartuDashboard';

/** What is drawn of an action card or a status group. */
export interface Golongan {
  key: string;
  label: string;
  /** Written as "#rrggbb". */
  warna: string;
  keterangan?: string;
}

/** At most one card or group is selected. One with a count of 0 is disabled, unless it is the selected one. */
export interface Pilih {
  aktif?: string;
  onPilih: (key: string) => void;
}

interface KartuProps extends Pilih {
  kartu: readonly Golongan[];
  /** In the order of the cards. */
  jumlah: readonly number[];
}

const UKURAN_KARTU = {
  kecil: { angka: 19, baris: 1, tint: 0.14 },
  besar: { angka: 24, baris: 2, tint: 0.1 },
};

export function DeretKartu(props: KartuProps & { ukuran: keyof typeof UKURAN_KARTU }) {
  const { kartu, jumlah, aktif, onPilih } = props;
  const { angka, baris, tint } = UKURAN_KARTU[props.ukuran];
  const palet = useWarna();
  const sempit = useLayarSempit();
  const gaya = gayaStatus(palet);
  return (
    <View style={gaya.deret}>
      {kartu.map(({ key, label, warna, keterangan = '' }, index) => {
        const n = jumlah[index] ?? 0;
        const terpilih = key === aktif;
        const color = n > 0 ? teksBerwarnaTema(warna, palet.gelap) : palet.kontrol;
        return (
          <Sentuh
            key={key}
            aria-label={`${label}: ${n}. ${keterangan}`}
            aria-selected={terpilih}
            disabled={n === 0 && !terpilih}
            gayaMati={gaya.utuh}
            onPress={() => onPilih(key)}
            style={[gaya.kartu, terpilih && { borderColor: warna, backgroundColor: warnaTransparan(warna, tint) }]}
          >
            <Text numberOfLines={1} style={[gaya.angka, { color, fontSize: angka, lineHeight: angka + 6 }]}>
              {fmtAngka(n)}
            </Text>
            <Text
              warna={n > 0 ? 'sekunder' : 'redup'}
              numberOfLines={baris}
              adjustsFontSizeToFit
              style={[gaya.labelKartu, sempit && gaya.labelSempit]}
            >
              {label}
            </Text>
          </Sentuh>
        );
      })}
    </View>
  );
}

interface StatusProps extends Pilih {
  kelompok: readonly Golongan[];
  /** In the order of the groups. */
  jumlah: readonly number[];
}

/** What a letter beside a count needs of the screen's width, where three stand in a row. */
const LEBAR_HURUF_SEPERTIGA = 31;

/** A bar split by status, and under it each status with its count. */
export function SebaranStatus({ kelompok, jumlah, aktif, onPilih, tanda }: StatusProps & { tanda: 'kotak' | 'bulat' }) {
  const gaya = gayaStatus(useWarna());
  const semua = kelompok.map((satu, index) => ({ ...satu, n: jumlah[index] ?? 0, terpilih: satu.key === aktif }));
  const berisi = semua.filter(({ n }) => n > 0);
  const muat = useLebarTeks() / LEBAR_HURUF_SEPERTIGA;
  const panjang = useLayarSempit() && kelompok.some(({ label }) => label.length > muat);
  return (
    <View style={gaya.sebaran}>
      <View aria-hidden style={[gaya.bilah, berisi.length === 0 && gaya.bilahKosong]}>
        {berisi.map(({ key, warna, n, terpilih }) => (
          <View
            key={key}
            style={[gaya.ruas, { flexGrow: n, backgroundColor: warna, opacity: aktif && !terpilih ? 0.3 : 1 }]}
          />
        ))}
      </View>
      <View style={gaya.kisi}>
        {semua.map(({ key, label, warna, n, terpilih }) => (
          <Sentuh
            key={key}
            aria-label={`Saring ${label}: ${n}`}
            aria-selected={terpilih}
            disabled={n === 0 && !terpilih}
            gayaMati={gaya.utuh}
            onPress={() => onPilih(key)}
            style={[
              gaya.status,
              (semua.length <= 2 || panjang) && gaya.separuh,
              terpilih && { backgroundColor: warnaTransparan(warna, 0.12) },
            ]}
          >
            <View style={[gaya[tanda], { backgroundColor: warna, opacity: n > 0 ? 1 : 0.35 }]} />
            <Text
              variant="keterangan"
              warna={n > 0 ? 'sekunder' : 'pudar'}
              numberOfLines={1}
              mengecil
              style={gaya.susut}
            >
              {label}
            </Text>
            <Text variant="label" warna={n > 0 ? 'teks' : 'kontrol'} style={gaya.jumlah}>
              {fmtAngka(n)}
            </Text>
          </Sentuh>
        ))}
      </View>
    </View>
  );
}

/** The action cards on their own. */
export function PerluTindakan(props: KartuProps) {
  return (
    <KartuDasbor>
      <JudulBagian>PERLU TINDAKAN</JudulBagian>
      <DeretKartu {...props} ukuran="besar" />
    </KartuDasbor>
  );
}

/** The split by status on its own. @public The app itself doesn't call it. */
export function AlurStatus({ total, satuan, ...status }: StatusProps & { total: number; satuan: string }) {
  const gaya = gayaStatus(useWarna());
  const kanan = (
    <>
      <Text warna="teks" style={gaya.jumlah}>
        {fmtAngka(total)}
      </Text>{' '}
      {satuan}
    </>
  );
  return (
    <KartuDashboard judul="STATUS" kanan={kanan}>
      <SebaranStatus {...status} tanda="bulat" />
    </KartuDashboard>
  );
}

const gayaStatus = buatGaya((palet) =>
  StyleSheet.create({
    utuh: { opacity: 1 },
    susut: { flexShrink: 1 },
    deret: { flexDirection: 'row', gap: spacing.xs },
    kartu: {
      flex: 1,
      alignItems: 'center',
      paddingVertical: spacing.md,
      borderWidth: 1,
      borderRadius: radius.md,
      borderColor: palet.garisHalus,
      backgroundColor: palet.permukaanMuda,
    },
    angka: { fontWeight: '800', fontVariant: ['tabular-nums'] },
    labelKartu: { fontSize: 11, lineHeight: 15, fontWeight: '500', letterSpacing: -0.2, textAlign: 'center' },
    labelSempit: { fontSize: 10 },
    sebaran: { gap: spacing.xs },
    bilah: {
      flexDirection: 'row',
      gap: 2,
      height: 8,
      marginHorizontal: spacing.xs,
      borderRadius: 4,
      overflow: 'hidden',
    },
    bilahKosong: { backgroundColor: palet.garisHalus },
    ruas: { minWidth: 3 },
    kisi: { flexDirection: 'row', flexWrap: 'wrap' },
    status: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.xs,
      width: '33.3%',
      height: 44,
      paddingLeft: spacing.xs,
      borderRadius: radius.md,
    },
    separuh: { width: '50%' },
    kotak: { width: 9, height: 9, borderRadius: 2 },
    bulat: { width: 9, height: 9, borderRadius: 4.5 },
    jumlah: { fontWeight: '700', fontVariant: ['tabular-nums'] },
  }),
);
