import Check from 'lucide-react-native/icons/check';
import Trash2 from 'lucide-react-native/icons/trash-2';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { DaftarKosong, TombolTambahDaftar } from '@/components/form/DaftarBaris';
import { buatGaya } from '@/shared/ui/gaya';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing } from '@/shared/ui/token';
import { Tombol, TombolIkon } from '@/shared/ui/Tombol';
import { bacaJumlah, duaArti, isJumlahValid } from '@/shared/util/angka';
import { gabungTeks } from '@/shared/util/teks';

import type { BarisIsian } from './baris';

interface BingkaiBarisProps {
  judul: string;
  onHapus: () => void;
  /** The label of the button that removes the row. */
  labelHapus?: string;
  /** The row can't be taken out now. */
  disabled?: boolean;
  children: ReactNode;
}

/** The box around an open row of a form's list. `judul` is such as "ITEM #2". */
export function BingkaiBaris({ judul, onHapus, labelHapus = `Hapus ${judul}`, disabled, children }: BingkaiBarisProps) {
  const gaya = gayaBingkai(useWarna());
  return (
    <View role="group" aria-label={judul} style={gaya.kotak}>
      <View style={gaya.kepala}>
        <Text variant="rubrik" warna="aksen">
          {judul}
        </Text>
        <TombolIkon
          label={labelHapus}
          Icon={Trash2}
          nada="bahaya"
          sisi={30}
          ukuranIkon={16}
          disabled={disabled}
          onPress={onHapus}
        />
      </View>
      {children}
    </View>
  );
}

/** Folds a row, once it has its amount. */
export function TombolSimpanBaris({ label, jumlah, onPress }: { label: string; jumlah: string; onPress: () => void }) {
  const arti = duaArti(jumlah);
  return isJumlahValid(jumlah) && !arti ? (
    <Tombol label={label} Icon={Check} onPress={onPress} />
  ) : (
    <Tombol label={arti ? `Tulis ${arti}` : 'Isi jumlah dulu'} rupa="garis" nada="netral" disabled />
  );
}

interface TambahBarisProps {
  daftar: readonly BarisIsian[];
  /** The texts of the empty list. */
  kosong: { judul: string; keterangan: string };
  /** The button under a list that has rows. */
  label: string;
  onTambah: () => void;
}

/** Ends a list. It shows nothing while a row is open, so that rows are filled in one at a time. */
export function TambahBaris({ daftar, kosong, label, onTambah }: TambahBarisProps) {
  if (daftar.length === 0) return <DaftarKosong {...kosong} labelTambah="Tambah" onTambah={onTambah} />;
  return daftar.every(({ terlipat }) => terlipat) && <TombolTambahDaftar label={label} onPress={onTambah} />;
}

/** "2,5 m": the amount as it was read, or as it was typed while that may mean two things. Empty without an amount. */
export function teksJumlah({ jumlah, satuan }: BarisIsian): string {
  const dibaca = duaArti(jumlah) ? null : bacaJumlah(jumlah);
  const teks = dibaca === null ? jumlah.trim() : String(dibaca).replace('.', ',');
  return teks && gabungTeks(' ', [teks, satuan]);
}

const gayaBingkai = buatGaya((palet) =>
  StyleSheet.create({
    kotak: {
      gap: spacing.md,
      paddingTop: spacing.sm,
      paddingBottom: 10,
      paddingHorizontal: 10,
      borderWidth: 1,
      borderRadius: radius.lg,
      borderColor: palet.garis,
      backgroundColor: palet.kanvas,
    },
    kepala: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  }),
);
