import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { memo, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { buatGaya } from '@/shared/ui/gaya';
import { Kartu } from '@/shared/ui/Kartu';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { fontSize, radius, spacing } from '@/shared/ui/token';

import type { ItemTugas } from '../tugas/item';
import { ringkasPerUlp, TANPA_ULP, type AngkaUlp, type BarisUlp } from '../tugas/ringkasan';
import type { StatusTampil } from '../tugas/status';
import { chipStatusTema, WARNA_STATUS_TAMPIL } from '../warna';

interface Kolom {
  nama: keyof AngkaUlp;
  judul: string;
  /** Enough for the title. The unit's name takes the rest. */
  lebar: number;
  /** The colour of its dot in the header. Lateness isn't totalled there. */
  status?: StatusTampil;
  /** Its figures call for the team lead. */
  penting?: boolean;
}

const KOLOM: readonly Kolom[] = [
  { nama: 'ditugaskan', judul: 'Deleg', lebar: 32, status: 'DITUGASKAN' },
  { nama: 'dikerjakan', judul: 'Progres', lebar: 44, status: 'DIKERJAKAN' },
  { nama: 'menunggu', judul: 'Pending', lebar: 43, status: 'MENUNGGU_PERSETUJUAN', penting: true },
  { nama: 'ditolak', judul: 'Ditolak', lebar: 43, status: 'DIKEMBALIKAN', penting: true },
  { nama: 'revisi', judul: 'Revisi', lebar: 34, status: 'REVISI', penting: true },
  { nama: 'terlambat', judul: 'Telat', lebar: 32, penting: true },
];

/** The width of a name such as "Lawaro Kota", which the narrowest phone shows whole. */
const LEBAR_ULP = 80;

interface RingkasanTlProps {
  tugas: readonly ItemTugas[];
  /** The units that the caller's list is filtered by. */
  ulpAktif: readonly string[];
  onPilihUlp: (ulp: string) => void;
}

/** How far the work of each ULP is, as a table that folds. A tap on a unit filters by it. */
export const RingkasanTl = memo(function RingkasanTl({ tugas, ulpAktif, onPilihUlp }: RingkasanTlProps) {
  const palet = useWarna();
  const gaya = gayaTabel(palet);
  const [terbuka, setTerbuka] = useState(true);
  const daftar = useMemo(() => ringkasPerUlp(tugas), [tugas]);
  if (daftar.length === 0) return null;
  const Panah = terbuka ? ChevronUp : ChevronDown;

  return (
    <Kartu style={gaya.kartu}>
      <Sentuh
        aria-label="Ringkasan per ULP"
        aria-expanded={terbuka}
        onPress={() => setTerbuka(!terbuka)}
        style={gaya.kepala}
      >
        <Text variant="subjudul" numberOfLines={1} mengecil style={gaya.judul}>
          Ringkasan per ULP
        </Text>
        {KOLOM.map(({ nama, status }) =>
          status ? (
            <Angka
              key={nama}
              warna={WARNA_STATUS_TAMPIL[status].fg}
              nilai={daftar.reduce((jumlah, baris) => jumlah + baris[nama], 0)}
            />
          ) : null,
        )}
        <Panah size={18} color={palet.redup} />
      </Sentuh>
      {terbuka && (
        <View>
          <View style={gaya.baris}>
            <Text variant="rubrik" style={gaya.ulp}>
              ULP
            </Text>
            {KOLOM.map(({ nama, judul, lebar }) => (
              <Text
                key={nama}
                variant="rubrik"
                numberOfLines={1}
                maxFontSizeMultiplier={1}
                style={[gaya.judulKolom, { flexBasis: lebar }]}
              >
                {judul.toUpperCase()}
              </Text>
            ))}
          </View>
          {daftar.map((baris) => (
            <BarisTabel
              key={baris.ulp}
              baris={baris}
              aktif={ulpAktif.includes(baris.ulp)}
              onPress={() => onPilihUlp(baris.ulp)}
            />
          ))}
        </View>
      )}
    </Kartu>
  );
});

interface BarisTabelProps {
  baris: BarisUlp;
  aktif: boolean;
  onPress: () => void;
}

function BarisTabel({ baris, aktif, onPress }: BarisTabelProps) {
  const palet = useWarna();
  const gaya = gayaTabel(palet);
  const warna = ({ status = 'DIKEMBALIKAN' }: Kolom) => chipStatusTema(WARNA_STATUS_TAMPIL[status], palet.gelap).fg;
  return (
    <Sentuh
      aria-label={`Saring ULP ${baris.ulp}`}
      aria-selected={aktif}
      disabled={baris.ulp === TANPA_ULP}
      gayaMati={gaya.utuh}
      onPress={onPress}
      style={[gaya.baris, gaya.barisUlp, aktif && gaya.aktif]}
    >
      <Text variant="label" warna={aktif ? 'aksen' : 'teks'} numberOfLines={1} style={gaya.ulp}>
        {baris.ulp}
      </Text>
      {KOLOM.map((kolom) => {
        const nilai = baris[kolom.nama];
        const menonjol = kolom.penting && nilai > 0 && [gaya.tebal, { color: warna(kolom) }];
        return (
          <Text
            key={kolom.nama}
            variant="keterangan"
            warna="sekunder"
            style={[gaya.angka, { flexBasis: kolom.lebar }, menonjol]}
          >
            {nilai || '–'}
          </Text>
        );
      })}
    </Sentuh>
  );
}

/** A figure behind the dot of its status. */
function Angka({ warna, nilai }: { warna: string; nilai: number }) {
  const gaya = gayaTabel(useWarna());
  return (
    <View style={gaya.total}>
      <View style={[gaya.titik, { backgroundColor: warna }]} />
      <Text variant="keterangan" warna="sekunder" style={gaya.tebal}>
        {nilai}
      </Text>
    </View>
  );
}

const gayaTabel = buatGaya((palet) =>
  StyleSheet.create({
    kartu: { padding: spacing.sm },
    kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, paddingHorizontal: spacing.xs },
    judul: { flex: 1, fontSize: fontSize.sm },
    total: { flexDirection: 'row', alignItems: 'center', gap: 3 },
    titik: { width: 7, height: 7, borderRadius: 4 },
    baris: { flexDirection: 'row', alignItems: 'center', gap: 1, paddingHorizontal: spacing.xs },
    barisUlp: { borderTopWidth: 1, borderTopColor: palet.garisHalus },
    aktif: { borderRadius: radius.md, backgroundColor: palet.aksenTint },
    utuh: { opacity: 1 },
    ulp: { flexGrow: 1, flexShrink: 1, flexBasis: LEBAR_ULP },
    // A little of the room beside the units' names keeps the titles apart.
    judulKolom: { flexGrow: 0.08, flexShrink: 0, fontSize: fontSize.axis, letterSpacing: -0.3, textAlign: 'right' },
    angka: { flexGrow: 0.08, flexShrink: 0, textAlign: 'right', fontVariant: ['tabular-nums'] },
    tebal: { fontWeight: '700' },
  }),
);
