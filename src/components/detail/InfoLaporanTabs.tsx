import { useMemo, useState, type PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';

import { BilahTab } from '@/components/daftar/BilahTab';
import type { WorkflowHistoryEntry } from '@/shared/laporan/rekaman';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { LencanaEksekutor } from './Eksekutor';
import { urutkanRiwayat } from './riwayat';
import { RiwayatTimeline, ViaBadge } from './RiwayatTimeline';

/** Texts are shown as they are given. */
export interface InfoLaporanTabsProps {
  createdBy: string | null;
  createdAt: string | null;
  updatedAt: string | null;
  via: string | null;
  history: readonly WorkflowHistoryEntry[] | null;
  /** Left out for the reports that have none; null shows a dash. */
  eksekutor?: string | null;
  pelaksana?: string | null;
  /** When it is given, the executor's row shows a link that calls it. */
  onUbahEksekutor?: () => void;
}

/** Who made a report and when, and in a second tab all that has happened to it. */
export function InfoLaporanTabs(props: InfoLaporanTabsProps) {
  const gaya = gayaInfo(useWarna());
  const [tab, setTab] = useState<'info' | 'riwayat'>('info');
  const riwayat = useMemo(() => urutkanRiwayat(props.history ?? []), [props.history]);
  const semua = [
    { key: 'info', label: 'Info' },
    { key: 'riwayat', label: riwayat.length > 0 ? `Riwayat (${riwayat.length})` : 'Riwayat' },
  ] as const;
  return (
    <View style={gaya.blok}>
      <BilahTab semua={semua} tab={tab} onChange={setTab} style={gaya.bilah} />
      {tab === 'info' ? <TabInfo {...props} /> : <RiwayatTimeline entries={riwayat} />}
    </View>
  );
}

function TabInfo({
  createdBy,
  createdAt,
  updatedAt,
  via,
  eksekutor,
  pelaksana,
  onUbahEksekutor,
}: InfoLaporanTabsProps) {
  const gaya = gayaInfo(useWarna());
  const pihakLain = eksekutor === 'NON-YANTEK';
  return (
    <View style={gaya.daftar}>
      <DetailRow label="Dibuat oleh" value={createdBy} />
      <DetailRow label="Dibuat pada" value={createdAt} />
      <DetailRow label="Terakhir edit" value={updatedAt === createdAt ? null : updatedAt} />
      {eksekutor !== undefined && (
        <Baris label="Eksekutor">
          <View style={gaya.eksekutor}>
            <LencanaEksekutor nilai={eksekutor} />
            {pihakLain && pelaksana ? (
              <Text variant="label" numberOfLines={2} style={gaya.pelaksana}>
                {`· ${pelaksana}`}
              </Text>
            ) : null}
            {onUbahEksekutor && (
              <Sentuh onPress={onUbahEksekutor} style={gaya.ubah}>
                <Text variant="label" warna="aksen">
                  {pihakLain ? 'Ubah pelaksana' : 'Ubah'}
                </Text>
              </Sentuh>
            )}
          </View>
        </Baris>
      )}
      {via ? (
        <Baris label="Dikirim via">
          <ViaBadge via={via} />
        </Baris>
      ) : null}
    </View>
  );
}

function Baris({ label, children }: PropsWithChildren<{ label: string }>) {
  const gaya = gayaInfo(useWarna());
  return (
    <View style={gaya.baris}>
      <Text variant="keterangan" style={gaya.label}>
        {label}
      </Text>
      {children}
    </View>
  );
}

function DetailRow({ label, value }: { label: string; value: string | null }) {
  const gaya = gayaInfo(useWarna());
  if (!value) return null;
  return (
    <Baris label={label}>
      <Text variant="label" style={gaya.nilai}>
        {value}
      </Text>
    </Baris>
  );
}

const gayaInfo = buatGaya((palet) =>
  StyleSheet.create({
    blok: { gap: spacing.lg, marginTop: -spacing.md },
    bilah: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: palet.garis },
    daftar: { gap: spacing.md },
    baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    label: { width: 82 },
    nilai: { flex: 1 },
    // On a narrow phone the link moves under a long name.
    eksekutor: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.sm },
    pelaksana: { flexGrow: 1, flexShrink: 1, flexBasis: 110 },
    // The negative margin makes the link easy to hit without making its row taller.
    ubah: { minWidth: 48, marginLeft: 'auto', marginVertical: -14, alignItems: 'flex-end', justifyContent: 'center' },
  }),
);
