import Monitor from 'lucide-react-native/icons/monitor';
import Smartphone from 'lucide-react-native/icons/smartphone';
import { StyleSheet, View } from 'react-native';

import type { WorkflowHistoryEntry } from '@/shared/laporan/rekaman';
import { Lencana } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { teksBerwarnaTema } from '@/shared/ui/kontras';
import type { Palet } from '@/shared/ui/palet';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { formatDateTime } from '@/shared/util/wita';

import { tampilanLangkah } from './riwayat';
import { warnaViaOffline } from './warna';

function warnaVia(kanal: string, palet: Palet): { latar: string; teks: string } {
  if (kanal === 'mobile') return { latar: palet.biru[100], teks: palet.biru[700] };
  return kanal === 'api' ? { latar: palet.abu[100], teks: palet.redup } : warnaViaOffline(palet.gelap);
}

/** The channel through which something was sent. */
export function ViaBadge({ via }: { via: string }) {
  const palet = useWarna();
  const kanal = via.toLowerCase();
  const { latar, teks } = warnaVia(kanal, palet);
  return (
    <Lencana
      label={via.toUpperCase()}
      Icon={kanal === 'mobile' ? Smartphone : Monitor}
      warna={teks}
      style={{ backgroundColor: latar }}
      gayaLabel={gayaRiwayat(palet).via}
    />
  );
}

/** The steps of a report, in the order given, joined by a line. */
export function RiwayatTimeline({ entries }: { entries: readonly WorkflowHistoryEntry[] }) {
  const gaya = gayaRiwayat(useWarna());
  if (entries.length === 0) {
    return (
      <Text variant="keterangan" style={gaya.kosong}>
        Belum ada riwayat aktivitas
      </Text>
    );
  }
  return (
    <View role="list">
      {entries.map((entry, nomor) => (
        <RiwayatEntry key={nomor} entry={entry} isLast={nomor === entries.length - 1} />
      ))}
    </View>
  );
}

function RiwayatEntry({ entry, isLast }: { entry: WorkflowHistoryEntry; isLast: boolean }) {
  const palet = useWarna();
  const gaya = gayaRiwayat(palet);
  const { from, to, via, note } = entry;
  const { label, warna } = tampilanLangkah(entry.action);
  const pelaku = entry.byName || entry.byEmail || entry.by;
  const waktu = formatDateTime(entry.at);
  return (
    <View role="listitem" style={gaya.langkah}>
      <View style={gaya.rel}>
        <View style={[gaya.titik, { backgroundColor: warna }]} />
        {!isLast && <View style={gaya.garis} />}
      </View>
      <View style={[gaya.isi, !isLast && gaya.berlanjut]}>
        <View style={gaya.baris}>
          <Text variant="label" style={[gaya.label, { color: teksBerwarnaTema(warna, palet.gelap) }]}>
            {label}
          </Text>
          {from && to && from !== to ? <Text variant="keterangan">{`${from} → ${to}`}</Text> : null}
        </View>
        {pelaku || waktu ? (
          <View style={gaya.baris}>
            {pelaku ? (
              <Text variant="keterangan" warna="sekunder" numberOfLines={1} style={gaya.pelaku}>
                {pelaku}
              </Text>
            ) : null}
            {entry.byRole ? <Text variant="keterangan">{`· ${entry.byRole}`}</Text> : null}
            {waktu ? <Text variant="keterangan">{`· ${waktu}`}</Text> : null}
            {via ? <ViaBadge via={via} /> : null}
          </View>
        ) : null}
        {note ? (
          <Text variant="isi" warna="sekunder" style={gaya.catatan}>
            {note}
          </Text>
        ) : null}
      </View>
    </View>
  );
}

const gayaRiwayat = buatGaya((palet) =>
  StyleSheet.create({
    via: { fontSize: 9.5, lineHeight: 13, fontWeight: '700' },
    kosong: { paddingVertical: spacing.lg, textAlign: 'center' },
    langkah: { flexDirection: 'row', gap: spacing.lg },
    rel: { alignItems: 'center', gap: spacing.xs, paddingTop: 5 },
    titik: { width: 8, height: 8, borderRadius: radius.full },
    garis: { flex: 1, width: 1, backgroundColor: palet.garis },
    isi: { flex: 1, gap: spacing.xs },
    berlanjut: { paddingBottom: spacing.xl },
    baris: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.sm, rowGap: spacing.xs },
    label: { fontWeight: '700' },
    pelaku: { flexShrink: 1, fontWeight: '600' },
    catatan: { paddingLeft: spacing.md, borderLeftWidth: 2, borderLeftColor: palet.garis, fontStyle: 'italic' },
  }),
);
