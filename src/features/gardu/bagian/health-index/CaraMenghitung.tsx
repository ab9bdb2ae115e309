import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text, type TextProps } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';
import { sebagaiTeks } from '@/shared/util/nilai';

import { LABEL_KATEGORI_HI, LABEL_KOMPONEN_HI, RENTANG_KATEGORI_HI, tanggalHi } from '../../aturan/health-index';
import type { HasilHi } from '../../rekaman-health-index';
import { KotakHi } from './KotakHi';

const KOMPONEN = [
  ['beban', 'pembebanan tertinggi dari pengukuran Siang/Malam'],
  ['keseimbangan', 'unbalance; dianggap menetap bila Siang DAN Malam timpang'],
  ['tegangan', 'deviasi tegangan fasa-netral terburuk dari 220 V'],
  ['netral', 'arus netral terhadap rata-rata fasa; ≤ 50 % dianggap normal, menetap bila Siang DAN Malam tinggi'],
  ['temuan', 'temuan gardu yang belum selesai, menurut prioritas P0–P3'],
] as const;

const KATEGORI = ['BAIK', 'CUKUP', 'BURUK', 'KRITIS'] as const;

type Props = Pick<HasilHi, 'bobot' | 'sejak'>;

/** Explains the index to whoever unfolds it. */
export function CaraMenghitung(props: Props) {
  const { redup } = useWarna();
  const [terbuka, setTerbuka] = useState(false);
  const Panah = terbuka ? ChevronUp : ChevronDown;
  return (
    <KartuDetail>
      <Sentuh aria-expanded={terbuka} onPress={() => setTerbuka(!terbuka)} style={gaya.saklar}>
        <Text variant="subjudul">Cara menghitung</Text>
        <Panah size={18} color={redup} />
      </Sentuh>
      {terbuka && <Penjelasan {...props} />}
    </KartuDetail>
  );
}

function Penjelasan({ bobot, sejak }: Props) {
  return (
    <>
      <View style={gaya.daftar}>
        <Kalimat>Skor 0–100 dari lima komponen berbobot:</Kalimat>
        {KOMPONEN.map(([kunci, uraian]) => (
          <View key={kunci} style={gaya.komponen}>
            <Text variant="label" style={gaya.bobot}>{`${sebagaiTeks(bobot[kunci]) || '—'} %`}</Text>
            <Kalimat style={gaya.penuh}>
              <Tegas>{LABEL_KOMPONEN_HI[kunci]}</Tegas>
              {` — ${uraian}`}
            </Kalimat>
          </View>
        ))}
      </View>
      <View style={gaya.daftar}>
        <Kalimat>Kategori:</Kalimat>
        {KATEGORI.map((kategori) => (
          <View key={kategori} style={gaya.kategori}>
            <KotakHi kategori={kategori} />
            <Kalimat>{`${LABEL_KATEGORI_HI[kategori]} ${RENTANG_KATEGORI_HI[kategori]}`}</Kalimat>
          </View>
        ))}
      </View>
      <Kalimat>
        {`Data yang dipakai: pengukuran Siang dan Malam yang sudah disetujui dalam 6 bulan terakhir (sejak ${tanggalHi(sejak)}), ditambah temuan gardu yang masih terbuka.`}
      </Kalimat>
      <Kalimat>
        Komponen tanpa data <Tegas>tidak dinilai</Tegas>
        {
          ' — tidak dianggap baik — dan bobotnya dibagi ulang ke komponen yang berdata. “Data X %” adalah porsi bobot yang berdata.'
        }
      </Kalimat>
      <Kalimat>
        Pembatas: satu komponen yang sangat buruk tidak boleh ditutupi komponen lain. Komponen di bawah 20 membuat HI
        paling tinggi 39 (Kritis); di bawah 40, HI paling tinggi 59 (Buruk). Arus netral tidak ikut pembatas ini — nilai
        di atas 100 % sering berasal dari salah ukur, bukan kerusakan.
      </Kalimat>
      <Text variant="keterangan">Bobot dan ambang ini titik awal, bukan standar JMK baku.</Text>
    </>
  );
}

function Kalimat({ style, ...teks }: TextProps) {
  return <Text variant="label" warna="sekunder" style={[gaya.kalimat, style]} {...teks} />;
}

function Tegas({ children }: { children: string }) {
  return (
    <Text warna="teks" style={gaya.tegas}>
      {children}
    </Text>
  );
}

const gaya = StyleSheet.create({
  // Takes touches up to the card's edges, but only the room of its one line.
  saklar: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', marginVertical: -12 },
  daftar: { gap: spacing.sm },
  komponen: { flexDirection: 'row', gap: spacing.md },
  kategori: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  bobot: { minWidth: 36, textAlign: 'right', fontVariant: ['tabular-nums'] },
  penuh: { flex: 1 },
  kalimat: { fontWeight: '400' },
  tegas: { fontWeight: '600' },
});
