import { router } from 'expo-router';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import ClipboardList from 'lucide-react-native/icons/clipboard-list';
import WifiOff from 'lucide-react-native/icons/wifi-off';
import { memo, useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';

import { Lencana } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { Kartu } from '@/shared/ui/Kartu';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { jenisWo } from '../jenis';
import { LABEL_PRIORITAS_WO } from '../status';
import { formatTenggat, potongCatatan } from '../teks';
import { kunciItemTugas, type ItemTugas } from '../tugas/item';
import { ruteDetailTugas } from '../tugas/rute';
import { labelStatusTampil } from '../tugas/status';
import { chipStatusTema, WARNA_PRIORITAS_WO, warnaStatusTampil, type WarnaChip } from '../warna';

const MAKS_ANGKA = 99;

interface DitugaskanKeSayaProps {
  items: readonly ItemTugas[];
  isLoading: boolean;
  dariCache?: boolean;
  /** How many tasks weren't loaded. */
  terpotong?: number;
  hitungJarak: (latitude: number | null, longitude: number | null) => string | null | undefined;
}

/** The user's open work as a panel that folds. */
export function DitugaskanKeSaya({ items, isLoading, dariCache, terpotong = 0, hitungJarak }: DitugaskanKeSayaProps) {
  const palet = useWarna();
  const gaya = gayaPanel(palet);
  const [terbuka, setTerbuka] = useState(true);
  const jumlah = items.length;
  const terlambat = items.filter((item) => item.terlambat).length;
  const Panah = terbuka ? ChevronUp : ChevronDown;
  return (
    <Kartu style={gaya.panel}>
      <Sentuh
        aria-label={`Ditugaskan ke saya, ${jumlah} tugas`}
        aria-expanded={terbuka}
        disabled={jumlah === 0}
        gayaMati={gaya.utuh}
        onPress={() => setTerbuka(!terbuka)}
        style={gaya.kepala}
      >
        <ClipboardList size={18} color={palet.aksen} />
        <Text variant="subjudul" numberOfLines={2} style={gaya.judul}>
          Ditugaskan ke saya
        </Text>
        <Lencana nada="aksen" label={jumlah > MAKS_ANGKA ? `${MAKS_ANGKA}+` : String(jumlah)} />
        {terlambat > 0 && <Lencana nada="bahaya" label={`${terlambat} terlambat`} />}
        {dariCache && <WifiOff size={14} color={palet.redup} />}
        <View style={gaya.ujung}>
          {isLoading ? (
            <ActivityIndicator size="small" color={palet.aksen} />
          ) : (
            jumlah > 0 && <Panah size={18} color={palet.redup} />
          )}
        </View>
      </Sentuh>
      {jumlah === 0 && !isLoading && <Text variant="keterangan">Belum ada tugas untuk Anda.</Text>}
      {terbuka && jumlah > 0 && (
        <ScrollView
          nestedScrollEnabled
          showsVerticalScrollIndicator={jumlah > 2}
          style={gaya.daftar}
          contentContainerStyle={gaya.isi}
        >
          {items.map((item) => (
            <KartuTugas key={kunciItemTugas(item)} tugas={item} jarak={hitungJarak(item.latitude, item.longitude)} />
          ))}
          {terpotong > 0 && (
            <Text variant="keterangan" style={gaya.sisa}>
              {`+${terpotong} tugas lainnya tidak dimuat (batas 200 per sumber).`}
            </Text>
          )}
        </ScrollView>
      )}
    </Kartu>
  );
}

/** A task in short. Its lateness is the server's. */
export const KartuTugas = memo(function KartuTugas({ tugas, jarak }: { tugas: ItemTugas; jarak?: string | null }) {
  const palet = useWarna();
  const gaya = gayaPanel(palet);
  const { sumber, jenis, jenisLabel, kode, objek, segmen, kodeGardu, prioritas, terlambat } = tugas;
  const wo = sumber === 'WO';
  const status = labelStatusTampil(tugas.statusTampil);
  const warnaPrioritas = prioritas && WARNA_PRIORITAS_WO[prioritas];
  const tenggat = formatTenggat(tugas.tenggat);
  const catatan = potongCatatan(tugas.ringkasan);
  const chip = (label: string, warna: WarnaChip) => {
    const { fg, bg } = chipStatusTema(warna, palet.gelap);
    return <Lencana label={label} warna={fg} style={{ backgroundColor: bg }} />;
  };
  return (
    <Kartu
      aria-label={`${jenisLabel} ${kode}, ${status}`}
      onPress={() => router.push(ruteDetailTugas(tugas))}
      style={[gaya.kartu, terlambat && gaya.terlambat]}
    >
      <View style={gaya.chip}>
        <Lencana
          nada={wo ? 'aksen' : 'ok'}
          label={(wo && jenisWo(jenis)?.labelPendek) || jenisLabel || (wo ? 'Work Order' : 'Temuan')}
        />
        {chip(status, warnaStatusTampil(tugas.statusTampil))}
        {prioritas && warnaPrioritas && chip(LABEL_PRIORITAS_WO[prioritas], warnaPrioritas)}
        {jarak ? (
          <Text variant="keterangan" style={gaya.ujung}>
            {jarak}
          </Text>
        ) : null}
      </View>
      <Text variant="label" numberOfLines={1} style={gaya.tebal}>
        {kode}
      </Text>
      <Text variant="keterangan" warna="sekunder" numberOfLines={1}>
        {objek || (wo ? kodeGardu : segmen) || '-'}
      </Text>
      {(tenggat ?? terlambat) && (
        <View style={gaya.chip}>
          {tenggat && (
            <Text variant="keterangan" warna={terlambat ? 'bahaya' : 'redup'}>
              {`Tenggat ${tenggat}`}
            </Text>
          )}
          {terlambat && <Lencana nada="bahaya" label="Terlambat" />}
        </View>
      )}
      {catatan ? (
        <Text variant="keterangan" numberOfLines={2}>
          {catatan}
        </Text>
      ) : null}
    </Kartu>
  );
});

const gayaPanel = buatGaya((palet) =>
  StyleSheet.create({
    panel: { gap: spacing.sm, paddingVertical: spacing.md },
    utuh: { opacity: 1 },
    kepala: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    judul: { flexShrink: 1 },
    ujung: { marginLeft: 'auto' },
    daftar: { maxHeight: 330 },
    isi: { gap: spacing.md },
    sisa: { textAlign: 'center' },
    kartu: { gap: 3, padding: spacing.lg },
    terlambat: { borderColor: palet.bahaya, backgroundColor: palet.bahayaTintMuda },
    chip: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
    tebal: { fontWeight: '700' },
  }),
);
