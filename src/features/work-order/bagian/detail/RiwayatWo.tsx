import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { Lencana } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { gabungTeks } from '@/shared/util/teks';
import { useSekarang } from '@/shared/util/use-sekarang';

import type { DetailWorkOrder, RiwayatWo as Langkah } from '../../rekaman';
import { labelStatusWo } from '../../status';
import { labelAksiRiwayat, waktuRelatif } from '../../teks';

const turun = (a: Langkah, b: Langkah) => (b.seq ?? 0) - (a.seq ?? 0) || (b.at ?? '').localeCompare(a.at ?? '');

/** What has happened to a work order, the newest first. It opens with a tap. */
export function RiwayatWo({ wo: { workflowHistory, catatan } }: { wo: DetailWorkOrder }) {
  const palet = useWarna();
  const gaya = gayaRiwayat(palet);
  const [terbuka, setTerbuka] = useState(false);
  const { length } = workflowHistory;
  if (length === 0) return null;
  const tampil = [...workflowHistory].sort(turun).slice(0, terbuka ? length : 1);
  const Panah = terbuka ? ChevronUp : ChevronDown;
  return (
    <KartuDetail>
      <Sentuh
        aria-label={terbuka ? 'Tutup riwayat' : 'Buka seluruh riwayat'}
        aria-expanded={terbuka}
        disabled={length === 1}
        gayaMati={gaya.utuh}
        onPress={() => setTerbuka(!terbuka)}
        style={gaya.kepala}
      >
        <Text variant="subjudul">Riwayat</Text>
        <Lencana label={String(length)} />
        {length > 1 && (
          <View style={gaya.ujung}>
            <Text variant="label" warna="aksen">
              {terbuka ? 'Tutup' : 'Lihat semua'}
            </Text>
            <Panah size={16} color={palet.aksen} />
          </View>
        )}
      </Sentuh>
      <View>
        {tampil.map((langkah, ke) => (
          <BarisRiwayat
            key={langkah.seq ?? ke}
            langkah={langkah}
            catatan={catatan}
            terbaru={ke === 0}
            terakhir={ke === tampil.length - 1}
          />
        ))}
      </View>
    </KartuDetail>
  );
}

interface BarisProps {
  langkah: Langkah;
  /** The work order's own note, which isn't repeated. */
  catatan: string;
  terbaru: boolean;
  terakhir: boolean;
}

function BarisRiwayat({ langkah: { action = '', to, byName, at, note }, catatan, terbaru, terakhir }: BarisProps) {
  const palet = useWarna();
  const gaya = gayaRiwayat(palet);
  const waktu = waktuRelatif(at, useSekarang()) ?? (at || '-');
  const isi = note?.trim();
  return (
    <View style={gaya.baris}>
      <View style={gaya.jalur}>
        <View style={[gaya.titik, terbaru && { backgroundColor: palet.aksenIsi }]} />
        {!terakhir && <View style={gaya.garis} />}
      </View>
      <View style={[gaya.isi, !terakhir && gaya.berjarak]}>
        <Text variant="label" style={gaya.tebal}>
          {gabungTeks(' → ', [labelAksiRiwayat(action), to && labelStatusWo(to)])}
        </Text>
        <Text variant="keterangan">{gabungTeks(' · ', [byName, waktu])}</Text>
        {isi && isi !== catatan.trim() ? (
          <Text variant="isi" warna="sekunder">
            {isi}
          </Text>
        ) : null}
      </View>
    </View>
  );
}

const gayaRiwayat = buatGaya((palet) =>
  StyleSheet.create({
    // As high as the other cards' titles. The target reaches beyond it.
    kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, minHeight: 24 },
    utuh: { opacity: 1 },
    ujung: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs, marginLeft: 'auto' },
    baris: { flexDirection: 'row', gap: spacing.lg },
    jalur: { alignItems: 'center', paddingTop: 5 },
    titik: { width: 10, height: 10, borderRadius: radius.full, backgroundColor: palet.slate[300] },
    garis: { flex: 1, width: 2, backgroundColor: palet.garisHalus },
    isi: { flex: 1 },
    berjarak: { paddingBottom: spacing.lg },
    tebal: { fontWeight: '700' },
  }),
);
