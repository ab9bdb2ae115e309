import Check from 'lucide-react-native/icons/check';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { PERIOD_OPTIONS } from '@/shared/dashboard/periode';
import { Sentuh } from '@/shared/ui/Sentuh';
import { BottomSheet } from '@/shared/ui/sheet/BottomSheet';
import { KepalaLembar } from '@/shared/ui/sheet/KepalaLembar';
import { SheetScrollView } from '@/shared/ui/sheet/SheetScrollView';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { spacing } from '@/shared/ui/token';

import { MODE_COLLAGE, type CakupanGaleri, type SaringanGaleri } from '../saringan';

export type NamaLembar = keyof SaringanGaleri;

interface Props {
  terbuka: NamaLembar | null;
  saringan: SaringanGaleri;
  cakupan: CakupanGaleri;
  onUbah: (ubahan: Partial<SaringanGaleri>) => void;
  onClose: () => void;
}

/** The sheets of the gallery's three filters. That of the modules stays open, since several can be chosen. */
export function LembarSaringan({ terbuka, saringan, cakupan, onUbah, onClose }: Props) {
  function pilih(ubahan: Partial<SaringanGaleri>): void {
    onUbah(ubahan);
    onClose();
  }
  const berkolase = cakupan.berkolase.map(({ label }) => label).join(', ');

  return (
    <>
      <Lembar visible={terbuka === 'period'} judul="Periode" onClose={onClose}>
        {PERIOD_OPTIONS.map(({ key, label }) => (
          <Baris
            key={key}
            role="radio"
            label={label}
            terpilih={key === saringan.period}
            onPress={() => pilih({ period: key })}
          />
        ))}
      </Lembar>
      <Lembar
        visible={terbuka === 'modul'}
        judul="Modul"
        catatan="Tidak ada yang dipilih = semua modul yang bisa Anda akses."
        onClose={onClose}
      >
        {cakupan.diizinkan.map(({ key, label }) => {
          const terpilih = saringan.modul.includes(key);
          const modul = terpilih ? saringan.modul.filter((lain) => lain !== key) : [...saringan.modul, key];
          return (
            <Baris key={key} role="checkbox" label={label} terpilih={terpilih} onPress={() => onUbah({ modul })} />
          );
        })}
      </Lembar>
      <Lembar
        visible={terbuka === 'collage'}
        judul="Foto collage"
        catatan={`Collage = gabungan sebelum + sesudah yang dirakit aplikasi. Ada di ${berkolase}.`}
        onClose={onClose}
      >
        {MODE_COLLAGE.map(({ key, label, desc }) => (
          <Baris
            key={key}
            role="radio"
            label={label}
            keterangan={desc}
            terpilih={key === saringan.collage}
            onPress={() => pilih({ collage: key })}
          />
        ))}
      </Lembar>
    </>
  );
}

interface LembarProps {
  visible: boolean;
  judul: string;
  catatan?: string;
  onClose: () => void;
  children: ReactNode;
}

function Lembar({ visible, judul, catatan, onClose, children }: LembarProps) {
  return (
    <BottomSheet visible={visible} onClose={onClose} dragToClose="anywhere">
      <KepalaLembar judul={judul} keterangan={catatan} />
      <SheetScrollView>{children}</SheetScrollView>
    </BottomSheet>
  );
}

interface BarisProps {
  role: 'radio' | 'checkbox';
  label: string;
  keterangan?: string;
  terpilih: boolean;
  onPress: () => void;
}

function Baris({ role, label, keterangan, terpilih, onPress }: BarisProps) {
  const { aksen } = useWarna();
  return (
    <Sentuh role={role} aria-label={label} aria-checked={terpilih} onPress={onPress} style={gaya.baris}>
      <View style={gaya.teks}>
        <Text variant="subjudul" warna={terpilih ? 'aksen' : 'teks'} style={!terpilih && gaya.biasa}>
          {label}
        </Text>
        {keterangan ? <Text variant="keterangan">{keterangan}</Text> : null}
      </View>
      {terpilih && <Check size={18} color={aksen} />}
    </Sentuh>
  );
}

const gaya = StyleSheet.create({
  baris: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.lg,
    paddingHorizontal: spacing.xl,
    paddingVertical: spacing.md,
  },
  teks: { flex: 1, gap: 1 },
  biasa: { fontWeight: '500' },
});
