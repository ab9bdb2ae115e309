import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { useSkalaHuruf } from '@/shared/ui/huruf';
import type { Ikon } from '@/shared/ui/ikon';
import { Kartu } from '@/shared/ui/Kartu';
import { useWarna } from '@/shared/ui/tema';
import { TengahBaris } from '@/shared/ui/TengahBaris';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';

import { useBagianBernama } from './tuju-isian';

interface Bersama {
  /** Only draws the mark. The form's own check decides what is missing. */
  required?: boolean;
  /** Stands at the right end of the title or label. */
  aksi?: ReactNode;
  children?: ReactNode;
}

interface FormSectionProps extends Bersama {
  Icon: Ikon;
  title: string;
  description?: string;
  /** Shown when there is no description. */
  subtitle?: string;
}

/** On a narrow phone a wide action moves under the title, whose words would otherwise be split. */
const LEBAR_JUDUL = 158;

/** The card that holds one topic of a form. */
export function FormSection({ Icon, title, required, description, subtitle, aksi, children }: FormSectionProps) {
  const { sekunder } = useWarna();
  const skala = useSkalaHuruf();
  const keterangan = description ?? subtitle;
  const view = useBagianBernama(title);
  return (
    <Kartu ref={view} style={gaya.kartu}>
      <View style={gaya.baris}>
        <View style={[gaya.kepala, { flexBasis: LEBAR_JUDUL * skala }]}>
          <TengahBaris>
            <Icon size={14} color={sekunder} strokeWidth={2.25} />
          </TengahBaris>
          <View style={gaya.penuh}>
            <Text variant="label" role="heading" style={gaya.judul}>
              {title}
              {required && <TandaWajib />}
            </Text>
            {keterangan ? <Keterangan>{keterangan}</Keterangan> : null}
          </View>
        </View>
        {aksi}
      </View>
      {children}
    </Kartu>
  );
}

interface FormFieldProps extends Bersama {
  label: string;
  hint?: string;
  /** Takes the hint's place. */
  error?: string | null;
}

/** A label above an input, and a hint or an error under it. */
export function FormField({ label, required, aksi, hint, error, children }: FormFieldProps) {
  return (
    <View ref={useBagianBernama(label)} style={gaya.kolom}>
      <View style={gaya.barisLabel}>
        <Text variant="label" warna="sekunder" style={gaya.label}>
          {label}
        </Text>
        {required && (
          <Text variant="label" warna="bahaya">
            *
          </Text>
        )}
        <View style={gaya.penuh} />
        {aksi}
      </View>
      {children}
      {error ? (
        <Text variant="keterangan" warna="bahaya" role="alert" style={gaya.kecil}>
          {error}
        </Text>
      ) : hint ? (
        <Keterangan>{hint}</Keterangan>
      ) : null}
    </View>
  );
}

/** Goes inside the text of a label. Its blank doesn't break, so that it never stands alone on a line. */
export function TandaWajib() {
  return <Text warna="bahaya">{'\u00A0*'}</Text>;
}

/** The small line that explains a section or a field. */
export function Keterangan({ children }: { children: string }) {
  return (
    <Text variant="keterangan" style={gaya.kecil}>
      {children}
    </Text>
  );
}

const gaya = StyleSheet.create({
  kartu: { gap: spacing.md, padding: spacing.lg, borderRadius: radius.lg },
  baris: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.md },
  penuh: { flex: 1 },
  kepala: { flexGrow: 1, flexDirection: 'row', gap: spacing.md },
  judul: { fontSize: 13.5, fontWeight: '700' },
  kolom: { gap: spacing.xs },
  barisLabel: { flexDirection: 'row', alignItems: 'center', gap: 3 },
  label: { flexShrink: 1, fontSize: 12.5, fontWeight: '500' },
  kecil: { fontSize: 11, lineHeight: 15 },
});
