import Trash2 from 'lucide-react-native/icons/trash-2';
import { memo, useEffect, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { ChipSaran } from '@/components/form/ChipSaran';
import { Keterangan } from '@/components/form/FormSection';
import { hapusDariDaftar } from '@/components/form/hapus-beruntun';
import { PilihanSegmen } from '@/components/form/PilihanSegmen';
import { QuickSearchField } from '@/components/form/QuickSearchField';
import { StepperInput } from '@/components/form/StepperInput';
import type { KlasifikasiTemuan, ObjekTemuan, TemuanJenisEntry } from '@/shared/master/aturan';
import { useMasterTemuan } from '@/shared/master/data';
import type { KomponenGardu } from '@/shared/master/komponen';
import { useTemuanJenisEntries, useTemuanPrioritasOptions } from '@/shared/master/opsi';
import { isiDaftar } from '@/shared/master/saring';
import { buatGaya } from '@/shared/ui/gaya';
import { hapticLight } from '@/shared/ui/haptics';
import { useSkalaHuruf } from '@/shared/ui/huruf';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing, TARGET_SENTUH } from '@/shared/ui/token';
import { TombolIkon } from '@/shared/ui/Tombol';
import { isJumlahValid } from '@/shared/util/angka';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import {
  chipSaranTemuan,
  klasifikasiDariItems,
  klasifikasiKategori,
  kunciJenis,
  LABEL_KLASIFIKASI,
  lengkapiDariMaster,
  priorityLabel,
  priorityRank,
  tambahJenis,
  type SaranTemuan,
  type TemuanItemIsian,
} from '../item';

type Items = readonly TemuanItemIsian[];

interface TemuanItemsSectionProps {
  items: Items;
  /** The user's changes. */
  onChange: (items: Items) => void;
  /** The rows with what the master data knows of them. It is no input of the user: hand it to `form.fill`. */
  onLengkap: (items: Items) => void;
  /** As the form has it. It is only compared, so that `onKlasifikasiChange` tells of changes alone. */
  klasifikasi?: KlasifikasiTemuan | null;
  onKlasifikasiChange?: (klasifikasi: KlasifikasiTemuan | null) => void;
  /** Offers only the kinds of substations, or of the network. */
  objek?: ObjekTemuan;
  /** The part of a substation whose kinds come first. */
  komponen?: KomponenGardu;
  saran?: readonly SaranTemuan[];
  /** Holds instead of the class that follows from the rows. */
  klasifikasiTetap?: KlasifikasiTemuan;
}

const TANPA_SARAN: readonly SaranTemuan[] = [];

/** What was found: kinds from the master catalogue, each with its quantity and priority. All are of one class. */
export function TemuanItemsSection(props: TemuanItemsSectionProps) {
  const { items, onChange, onLengkap, klasifikasi = null, onKlasifikasiChange, saran = TANPA_SARAN } = props;
  const berlaku = props.klasifikasiTetap ?? klasifikasiDariItems(items);
  const entries = useTemuanJenisEntries(berlaku, props.objek, props.komponen);
  const opsiPrioritas = useTemuanPrioritasOptions();
  const prioritas = useMemo(
    () => [...opsiPrioritas].sort((a, b) => priorityRank(a) - priorityRank(b)),
    [opsiPrioritas],
  );
  const master = isiDaftar(useMasterTemuan().data?.temuan);
  const chip = useMemo(() => chipSaranTemuan(saran, entries, items), [saran, entries, items]);
  const gaya = gayaBagian(useWarna());
  // The list ends in the middle of the fifth hit's name, also with enlarged letters, which tells that there are more.
  const tinggiHasil = 58 + 150 * useSkalaHuruf();

  const lengkapi = useFungsiStabil(() => {
    const lengkap = lengkapiDariMaster(items, master);
    if (lengkap !== items) onLengkap(lengkap);
  });
  useEffect(lengkapi, [lengkapi, master, items.length]);

  function kabarkan(baru: KlasifikasiTemuan | null): void {
    if (baru !== klasifikasi) onKlasifikasiChange?.(baru);
  }
  function tambah(entri: TemuanJenisEntry | undefined): void {
    if (!entri) return;
    const baru = tambahJenis(items, entri, master);
    onChange(baru);
    if (baru.length > items.length) kabarkan(klasifikasiKategori(entri.kategori));
  }
  const ubah = useFungsiStabil((key: string, perubahan: Partial<TemuanItemIsian>) =>
    onChange(items.map((baris) => (baris.key === key ? { ...baris, ...perubahan } : baris))),
  );
  const [daftar] = useState({});
  const hapus = useFungsiStabil(({ key, jenis }: TemuanItemIsian) =>
    hapusDariDaftar(daftar, jenis.trim() || 'item ini', () => {
      const sisa = items.filter((baris) => baris.key !== key);
      onChange(sisa);
      kabarkan(klasifikasiDariItems(sisa));
    }),
  );

  return (
    <View style={gaya.bagian}>
      <ChipSaran
        judul="Sering dicatat — ketuk untuk menambah"
        pilihan={chip}
        onPilih={(kunci) => tambah(entries.find((entri) => kunciJenis(entri) === kunci))}
      />
      <QuickSearchField
        entries={entries}
        getKey={kunciJenis}
        getTitle={({ jenis }) => jenis}
        getSubtitle={({ kategori }) => kategori}
        onPick={tambah}
        semuaSaatFokus
        maxHasil={40}
        tinggiMaksHasil={tinggiHasil}
        placeholder={items.length === 0 ? 'Cari jenis temuan…' : 'Tambah jenis temuan lain…'}
        emptyText="Tidak ada jenis yang cocok dengan “{q}”"
      />
      <Keterangan>{petunjuk(berlaku)}</Keterangan>
      {items.length > 0 && (
        <View style={gaya.kotak}>
          {items.map((row, ke) => (
            <BarisItem key={row.key} nomor={ke + 1} row={row} prioritasOptions={prioritas} ubah={ubah} hapus={hapus} />
          ))}
        </View>
      )}
    </View>
  );
}

function petunjuk(klasifikasi: KlasifikasiTemuan | null): string {
  if (!klasifikasi) return 'Ketuk kolom untuk melihat semua jenis, atau ketik namanya. Klasifikasi mengikuti jenis.';
  const label = LABEL_KLASIFIKASI[klasifikasi].toLowerCase();
  return `Klasifikasi ${label} — hanya jenis ${label} yang bisa ditambah. Hapus semua item untuk mengganti.`;
}

interface BarisItemProps {
  nomor: number;
  row: TemuanItemIsian;
  /** From the most urgent. */
  prioritasOptions: readonly string[];
  ubah: (key: string, perubahan: Partial<TemuanItemIsian>) => void;
  hapus: (row: TemuanItemIsian) => void;
}

const BarisItem = memo(function BarisItem({ nomor, row, prioritasOptions, ubah, hapus }: BarisItemProps) {
  const palet = useWarna();
  const gaya = gayaBagian(palet);
  const jenis = row.jenis.trim();
  const kategori = row.kategori.trim();
  const sah = isJumlahValid(row.jumlah);
  const peringatan = { color: palet.kuning[700] };
  return (
    <View role="group" aria-label={`Item ${nomor}`} style={[gaya.baris, nomor > 1 && gaya.bergaris]}>
      <View style={gaya.kepala}>
        <Text variant="keterangan" style={gaya.nomor}>
          {nomor}
        </Text>
        <View style={gaya.nama}>
          <Text variant="label" numberOfLines={2}>
            {jenis || kategori || '—'}
          </Text>
          {jenis && kategori ? (
            <Text variant="keterangan" numberOfLines={1}>
              {kategori}
            </Text>
          ) : null}
        </View>
        <View style={gaya.ujung}>
          <View style={gaya.jumlah}>
            <StepperInput
              aria-label="Jumlah"
              labelKurangi="Kurangi jumlah"
              labelTambah="Tambah jumlah"
              value={row.jumlah}
              // A quantity counts whole things.
              onChangeText={(teks) => ubah(row.key, { jumlah: teks.replace(/\D/g, '') })}
              desimal={0}
              keyboardType="number-pad"
              placeholder="0"
              inputStyle={!sah && peringatan}
            />
          </View>
          <TombolIkon
            Icon={Trash2}
            label={`Hapus item ${nomor}`}
            nada="bahaya"
            ukuranIkon={18}
            onPress={() => hapus(row)}
          />
        </View>
      </View>
      {!sah && (
        <Text variant="keterangan" style={peringatan}>
          Jumlah wajib lebih dari 0.
        </Text>
      )}
      {prioritasOptions.length > 0 && (
        <PilihanSegmen
          aria-label="Prioritas"
          lebar="100%"
          options={prioritasOptions}
          value={row.prioritas || null}
          renderLabel={priorityLabel}
          onChange={(prioritas) => {
            hapticLight();
            ubah(row.key, { prioritas });
          }}
        />
      )}
    </View>
  );
});

const gayaBagian = buatGaya((palet) =>
  StyleSheet.create({
    bagian: { gap: spacing.md },
    kotak: {
      overflow: 'hidden',
      borderWidth: 1,
      borderRadius: radius.lg,
      borderColor: palet.garis,
      backgroundColor: palet.permukaan,
    },
    baris: { gap: spacing.xs, paddingVertical: spacing.md, paddingHorizontal: spacing.md },
    bergaris: { borderTopWidth: 1, borderTopColor: palet.garisHalus },
    // On a narrow phone the quantity and the bin move under the name.
    kepala: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: spacing.sm },
    nomor: { minWidth: 14, fontWeight: '700', fontVariant: ['tabular-nums'] },
    nama: { flexGrow: 1, flexShrink: 1, flexBasis: 90 },
    // Between "one more" and the bin, which asks nothing, a glove needs room.
    ujung: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, marginLeft: 'auto' },
    jumlah: { width: 3 * TARGET_SENTUH },
  }),
);
