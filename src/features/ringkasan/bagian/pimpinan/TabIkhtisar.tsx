/*
 * Gives the first view of a period: key figures, sentences, a list of what needs attention and the
 * map of feeders. Outages are reduced to the chosen unit on the device, and the result feeds both
 * their tile and the sentences. The other figures are taken from `data` without a further filter.
 * Work orders, maintenance and outages may be missing, in which case their tiles show a
 * placeholder and not a zero.
 */
import { router } from 'expo-router';
import ChevronRight from 'lucide-react-native/icons/chevron-right';
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { KartuDetail } from '@/components/detail/KartuDetail';
import { denganPeriode, type PeriodeHitungan } from '@/shared/dashboard/periode-alamat';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { fmtAngka } from '@/shared/util/angka';
import { tulisTanggal } from '@/shared/util/wita';

import type { SaringanRingkasan } from '../../api';
import { angkaAtauStrip, pct, terbuka } from '../../aturan/angka';
import { ringkasGangguan } from '../../aturan/gangguan';
import { kalimatIkhtisar, temuanMasuk } from '../../aturan/kalimat-pimpinan';
import { jumlahPemeliharaan } from '../../aturan/modul';
import { susunPerhatian, type DataRingkasan, type ItemPerhatian } from '../../aturan/perhatian';
import { WARNA_BATANG } from '../../warna';
import { gayaBaris, Kosong } from '../Baris';
import { KisiKpi, Kpi } from '../Kpi';
import { PetaTemuan } from './PetaTemuan';

interface TabIkhtisarProps {
  data: DataRingkasan;
  periode: PeriodeHitungan;
  saringan: SaringanRingkasan;
}

/** How the period went, and what needs attention first. The ULP narrows only the outages, which the server sends whole. */
export function TabIkhtisar({ data, periode, saringan: { from, ulp } }: TabIkhtisarProps) {
  // The ages must not move while somebody reads them.
  const [sejak] = useState(Date.now);
  // Recounted only for new outages or another unit. Missing outages stay empty, and the tile shows
  // the placeholder.
  const gangguan = useMemo(() => data.gangguan && ringkasGangguan(data.gangguan, ulp), [data.gangguan, ulp]);
  // `sejak` is read once on mount, so a render or a refresh while the tab stays mounted measures
  // ages from the same moment. Coming back from another tab mounts this one again and takes a new
  // time.
  const perhatian = useMemo(() => susunPerhatian(data, sejak), [data, sejak]);
  const { status, umur, perPenyulang } = data.temuan;
  // An empty module list gives null, so the tile shows a placeholder and not a total of 0.
  const pemeliharaan = data.modul.length > 0 ? jumlahPemeliharaan(data.modul) : null;
  // Two kinds of absence are kept apart: without work orders the value stays empty and shows as a
  // placeholder, while work orders with no entry for this status count as 0.
  const menunggu = data.tugas && (data.tugas.statusTampil.MENUNGGU_PERSETUJUAN ?? 0);
  // Without a start date nothing is cut off, so the note about older findings is left out.
  const hariPertama = from && tulisTanggal(from);
  // Tiles are highlighted only for counts other than zero; the `!!` also covers a missing count,
  // which would otherwise pass as different from zero. The sentences serve as their own keys and
  // so must differ from one another. The attention list is drawn in the order in which
  // `susunPerhatian` returns it, which the caption describes as heaviest first.
  return (
    <>
      <KisiKpi>
        <Kpi label="Selesai" nilai={pct(status.selesai, temuanMasuk(data), 1)} />
        <Kpi label="Terbuka" nilai={fmtAngka(terbuka(status))} />
        <Kpi label="Belum tugas" nilai={fmtAngka(status.belum)} nada={status.belum !== 0 && 'perhatian'} />
        <Kpi label="Umur > 90 hari" nilai={fmtAngka(umur.gt90)} nada={umur.gt90 !== 0 && 'perhatian'} />
        <Kpi
          label="WO terlambat"
          nilai={angkaAtauStrip(data.tugas?.terlambat)}
          nada={!!data.tugas?.terlambat && 'kritis'}
        />
        <Kpi label="WO menunggu" nilai={angkaAtauStrip(menunggu)} nada={!!menunggu && 'perhatian'} />
        <Kpi label="Pemeliharaan" nilai={angkaAtauStrip(pemeliharaan?.total)} />
        <Kpi
          label="Menunggu setuju"
          nilai={angkaAtauStrip(pemeliharaan?.menunggu)}
          nada={!!pemeliharaan?.menunggu && 'perhatian'}
        />
        <Kpi label="Gangguan" nilai={angkaAtauStrip(gangguan?.kejadian.length)} />
      </KisiKpi>
      {/* In January, most of what is open is older. */}
      {hariPertama && (
        <Text variant="keterangan" warna="sekunder">
          {`Temuan dari sebelum ${hariPertama} tidak dihitung, juga yang masih terbuka.`}
        </Text>
      )}
      <KartuDetail>
        {kalimatIkhtisar(data, gangguan).map((kalimat) => (
          <Text key={kalimat} variant="label" warna="sekunderLembut" style={gaya.kalimat}>
            {kalimat}
          </Text>
        ))}
      </KartuDetail>
      <KartuDetail
        judul="Perlu perhatian"
        keterangan={perhatian.length > 0 ? `${perhatian.length} hal, terberat dulu` : undefined}
      >
        {perhatian.length > 0 ? (
          <View>
            {perhatian.map((item) => (
              <BarisPerhatian key={item.kunci} item={item} periode={periode} />
            ))}
          </View>
        ) : (
          <Kosong teks="Tidak ada yang perlu perhatian khusus di periode ini." />
        )}
      </KartuDetail>
      <PetaTemuan perPenyulang={perPenyulang} />
    </>
  );
}

interface BarisPerhatianProps {
  item: ItemPerhatian;
  periode: PeriodeHitungan;
}

/**
 * A tappable row of the attention list. It opens the item's own route with the period of this
 * summary added, so the target can show the same span.
 */
function BarisPerhatian({ item: { nada, judul, rincian, rute }, periode }: BarisPerhatianProps) {
  const palet = useWarna();
  // Sets both the colour of the strip and the first word of the spoken label, since a screen
  // reader can't convey the colour. Any other `nada` is treated as a plain warning.
  const kritis = nada === 'kritis';
  return (
    <Sentuh
      aria-label={`${kritis ? 'Kritis' : 'Perhatian'}: ${judul}`}
      onPress={() => router.navigate(denganPeriode(rute, periode))}
      style={[gaya.baris, gayaBaris(palet).bergaris]}
    >
      <View style={[gaya.pita, { backgroundColor: kritis ? WARNA_BATANG.bahaya : palet.kuning[600] }]} />
      <View style={gaya.isi}>
        <Text variant="label">{judul}</Text>
        <Text variant="keterangan" numberOfLines={2}>
          {rincian}
        </Text>
      </View>
      <ChevronRight size={16} color={palet.pudar} />
    </Sentuh>
  );
}

/**
 * `alignSelf: 'stretch'` makes the strip as tall as its row, which grows with the text from a
 * minimum of 56.
 */
const gaya = StyleSheet.create({
  kalimat: { fontWeight: '400' },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg, minHeight: 56, paddingVertical: spacing.md },
  pita: { alignSelf: 'stretch', width: 4, borderRadius: radius.full },
  isi: { flex: 1, gap: 1 },
});
