import X from 'lucide-react-native/icons/x';
import { memo, useMemo, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { WilayahPickerGroup } from '@/components/form/BarisForm';
import { hapusDariDaftar } from '@/components/form/hapus-beruntun';
import { KotakCari } from '@/components/form/KotakCari';
import { PickerModal } from '@/components/form/PickerModal';
import { BELUM_ADA_GARDU, useGarduWilayah, useUlpGardu } from '@/features/gardu/data/pilihan';
import { useUlpScope } from '@/shared/dashboard/use-ulp-scope';
import { KotakCentang } from '@/shared/ui/Centang';
import { Chip } from '@/shared/ui/Chip';
import { buatGaya } from '@/shared/ui/gaya';
import { Sentuh } from '@/shared/ui/Sentuh';
import { useWarna } from '@/shared/ui/tema';
import { Text } from '@/shared/ui/Text';
import { radius, spacing, TARGET_SENTUH } from '@/shared/ui/token';
import { Tombol } from '@/shared/ui/Tombol';
import { gabungTeks } from '@/shared/util/teks';
import { useDebouncedValue } from '@/shared/util/use-debounced-value';
import { useFungsiStabil } from '@/shared/util/use-fungsi-stabil';

import { alihGardu, barisKeGarduWo, syaratWilayahGardu, tambahSemuaGardu, type GarduWo } from '../../buat/gardu';
import { MAKS_GARDU_PER_BUAT } from '../../buat/tetapan';

const MAKS_TAMPIL = 50;
const JEDA_KETIK_MS = 200;
const SEMUA_ULP = 'Semua ULP';

interface PemilihGarduProps {
  terpilih: readonly GarduWo[];
  onUbah: (terpilih: GarduWo[]) => void;
  disabled: boolean;
}

/** Searches the substations of the user's units on the phone, and ticks as many as one request may hold. */
export function PemilihGardu({ terpilih, onUbah, disabled }: PemilihGarduProps) {
  const [teks, setTeks] = useState('');
  const [ulpDipilih, setUlpDipilih] = useState<string | null>(null);
  const dicari = useDebouncedValue(teks.trim(), JEDA_KETIK_MS);
  const scope = useUlpScope();
  const wilayah = useMemo(() => syaratWilayahGardu(scope), [scope]);
  const semuaUlp = useUlpGardu(wilayah);
  // A unit that the office has merged into another one narrows nothing any more.
  const ulp = semuaUlp.find(({ key }) => key === ulpDipilih);
  // One more than is shown tells whether there are others.
  const { rows, isLoading } = useGarduWilayah({ dicari, ulpKey: ulp?.key ?? null, wilayah, maks: MAKS_TAMPIL + 1 });
  const gardu = useMemo(() => rows.slice(0, MAKS_TAMPIL).map(barisKeGarduWo), [rows]);

  return (
    <View style={gaya.pemilih}>
      <KotakCari
        value={teks}
        onChangeText={setTeks}
        editable={!disabled}
        placeholder="Cari kode / alamat / penyulang / SSOT…"
      />
      {semuaUlp.length > 1 && (
        <WilayahPickerGroup>
          <PickerModal
            variant="row"
            label="ULP"
            value={ulp?.nama ?? SEMUA_ULP}
            options={[SEMUA_ULP, ...semuaUlp.map(({ nama }) => nama)]}
            disabled={disabled}
            onChange={(dipilih) => setUlpDipilih(semuaUlp.find(({ nama }) => nama === dipilih)?.key ?? null)}
          />
        </WilayahPickerGroup>
      )}
      {terpilih.length > 0 && <Terpilih terpilih={terpilih} onUbah={onUbah} disabled={disabled} />}
      <Hasil
        terpilih={terpilih}
        onUbah={onUbah}
        disabled={disabled}
        gardu={gardu}
        // Before the register has come, no search finds anything, and that says nothing about a substation.
        dicari={semuaUlp.length > 0 ? dicari : ''}
        lebih={rows.length > MAKS_TAMPIL}
        memuat={isLoading}
      />
    </View>
  );
}

function Terpilih({ terpilih, onUbah, disabled }: PemilihGarduProps) {
  const { redup } = useWarna();
  const [daftar] = useState({});
  return (
    <View style={gaya.terpilih}>
      <View style={gaya.baris}>
        <Text variant="label" style={gaya.melebar}>{`${terpilih.length} dipilih`}</Text>
        <Tombol label="Kosongkan" rupa="polos" ukuran="kecil" disabled={disabled} onPress={() => onUbah([])} />
      </View>
      <View style={gaya.chip}>
        {terpilih.map((satu) => (
          <Chip
            key={satu.id}
            label={satu.kodeGardu}
            aria-label={`Lepas ${satu.kodeGardu}`}
            aria-selected={undefined}
            ujung={<X size={14} color={redup} />}
            disabled={disabled}
            // "Hapus LWK0001" alone would sound as if the substation itself went.
            onPress={() =>
              hapusDariDaftar(daftar, `pilihan ${satu.kodeGardu}`, () => onUbah(alihGardu(terpilih, satu)))
            }
          />
        ))}
      </View>
    </View>
  );
}

interface HasilProps extends PemilihGarduProps {
  gardu: readonly GarduWo[];
  dicari: string;
  /** More substations match than those that are listed. */
  lebih: boolean;
  memuat: boolean;
}

function Hasil({ terpilih, onUbah, disabled, gardu, dicari, lebih, memuat }: HasilProps) {
  const { kotak, kepala } = gayaHasil(useWarna());
  const alih = useFungsiStabil((satu: GarduWo) => onUbah(alihGardu(terpilih, satu)));
  const ids = useMemo(() => new Set(terpilih.map(({ id }) => id)), [terpilih]);
  const penuh = terpilih.length >= MAKS_GARDU_PER_BUAT;
  if (gardu.length === 0) {
    const kosong = dicari ? `Tidak ada gardu "${dicari}" di wilayah Anda.` : BELUM_ADA_GARDU;
    return (
      <View style={[kotak, gaya.pesan]}>
        <Text variant="keterangan">{memuat ? 'Memuat gardu…' : kosong}</Text>
      </View>
    );
  }
  return (
    <View style={kotak}>
      <View style={[gaya.baris, kepala]}>
        <Text variant="keterangan" style={gaya.melebar}>
          {lebih ? `${MAKS_TAMPIL} gardu pertama — persempit pencarian` : `${gardu.length} gardu`}
        </Text>
        {gardu.some(({ id }) => !ids.has(id)) && (
          <Tombol
            label="Pilih semua hasil"
            rupa="polos"
            ukuran="kecil"
            disabled={disabled || penuh}
            onPress={() => onUbah(tambahSemuaGardu(terpilih, gardu))}
          />
        )}
      </View>
      <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled" style={gaya.daftar}>
        {gardu.map((satu) => {
          const dipilih = ids.has(satu.id);
          return (
            <BarisGardu
              key={satu.id}
              gardu={satu}
              dipilih={dipilih}
              alih={alih}
              disabled={disabled || (penuh && !dipilih)}
            />
          );
        })}
      </ScrollView>
    </View>
  );
}

interface BarisGarduProps {
  gardu: GarduWo;
  dipilih: boolean;
  disabled: boolean;
  alih: (gardu: GarduWo) => void;
}

const BarisGardu = memo(function BarisGardu({ gardu, dipilih, disabled, alih }: BarisGarduProps) {
  const hasil = gayaHasil(useWarna());
  const { kodeGardu, ulp, penyulang, alamat } = gardu;
  const letak = gabungTeks(' · ', [ulp?.trim(), penyulang?.trim(), alamat?.trim()]);
  return (
    <Sentuh
      role="checkbox"
      aria-label={gabungTeks(', ', [kodeGardu, letak])}
      aria-checked={dipilih}
      disabled={disabled}
      onPress={() => alih(gardu)}
      style={[gaya.baris, hasil.gardu, dipilih && hasil.dipilih]}
    >
      <KotakCentang aktif={dipilih} />
      <View style={gaya.melebar}>
        <Text variant="label" style={gaya.tebal}>
          {kodeGardu}
        </Text>
        {letak ? (
          <Text variant="keterangan" numberOfLines={1}>
            {letak}
          </Text>
        ) : null}
      </View>
    </Sentuh>
  );
});

const gayaHasil = buatGaya((palet) =>
  StyleSheet.create({
    kotak: { overflow: 'hidden', borderWidth: 1, borderRadius: radius.lg, borderColor: palet.garis },
    kepala: { minHeight: 40, paddingLeft: spacing.lg, backgroundColor: palet.permukaanMuda },
    gardu: {
      minHeight: TARGET_SENTUH,
      paddingHorizontal: spacing.lg,
      paddingVertical: spacing.sm,
      borderTopWidth: 1,
      borderTopColor: palet.garisHalus,
    },
    dipilih: { backgroundColor: palet.aksenTintPilih },
  }),
);

const gaya = StyleSheet.create({
  pemilih: { gap: spacing.md },
  terpilih: { gap: spacing.sm },
  baris: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  melebar: { flex: 1 },
  chip: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  pesan: { padding: spacing.lg },
  daftar: { maxHeight: 286 },
  tebal: { fontWeight: '700' },
});
